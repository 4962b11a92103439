import { type UserInfo, exchangeH5Token } from '@/common/api/customer'
import { request } from '@/common/request'
import { storedToken, storedUser } from '@/common/token'
import { t } from '@/locale'
import { showDialog } from '@/shell/dialog'

type Session = { isLogin: boolean; signIn(token: string, isSamePassenger?: boolean): Promise<void> }

const ownerOf = (token: string) =>
  request<UserInfo>({ url: '/app/customer/getInfo', header: { Authorization: token }, custom: { notShowErr: true } })

/** Enough to know one's own account by. */
const labelOf = ({ name, phone }: Partial<UserInfo>) => `${name ?? ''} (*${phone?.slice(-4) ?? ''})`.trim()

/** Another account takes over only with the passenger's consent. */
async function mayTakeOver(newcomer: UserInfo, current: UserInfo): Promise<boolean> {
  const { confirm } = await showDialog({
    title: t('app.takeOver.title'),
    content: t('app.takeOver.text', { newcomer: labelOf(newcomer), current: labelOf(current) }),
    confirmText: t('app.takeOver.confirm'),
    cancelText: t('app.takeOver.cancel'),
  })
  return confirm
}

/** Signs in with the one-time code that a driver app passed on. Whatever fails leaves the session as it was. */
export async function signInByCode(code: string, session: Session): Promise<void> {
  try {
    const { data: token } = await exchangeH5Token({ code })
    if (!session.isLogin) return await session.signIn(token)

    const { data: newcomer } = await ownerOf(token)
    const current = storedUser() ?? (await ownerOf(storedToken())).data
    const isSamePassenger = String(current.id) === String(newcomer.id)
    if (isSamePassenger || (await mayTakeOver(newcomer, current))) await session.signIn(token, isSamePassenger)
  } catch {
    // The request layer has said what went wrong.
  }
}
