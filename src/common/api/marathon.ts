import { get, type Id, type Value } from './call'

/** `state` is 1 if the customer follows the official account. */
export const getAccount = get<() => { state: Value; inviterCustomerId?: Id } | null>(
  '/app/marathonSubscribeActivity/getInfo',
)
/** The address of the picture to scan. */
export const getEwm = get<(inviterId: Id) => string>(
  '/app/marathonSubscribeActivity/get-qrcode-subscribe-marathon/:inviterId',
)
