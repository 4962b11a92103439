import { PHONE_AREA_CODE } from '@/common/const/common'

/** Who takes the goods, at the door or in a store. */
export type Consignee = { userName: string; phoneAreaCode: string; phone: string }

export const NOBODY: Consignee = { userName: '', phoneAreaCode: PHONE_AREA_CODE.macao, phone: '' }
