import { computed, ref } from 'vue'
import type { UserInfo } from '@/common/api/customer'
import { storedUser } from '@/common/token'
import { andReload, reloadQuietly } from '@/common/use/andReload'
import { useIndicator } from '@/common/use/useIndicator'
import { useOnward } from '@/common/use/useOnward'
import { useRecord } from '@/common/use/useRecord'
import { useSending } from '@/common/use/useSending'
import { alert, success } from '@/common/util/toast'
import { loadProfile, saveProfile } from '@/features/account/profile'
import { uploadAvatar } from '@/features/pictures/upload'
import { usePictureChooser } from '@/features/pictures/usePictureChooser'
import { t } from '@/locale'
import { onShow } from '@/shell/lifecycle'
import { useStore } from '@/store'

type Change = Pick<UserInfo, 'avatar' | 'sex' | 'birthday'>

/** The profile, from what the phone knows to what the back end says, and the three things that are changed in place. */
export function useProfile() {
  const store = useStore()
  const withIndicator = useIndicator()
  const { isHere } = useOnward()
  const { choose, isExplaining } = usePictureChooser()
  const { state, hasFailed, load } = useRecord(loadProfile)
  const userInfo = computed<Partial<UserInfo>>(() => store.user ?? storedUser() ?? {})
  /** There was no answer yet: «not set» would be untrue. */
  const isWaiting = computed(() => state.value !== 'here')
  const picker = ref<'sex' | 'birthday'>()

  // Who comes back has the profile in sight, and has asked for nothing.
  onShow(() => (isWaiting.value ? load() : reloadQuietly(load)))

  async function editUser(change: Change) {
    await andReload(saveProfile(change), load)
    success(t('mine.user.tip.modifySuccess'))
  }

  /** Not before the present value is known: the picker would open on another, and «confirm» overwrite it. */
  async function pick(field: 'sex' | 'birthday') {
    if (hasFailed.value || state.value === 'empty') await load()
    if (!isHere()) return
    if (state.value === 'empty') alert(t('common.empty'))
    else if (!isWaiting.value && !hasFailed.value) picker.value = field
  }

  /** A picker stays open when saving fails. */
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
