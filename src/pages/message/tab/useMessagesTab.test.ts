import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { request } from '@/common/request'
import { redDots } from '@/shell/bars'
import { useStore } from '@/store'
import { inPage } from '../../../../tests/in-page'
import { useMessagesTab } from './useMessagesTab'

vi.mock('@/common/request', async (original) => ({ ...(await original<object>()), request: vi.fn() }))

const settled = () => new Promise((resolve) => setTimeout(resolve))

async function open(totalNum: number) {
  const answers = { count: { orderNum: '2', totalNum }, getUnReadCount: 3 } as Record<string, unknown>
  vi.mocked(request).mockImplementation(async ({ url }) => ({
    data: answers[url.split('/').at(-1)!],
    rows: [{ batchNo: 'A', title: '司機已接單' }],
  }))
  setActivePinia(createPinia())
  const store = useStore()
  store.getConfig = async () => ({ openExchangeSwitch: '1' }) as never
  await store.setLogin(true)
  const { result: tab, close } = inPage(useMessagesTab)
  await settled()
  return { store, tab, close }
}

it("sets the red dot by the server's total, not by the four counts", async () => {
  redDots.add(2)
  const { tab, close } = await open(0)
  expect([tab.news.totalNum.value, redDots.has(2)]).toEqual([2, false])
  close()
})

it('keeps nothing of a passenger who signs out, not even answers that are on their way', async () => {
  const { store, tab, close } = await open(2)
  const { news, chat } = tab
  const held = () => [news.totalNum.value, news.firsts[3]?.title, chat.rows.value.length, chat.unReadChatNum.value]
  tab.handleChangeTabs(1)
  await settled()
  expect([...held(), redDots.has(2)]).toEqual([2, '司機已接單', 1, 3, true])

  for (const index of [0, 1]) tab.handleChangeTabs(index)
  store.signOut()
  await settled()
  expect([...held(), redDots.has(2)]).toEqual([0, undefined, 0, 0, false])
  close()
})
