import type { Calls, List } from '../business'
import { forPassenger } from '../passengers'
import { bodyOf, lacking, ok, refuseLacking } from '../reply'
import { slice } from '../world'

const shares = slice<string[]>('shares', () => [])

export const shareCalls: Calls = (api) => {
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
