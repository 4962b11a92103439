import { getCommonHeader } from '@/common/env'
import { get, type Id, post } from './call'
import { apiNeeds } from './needs'

const LOG = { notShowErr: true, changes: false }

const addLog = post<(body: object) => void>('/app/customerLog/add', LOG)
const addShareLog = post<(body: object) => void>('/app/sysBizShareLog/add', LOG)
const addOpenLog = post<(body: object) => void>('/app/bizLifeMaterialDistributorOpenLog/add', LOG)

/**
 * Logs a visit or a click. `pageType` is a code of LOG_PAGE; a page without a code isn't logged. A lost log is of no
 * concern to the passenger, so failures are ignored.
 */
export function addCustomerLog(pageType: string | undefined, operType: 'view' | 'click'): void {
  if (apiNeeds.isLogin() && pageType) addLog({ pageType, operType, ...getCommonHeader() }).catch(() => {})
}

export const travelShareLog = (bizType: string, orderNo: string) =>
  addShareLog({ bizType, orderNo, ...getCommonHeader() })
export const lifeMaterialDistributorOpenLogAdd = (businessId: Id, distributorId: Id) =>
  addOpenLog({ businessId, distributorId, ...getCommonHeader() })
export const searchKeyLog = get<(keywordId: Id) => void>('/app/life/common/searchKeyNumAdd/:keywordId', {
  notShowErr: true,
})
