import { get, type Id, type Page, post, type Value } from './call'

export type ThirdPartyTransaction = {
  orderNo: string
  thirdOrderNo: string
  /** cents of MOP */
  txnAmount: number
  /** "S": paid. "R", "F" and "C": ended unpaid. Other values: still open. */
  txnResult: string
  /** ms since 1970 */
  payTimeOut?: Value
  createTime: string
}

/** An entry of the "join us" menu; `showFlag` "1" is shown. */
export type FunctionPageConfig = {
  linkUrl: string | null
  iconUrl: string
  showNameZhHant: string
  showNameZhHans: string
  showNameEn: string
  showFlag: string
}
export type AppFunctionCategory = { categoryZhHant: string; categoryZhHans: string; categoryEn: string }

export const outsideCheckAppCode = post<(body: { appId: string; code: string }) => void>('/app/config/checkAppCode', {
  changes: false,
})
export const getThirdPartyOrderDetail = get<(transactionId?: Id) => ThirdPartyTransaction>(
  '/app/sysThirdPartyOrder/getTransactionInfo/:transactionId',
)

export const functionPageConfigList = get<() => Page<FunctionPageConfig>>(
  '/app/functionPageConfig/list?category=JOIN_US',
  { notShowErr: true },
)
export const sysAppFunctionCategoryByCategory = get<() => AppFunctionCategory>(
  '/app/sysAppFunctionCategory/getByCategory?category=JOIN_US',
  { notShowErr: true },
)
