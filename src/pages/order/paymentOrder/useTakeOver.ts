import type { UserInfo } from '@/common/api/customer'
import { useOnward } from '@/common/use/useOnward'
import { hidePhone } from '@/common/util/text'
import { t } from '@/locale'
import { showDialog } from '@/shell/dialog'
import type { MayTakeOver } from '@/store/driverSignIn'
import { comesHostApp } from '@/store/hostApp'

/** By the number alone: whoever made the link may have chosen any words for a name. */
const labelOf = ({ phone, phoneAreaCode }: UserInfo) => hidePhone(phone, phoneAreaCode)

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
 * Anybody can send a link that signs in, so the passenger is asked, unless they have left the page. Only a driver app
 * around the page has signed its driver in itself.
 */
export function useTakeOver(): MayTakeOver {
  const { isHere } = useOnward()

  return async (newcomer, current) => {
    const isInDriverApp = await comesHostApp()
    if (!isHere()) return false
    if (isInDriverApp) return true
    const question = words(labelOf(newcomer), current && labelOf(current))
    return (await showDialog({ ...question, isCancelMain: true })).confirm
  }
}
