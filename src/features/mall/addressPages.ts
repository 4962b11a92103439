import type { Id } from '@/common/api/call'
import type { LifeStore } from '@/common/api/purchase'
import type { Consignee } from './consignee'

export const ADDRESS_LIST = '/pagesMall/pages/address/list'
export const ADDRESS_FORM = '/pagesMall/pages/address/edit'
export const STORE_CHOICE = '/pagesMall/pages/address/store'

/** `id` is the order whose pick-up is changed. */
export type PickUpData = Consignee & { id?: Id }

/** The answer of the page for choosing a store. */
export type StoreChoice = { businessId: Id; storeData: LifeStore; pickUpData: PickUpData }
