import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { editUser, getInfo } from '@/common/api/passenger'
import { storedUser } from '@/common/token'
import { setStorage } from '@/platform/storage'
import { type UserInfo, useStore } from '@/store'
import { keepProfile, loadProfile, saveProfile } from './profile'

vi.mock('@/common/api/passenger')

beforeEach(() => {
  vi.resetAllMocks()
  setActivePinia(createPinia())
})

it("takes the histories along to a new number, and leaves none to the old one's next owner", () => {
  const store = useStore()
  setStorage('userInfo', { id: 1, phone: '66881234' })
  store.updateHistory({ history: 'NX8', objType: 'flightHistory', operType: 0 })

  keepProfile({ id: 1, phone: '66885678' } as UserInfo)
  expect(store.getHistory('flightHistory')).toEqual(['NX8'])

  setStorage('userInfo', { id: 2, phone: '66881234' })
  expect(store.getHistory('flightHistory')).toEqual([])
})

const named = (name: string) => ({ id: 1, name }) as UserInfo
const answer = (name: string) => ({ code: 200, data: named(name) })

it.each([
  { since: 'a change was saved', act: () => saveProfile({ name: 'new' }) },
  { since: 'it was asked for anew', act: loadProfile },
])('keeps no profile that was asked for before $since', async ({ act }) => {
  vi.mocked(editUser).mockResolvedValue({ code: 200, data: undefined })
  let answerLate = () => {}
  const late = new Promise<ReturnType<typeof answer>>((resolve) => (answerLate = () => resolve(answer('old'))))
  vi.mocked(getInfo).mockReturnValueOnce(late).mockResolvedValueOnce(answer('new'))
  setStorage('userInfo', named('old'))
  const loaded = loadProfile()
  await act()
  answerLate()
  expect((await loaded)?.name).toBe('new')
  expect([storedUser()?.name, useStore().user?.name]).toEqual(['new', 'new'])
})
