import { PHONE_AREA_CODE } from '@/common/const/common'

/** Who takes the goods, at the door or in a store. */
export type Consignee = { userName: string; phoneAreaCode: string; phone: string }

export const NOBODY: Consignee = { userName: '', phoneAreaCode: PHONE_AREA_CODE.macao, phone: '' }

/** "+853" of "00853"; nothing without a code. */
export const areaCodeText = (code?: string | null) => (Number(code) ? `+${Number(code)}` : '')

/** "+853 66123456" */
export const phoneText = (code?: string | null, phone?: string | null) => `${areaCodeText(code)} ${phone ?? ''}`.trim()
