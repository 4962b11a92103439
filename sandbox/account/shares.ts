import type { ShareSetting } from '../../src/common/api/customer'
import type { Calls, List } from '../business'
import { forPassenger } from '../passengers'
import { picture } from '../picture'
import { bodyOf, lacking, ok, refuseLacking } from '../reply'
import { slice } from '../world'

const shares = slice<string[]>('shares', () => [])

const SETTING: ShareSetting = {
  shareType: 0,
  shareUrl: 'http://operator.localhost/share',
  title: '同行有禮',
  summary: '邀請好友一起出行，雙方都有優惠券。',
  imageUrl: picture('float/friends'),
}

export const shareCalls: Calls = (api) => {
  api.get('/prod-api/app/bizShareManage/getInfo/:id?', (context) => ok(context, SETTING))
  api.post(
    '/prod-api/app/sysBizShareLog/add',
    forPassenger(async (context) => {
      const body = await bodyOf<{ bizType: string; orderNo: string }>(context)
      const missing = lacking(body, ['bizType', 'orderNo'])
      if (missing) return refuseLacking(context, missing)
      shares().unshift(`${body.bizType} ${body.orderNo}`)
      return ok(context)
    }),
  )
}

export const shareList: List = {
  name: 'account.shares',
  title: 'What passengers have shared',
  lines: () => shares().map((text) => ({ text })),
}
