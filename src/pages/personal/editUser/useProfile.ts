import { computed, ref } from 'vue'
import type { UserInfo } from '@/common/api/passenger'
import { onShowOrChange } from '@/common/loading/onShowOrChange'
import { useRecord } from '@/common/loading/useRecord'
import { andReload } from '@/common/sending/reload'
import { useIndicator } from '@/common/sending/useIndicator'
import { useOnward } from '@/common/sending/useOnward'
import { useSending } from '@/common/sending/useSending'
import { alert, success } from '@/common/showing/toast'
import { storedUser } from '@/common/token'
import { loadProfile, saveProfile } from '@/features/account/profile'
import { uploadAvatar } from '@/features/pictures/upload'
import { usePictureChooser } from '@/features/pictures/usePictureChooser'
import { t } from '@/locale'
import { useStore } from '@/store'

type Change = Pick<UserInfo, 'avatar' | 'sex' | 'birthday'>

/**
 * The profile, first as the phone knows it and then from the back end, and the three fields that are changed on the
 * page itself.
 */
export function useProfile() {
  const store = useStore()
  const withIndicator = useIndicator()
  const { isHere } = useOnward()
  const { choose, isExplaining } = usePictureChooser()
  const { state, hasFailed, load, retry } = useRecord(loadProfile)
  const userInfo = computed<Partial<UserInfo>>(() => store.user ?? storedUser() ?? {})
  /** There was no answer yet, so the page can't say «not set». */
  const isWaiting = computed(() => state.value !== 'here')
  const picker = ref<'sex' | 'birthday'>()

  onShowOrChange(load)

  async function editUser(change: Change) {
    await andReload(saveProfile(change), load)
    success(t('mine.user.tip.modifySuccess'))
  }

  /**
   * Opens a picker once the present value is known. Otherwise it would open on another one, and «confirm» would store
   * that.
   */
  async function pick(field: 'sex' | 'birthday') {
    if (hasFailed.value || state.value === 'empty') await retry()
    if (!isHere()) return
    if (state.value === 'empty') alert(t('common.empty'))
    else if (!isWaiting.value && !hasFailed.value) picker.value = field
  }

  /** Saves the picked value. The picker stays open if that fails. */
  const { send: savePicked } = useSending(async (change: Change) => {
    const open = picker.value
    await editUser(change)
    if (picker.value === open) picker.value = undefined
  })

  const { send: upAvatar } = useSending(async (path: string) => {
    const avatar = await withIndicator(() => uploadAvatar(path))
    if (avatar) await editUser({ avatar })
    else alert(t('mine.user.tip.uploadFail'))
  })

  async function updateAvatar() {
    const [picture] = await choose()
    if (picture) await upAvatar(picture.path)
  }

  return { userInfo, isWaiting, picker, pick, savePicked, updateAvatar, isExplaining }
}
