import { expect, it, vi } from 'vitest'
import { clickNumInc } from '@/common/api/advert'
import { get, post } from '@/common/api/call'
import { setRead } from '@/common/api/notice'
import { isInBackground, request } from '@/common/request'
import { steer } from '@/platform/standIn'
import { currentPage } from '@/shell/navigation'
import { inPage } from '../../../tests/in-page'
import { onShowOrChange } from './onShowOrChange'

vi.mock('@/common/request', async (original) => ({ ...(await original<object>()), request: vi.fn() }))
vi.mock('@/shell/navigation', async (original) => ({ ...(await original<object>()), currentPage: vi.fn() }))

const cancel = post<() => void>('/app/order/cancel')
const look = get<() => void>('/app/order/info')
const confirmByGet = get<() => void>('/app/order/confirm', { changes: true })
const [answered, lost] = [{ code: 200 }, { errMsg: 'request:fail timeout' }]

it.each([
  { name: 'a change that was answered', send: cancel, loads: 2 },
  { name: 'a change whose answer was lost', send: cancel, isLost: true, loads: 2 },
  { name: 'a GET that changes something', send: confirmByGet, loads: 2 },
  { name: 'a mere look-up', send: look, loads: 1 },
  { name: 'a counted click', send: () => clickNumInc({ ids: [1] }), loads: 1 },
  { name: 'a notice that is tapped', send: () => setRead({ id: 1 }), loads: 1 },
  { name: 'a change of the page’s own', send: cancel, isHere: true, loads: 1 },
  { name: 'a change under another app', send: cancel, isHidden: true, loads: 1 },
])('a page has loaded $loads × after $name', async ({ send, loads, isLost, isHere, isHidden }) => {
  const load = vi.fn()
  const { page } = inPage(() => onShowOrChange(load))
  const sender = inPage(() => {}).page
  vi.mocked(currentPage).mockReturnValue(isHere ? page : sender)
  let end = () => {}
  vi.mocked(request).mockReturnValueOnce(
    new Promise((resolve, reject) => (end = () => (isLost ? reject(lost) : resolve(answered)))),
  )
  const sent = send().catch(() => {})
  vi.mocked(currentPage).mockReturnValue(page)
  if (isHidden) page.hide()
  end()
  await sent
  expect(load).toHaveBeenCalledTimes(loads)
})

it('a page loads aloud when it opens, and quietly at a return and when the network is back', () => {
  const isQuiet: boolean[] = []
  const { page } = inPage(() => onShowOrChange(() => isQuiet.push(isInBackground())))
  const loseNetwork = () => [false, true].forEach((online) => steer({ online }))
  page.hide()
  loseNetwork()
  page.show()
  loseNetwork()
  expect(isQuiet).toEqual([false, true, true])
})
