import { alert } from '@/common/showing/toast'
import { t } from '@/locale'
import type { ShowNotice } from '../records'
import type { Refusal } from './orderChecks'
import { tipToast } from './tipToast'

export function tellRefusal({ tell, tip, notice }: Refusal, showNoticeModal: ShowNotice) {
  if (tell) alert(t(tell))
  if (tip) tipToast(t(tip))
  if (notice !== undefined) showNoticeModal(notice, 'withdrawal')
}
