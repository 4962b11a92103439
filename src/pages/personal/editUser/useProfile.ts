import { ref, shallowRef } from 'vue'
import { type UserInfo, getInfo } from '@/common/api/customer'
import { storedToken } from '@/common/token'
import { useIndicator } from '@/common/use/useIndicator'
import { useNewest } from '@/common/use/useNewest'
import { useSending } from '@/common/use/useSending'
import { throwFault } from '@/common/util/fault'
import { alert, success } from '@/common/util/toast'
import { keepProfile, saveProfile } from '@/features/account/profile'
import { uploadAvatar } from '@/features/pictures/upload'
import { usePictureChooser } from '@/features/pictures/usePictureChooser'
import { t } from '@/locale'
import { onShow } from '@/shell/lifecycle'

type Change = Pick<UserInfo, 'avatar' | 'sex' | 'birthday'>

/** The profile as the back end has it, and the three things that are changed in place. */
export function useProfile() {
  const newest = useNewest()
  const withIndicator = useIndicator()
  const { choose, isExplaining } = usePictureChooser()
  const userInfo = shallowRef<Partial<UserInfo>>({})
  /** The first answer is still out: «not set» would be untrue. */
  const isWaiting = ref(true)
  const picker = ref<'sex' | 'birthday'>()

  async function getUserInfo() {
    const token = storedToken()
    const answer = await newest(getInfo()).catch(throwFault)
    isWaiting.value = false
    if (!answer?.data || token !== storedToken()) return
    userInfo.value = answer.data
    keepProfile(answer.data)
  }
  onShow(getUserInfo)

  async function editUser(change: Change) {
    await saveProfile(change)
    userInfo.value = { ...userInfo.value, ...change }
    success(t('mine.user.tip.modifySuccess'))
    void getUserInfo()
  }

  /** Not before the present value is known: the picker would open on another, and «confirm» overwrite it. */
  function pick(field: 'sex' | 'birthday') {
    if (!isWaiting.value) picker.value = field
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
