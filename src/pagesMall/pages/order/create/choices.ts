import type { Id } from '@/common/api/call'
import { BOTH, type Group } from './groups'

/*
 * The passenger's choices for an order, by merchant. After a reload the goods are loaded again, and these are put back.
 * The consignee's name and number are kept separately.
 */
type Way = Pick<Group, 'expressType' | 'selfPickupStoreId' | 'spStoreName'>
/** Named by what it leaves out: a new field of `Group` is a type error until `consigneesOf` keeps it. */
type Consignee = Omit<Group, keyof Way | 'businessId' | 'businessName' | 'deliveryType' | 'lines'>
export type Ways = Record<Id, Way>
export type Consignees = Record<Id, Consignee>

const byMerchant = <Choice>(groups: Group[], choiceOf: (group: Group) => Choice): Record<Id, Choice> =>
  Object.fromEntries(groups.map((group) => [group.businessId, choiceOf(group)]))

export const waysOf = (groups: Group[]): Ways =>
  byMerchant(groups, ({ expressType, selfPickupStoreId, spStoreName }) => ({
    expressType,
    selfPickupStoreId,
    spStoreName,
  }))

/** The consignees. Nothing if none is named. */
export function consigneesOf(groups: Group[]): Consignees | undefined {
  const named = groups.filter(({ spUserName, spPhone }) => spUserName || spPhone)
  if (named.length === 0) return undefined
  return byMerchant(named, ({ spUserName, spAreaCode, spPhone }) => ({ spUserName, spAreaCode, spPhone }))
}

/** The groups with the kept choices. Goods with a single way of delivery keep that. */
export const withChoices = (groups: Group[], ways: Partial<Ways> = {}, consignees: Partial<Consignees> = {}): Group[] =>
  groups.map((group) => {
    const { expressType = group.expressType, ...store } = ways[group.businessId] ?? {}
    const way = group.deliveryType === BOTH ? expressType : group.expressType
    return { ...group, ...store, ...consignees[group.businessId], expressType: way }
  })
