import type { UserInfo } from '@/common/api/customer'
import { useOnward } from '@/common/use/useOnward'
import { phoneText } from '@/common/util/phoneText'
import { t } from '@/locale'
import { showDialog } from '@/shell/dialog'
import type { MayTakeOver } from '@/store/driverSignIn'
import { comesHostApp } from '@/store/hostApp'

/**
 * By the number alone: whoever made the link may have chosen any words for a name. In full, or two accounts could read
 * alike.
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
 * Anybody can send a link that signs in, so the passenger is asked, unless they have left the page or an account has no
 * number by which they could tell it. Only a driver app around the page has signed its driver in itself.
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
