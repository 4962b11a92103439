import { ref } from 'vue'
import { customercloseAccount } from '@/common/api/signIn'
import { storedToken } from '@/common/token'
import { useIndicator } from '@/common/use/useIndicator'
import { useSending } from '@/common/use/useSending'
import { signInUrl } from '@/common/util/openPages'
import { success } from '@/common/util/toast'
import { wait } from '@/common/util/wait'
import { t } from '@/locale'
import { setStorage } from '@/platform/storage'
import { onBackPress, usePage } from '@/shell/lifecycle'
import { navigateTo, switchTab } from '@/shell/navigation'
import { homePath } from '@/shell/routes'
import { erasePassenger } from './erasePassenger'

const SIGN_IN_AFTER = 300

/** The steps of closing an account: 1 what it means, 2 the SMS code, 3 the last question, 4 done. */
export function useAccountClosing() {
  const page = usePage()
  const withIndicator = useIndicator()
  const step = ref<1 | 2 | 3 | 4>(1)
  const code = ref('')

  const { send: exit } = useSending(async () => {
    await switchTab(homePath)
    setStorage('isLogout', 'true')
    await wait(SIGN_IN_AFTER)
    await navigateTo(signInUrl())
  })

  const { send: cancelAccount } = useSending(async () => {
    const token = storedToken()
    const answer = await withIndicator(() => customercloseAccount({ code: code.value }), t('mine.setting.cancelling'))
    if (answer.code !== 200 || token !== storedToken()) return
    // At once: the app may be closed before the passenger leaves the last step.
    erasePassenger()
    step.value = 4
    success(t('mine.setting.logoutSuccessful'))
    if (page.isClosed) await exit()
  })

  onBackPress(() => {
    if (step.value === 4) void exit()
    return step.value === 4
  })

  return { step, code, cancelAccount, exit }
}
