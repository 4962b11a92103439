import type { UserChange } from '@/common/api/customer'
import { storedUser } from '@/common/token'
import { orFoundDone } from '@/common/use/andReload'
import { useBackAfter } from '@/common/use/useBack'
import { useSending } from '@/common/use/useSending'
import { success } from '@/common/util/toast'
import { t } from '@/locale'
import { hasChange, loadProfile, saveProfile } from './profile'

/** For a page that changes one thing of the profile and closes. It stays locked until it has gone. */
export function useSaveAndLeave() {
  const goBack = useBackAfter()
  const before = storedUser()

  /** A change whose answer was lost can't be sent again: its SMS code is spent. */
  const isSaved = async (change: UserChange) => hasChange(await loadProfile(), change) && !hasChange(before, change)

  const { isSending, send } = useSending(async (change: UserChange) => {
    await orFoundDone(saveProfile(change), () => isSaved(change))
    success(t('common.tip.modifySuccess'))
    await goBack()
  })
  return { isSaving: isSending, save: send }
}
