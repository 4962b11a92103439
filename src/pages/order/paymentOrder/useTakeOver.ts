import type { UserInfo } from '@/common/api/passenger'
import { useOnward } from '@/common/use/useOnward'
import { phoneText } from '@/common/util/phoneText'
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
 * the page, or if an account has no number by which they could recognise it. Only inside a driver app no question is
 * needed, since it has signed its driver in itself.
 */
export function useTakeOver(): MayTakeOver {
  const { isHere } = useOnward()

  return async (newcomer, current) => {
    const isInDriverApp = await comesHostApp()
    if (!isHere()) return false
    if (isInDriverApp) return true
    const numbers = [newcomer, current].flatMap((user) => (user ? [labelOf(user)] : []))
    if (numbers.includes('')) return false
    return (await showDialog({ ...words(numbers[0]!, numbers[1]), isCancelMain: true })).confirm
  }
}
