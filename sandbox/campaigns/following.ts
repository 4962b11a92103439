/*
 * Answers four GET calls: a QR code and a reward list for one activity, then a record and a QR
 * code for the marathon. The first two pass through `ofActivity`, which checks the path's id
 * before it builds an answer, while the marathon calls make no such check. The marathon record is
 * whatever the switch holds, and no call here writes it.
 */
import { type Calls, defineSwitch } from '../business'
import { forPassenger } from '../passengers'
import { qrPicture } from '../qrPicture'
import { ok, refuse } from '../reply'
import { FOR_FOLLOWER } from './rewards'

export const FOLLOW_ACTIVITY = 2
export const MARATHON_INVITER = 88

/**
 * The value is sent as it stands, so `none` is a successful answer with null, not a refusal. The
 * first tie uses the same constant as the marathon button's `userId`; 77 stands for somebody else.
 */
export const marathon = defineSwitch('campaigns.marathon', "The passenger's marathon record", {
  none: null,
  "is tied to the link's inviter": { state: 1, inviterCustomerId: MARATHON_INVITER },
  'is tied to another inviter': { state: 1, inviterCustomerId: 77 },
  'follows already': { state: 2 },
})

/**
 * Encoding keeps the scene a single query value even if the id from the path contains `&` or `#`.
 */
const followCode = (scene: string) => qrPicture(`http://operator.localhost/follow?scene=${encodeURIComponent(scene)}`)

const ofActivity = (answer: (passengerId: number) => unknown) =>
  forPassenger((context, { id }) =>
    Number(context.req.param('id')) === FOLLOW_ACTIVITY ? ok(context, answer(id)) : refuse(context, '活動不存在'),
  )

/** The two campaigns that ask to follow the operator's WeChat account. */
export const followCalls: Calls = (api) => {
  api.get(
    '/prod-api/app/sysMembershipActivity/get-qrcode-subscribe/:id',
    ofActivity((passengerId) => followCode(`reward-${passengerId}`)),
  )
  api.get(
    '/prod-api/app/sysMembershipActivity/get-subscribe-activity/:id',
    ofActivity(() => ({ wechatName: 'Quvano 出行', subscribeDetailList: FOR_FOLLOWER })),
  )
  api.get(
    '/prod-api/app/marathonSubscribeActivity/getInfo',
    forPassenger((context) => ok(context, marathon.value())),
  )
  api.get(
    '/prod-api/app/marathonSubscribeActivity/get-qrcode-subscribe-marathon/:id',
    forPassenger((context) => ok(context, followCode(`marathon-${context.req.param('id')}`))),
  )
}
