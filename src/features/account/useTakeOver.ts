import type { UserInfo } from '@/common/api/passenger'
import { useOnward } from '@/common/sending/useOnward'
import { phoneText } from '@/common/text/phoneText'
import { t } from '@/locale'
import { showDialog } from '@/shell/dialog'
import type { MayTakeOver } from '@/store/driverSignIn'
import { comesHostApp } from '@/store/hostApp'

/**
 * Names an account by its phone number alone, since the person who made the link may have chosen any name. The number
 * is shown in full, or two accounts could look alike.
 */
const labelOf = ({ phone, phoneAreaCode }: UserInfo) => phoneText(phoneAreaCode, phone)

const words = (newcomer: string, current?: string) =>
  current === undefined
    ? {
        title: t('app.linkSignIn.title'),
        content: t('app.linkSignIn.text', { newcomer }),
        confirmText: t('app.linkSignIn.confirm'),
        cancelText: t('app.linkSignIn.cancel'),
      }
    : {
        title: t('app.takeOver.title'),
        content: t('app.takeOver.text', { newcomer, current }),
        confirmText: t('app.takeOver.confirm'),
        cancelText: t('app.takeOver.cancel'),
      }

/**
 * Asks before a link signs somebody in, since anybody can send such a link. The answer is no if the passenger has left
 * the page, or if an account has no number by which they could recognise it.
 */
export function useTakeOver(): MayTakeOver {
  const { isHere } = useOnward()

  return async (newcomer, current) => {
    const numbers = [newcomer, current].flatMap((user) => (user ? [labelOf(user)] : []))
    if (!isHere() || numbers.includes('')) return false
    return (await showDialog({ ...words(numbers[0]!, numbers[1]), isCancelMain: true })).confirm
  }
}

/** For a link with a driver app's code. Inside the driver app no question is needed, since it has signed its driver in. */
export function useDriverTakeOver(): MayTakeOver {
  const [mayTakeOver, { isHere }] = [useTakeOver(), useOnward()]
  return async (...accounts) => ((await comesHostApp()) ? isHere() : mayTakeOver(...accounts))
}
