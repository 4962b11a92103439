import { ref } from 'vue'
import { answerOf } from '@/common/answerOf'
import { type Answer, isSignedOut } from '@/common/answers'
import { customercloseAccount } from '@/common/api/signIn'
import { inTime } from '@/common/loading/inTime'
import { signInUrl } from '@/common/opening/openPages'
import { isUnanswered } from '@/common/request'
import { rethrowBug } from '@/common/rethrowBug'
import { orDone } from '@/common/sending/orDone'
import { useIndicator } from '@/common/sending/useIndicator'
import { useSending } from '@/common/sending/useSending'
import { success } from '@/common/showing/toast'
import { wait } from '@/common/time/wait'
import { storedToken } from '@/common/token'
import { t } from '@/locale'
import { setStorage } from '@/platform/storage'
import { onBackPress, usePage } from '@/shell/lifecycle'
import { currentPage, navigateTo, switchTab } from '@/shell/navigation'
import { homePath } from '@/shell/routes'
import { ownerOf } from '@/store/ownerOf'
import { erasePassenger } from './erasePassenger'

const SIGN_IN_AFTER = 300

/** Whether the account is closed. Its sign-in ends with it. */
async function isClosed(): Promise<boolean> {
  try {
    await ownerOf(storedToken())
    return false
  } catch (failure) {
    if (isSignedOut(failure as Answer)) return true
    throw failure
  }
}

/** The steps of closing an account: 1 the consequences, 2 the SMS code, 3 the last question, 4 done. */
export function useAccountClosing() {
  const page = usePage()
  const withIndicator = useIndicator()
  const step = ref<1 | 2 | 3 | 4>(1)
  const code = ref('')
  /** The result of the last try isn't known. */
  let isDoubtful = false

  const { send: exit } = useSending(async () => {
    const home = await switchTab(homePath)
    setStorage('isLogout', 'true')
    await wait(SIGN_IN_AFTER)
    if (currentPage() === home) await navigateTo(signInUrl())
  })

  async function close() {
    if (isDoubtful && (await inTime(isClosed, { isQuiet: true }).catch(rethrowBug))) return
    try {
      await orDone(
        () => answerOf(customercloseAccount({ code: code.value })),
        async (failure) => isUnanswered(failure) && isClosed(),
      )
    } catch (failure) {
      isDoubtful = isUnanswered(failure)
      throw failure
    }
  }

  const { send: cancelAccount } = useSending(async () => {
    const token = storedToken()
    await withIndicator(close, t('mine.setting.cancelling'))
    if (token !== storedToken()) return
    // Runs at once, since the app may be closed before the passenger leaves the last step.
    erasePassenger()
    step.value = 4
    success(t('mine.setting.logoutSuccessful'))
    if (page.isClosed) await exit()
  })

  onBackPress((from) => {
    if (step.value === 4) void exit()
    // The code may have been mistyped, so the way back leads to it. The button for giving up leaves the page.
    else if (step.value === 3 && from === 'backbutton') step.value = 2
    else return false
    return true
  })

  return { step, code, cancelAccount, exit }
}
