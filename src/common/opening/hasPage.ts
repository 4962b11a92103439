import { t } from '@/locale'
import { findRoute } from '@/shell/routes'
import { alert } from '../showing/toast'

/** Whether the app has this page. If a newer release has brought it, the passenger is told that this one can't open it. */
export function hasPage(address: string): boolean {
  const isThere = findRoute(address) !== undefined
  if (!isThere) alert(t('shell.noPage'))
  return isThere
}
