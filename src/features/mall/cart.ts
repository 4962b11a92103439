import type { CartLine } from '@/common/api/mall'
import { isCode, isOn } from '@/common/text/codes'

const ON_SALE = 4

export const isOnSale = ({ saleStatus }: CartLine) => isCode(saleStatus, ON_SALE)
export const isTicked = ({ checkedStatus }: CartLine) => isOn(checkedStatus)
