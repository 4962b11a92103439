import type { OrderEvaluation } from '@/common/api/taxi'

/** The reason why the popup opens: to rate with this level, or to show the given rating. */
export type Opening = number | 'view'

const BAD = 3

/** The faces from left to right. */
export const FACES = [
  {
    level: BAD,
    picture: '/static/images/order/evaluate_bad.png',
    caption: 'order.call_callDetails.comment.dissatisfied',
  },
  { level: 2, picture: '/static/images/order/evaluate_general.png', caption: 'order.call_callDetails.comment.general' },
  {
    level: 1,
    picture: '/static/images/order/evaluate_good.png',
    caption: 'order.call_callDetails.comment.verySatisfied',
  },
]

export const faceOf = ({ starLevel }: OrderEvaluation) => FACES.find(({ level }) => level === Number(starLevel))

export const thanksFor = ({ starLevel }: OrderEvaluation) =>
  Number(starLevel) === BAD
    ? 'order.call_callDetails.vehicleInfo.evaluateBadTip'
    : 'order.call_callDetails.vehicleInfo.evaluateTip'
