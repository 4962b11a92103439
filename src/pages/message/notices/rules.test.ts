import { beforeAll, expect, it, vi } from 'vitest'
import type { NoticeItem } from '@/common/api/notice'
import { loadTexts, setLocale } from '@/locale'
import { decodeContent } from './content'
import { getIconTitle, targetOf } from './orderTypes'

vi.mock('@/common/env', () => ({ getBaseUrl: (host: string) => `https://${host}` }))

beforeAll(async () => {
  await setLocale('zh-Hant')
  await loadTexts('/pages/message/messageList')
})

const web = (page: string, title: string) => `web https://travel_url/pages/${page}/index?orderId=5001&appTitle=${title}`

it.each([
  [[1, 2, '3'], 'TaxiLogo', '電召的士', 'page /pages/order/call/callDetails?info={"liveryId":77,"orderId":5001}'],
  [[4, 5], 'HkMacaoLogo', '港澳快线', 'page /pages/order/general/expressLine?orderId=77'],
  [[8], 'purchaseLogo', '吃喝玩樂', 'page /pages/order/groupPurchase/groupPurchase?orderId=5001'],
  [[9], 'shop', '商城', 'page /pagesMall/pages/order/detail?orderId=5001'],
  [[10], 'carIcon', '旅遊包車-市內單程', web('oderGoods', '旅游包车')],
  [[11], 'carIcon', '旅遊包車-時段包車', web('oderGoods', '旅游包车')],
  [[19], 'carIcon', '旅遊包車-跨境包車', web('oderGoods', '旅游包车')],
  [[12], 'flyIcon', '接送機-接機', web('oderGoods', '接送机')],
  [[13], 'flyIcon', '接送機-送機', web('oderGoods', '接送机')],
  [[14, 15, 20], 'carIcon', '旅遊包車-時段包車', web('specialOrder', '订单详情')],
  [[16, 17], 'flyIcon', '接送機-送機', web('specialOrder', '订单详情')],
  [[6, 7, 18, null], undefined, '', ''],
])('order types %j show %s and "%s"', (types, picture, words, address) => {
  for (const orderType of types) {
    const notice = { orderType, dataId: 77, orderId: 5001 } as NoticeItem
    const { icon, label } = getIconTitle(notice)
    const target = decodeURIComponent(
      Object.entries(targetOf(notice) ?? {})
        .flat()
        .join(' '),
    )
    expect([icon?.match(/(\w+)\.png/)?.[1], label, target]).toEqual([picture, words, address])
  }
})

it.each([
  ['%3Cb%3E%E9%A2%B1%E9%A2%A8%3C/b%3E', '<b>颱風</b>'],
  ['a%2Fb%20c%23', 'a%2Fb c%23'],
  ['<p>5% off</p>', '<p>5% off</p>'],
  ['%E9%A2', '%E9%A2'],
  [null, ''],
])('shows the content %j as %j', (sent, shown) => expect(decodeContent(sent)).toBe(shown))
