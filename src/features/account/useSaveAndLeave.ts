import type { UserChange } from '@/common/api/passenger'
import { useBackAfter } from '@/common/sending/useBack'
import { useSending } from '@/common/sending/useSending'
import { success } from '@/common/showing/toast'
import { t } from '@/locale'
import { saveProfile } from './profile'

/** Saves a change of the profile and closes the page. The page stays locked until it has gone. */
export function useSaveAndLeave() {
  const goBack = useBackAfter()
  const { isSending, send } = useSending(async (change: UserChange) => {
    await saveProfile(change)
    success(t('common.tip.modifySuccess'))
    await goBack()
  })
  return { isSaving: isSending, save: send }
}
