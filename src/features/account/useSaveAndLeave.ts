import type { UserChange } from '@/common/api/customer'
import { useBack } from '@/common/use/useBack'
import { useDelay } from '@/common/use/useDelay'
import { useSending } from '@/common/use/useSending'
import { success } from '@/common/util/toast'
import { t } from '@/locale'
import { saveProfile } from './profile'

const READING_TIME = 1500

/** For a page that changes one thing of the profile and closes. It stays locked until it has gone. */
export function useSaveAndLeave() {
  const delay = useDelay()
  const goBack = useBack()
  const { isSending, send } = useSending(async (change: UserChange) => {
    await saveProfile(change)
    success(t('common.tip.modifySuccess'))
    await delay(READING_TIME)
    await goBack()
  })
  return { isSaving: isSending, save: send }
}
