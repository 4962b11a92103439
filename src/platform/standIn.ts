import { newDeviceId } from './browser/identity'
import { browserStorage } from './host'
import { listeners } from './listeners'
import { newPhone, type StandInEvent, type StandInState, type Steering, steered } from './stand-in/phone'

/**
 * With the sandbox the app runs on a stand-in phone. The phone's state lies in the browser's storage. The page
 * /sandbox/ and the tests change that state, and send events, over a channel.
 */
const NAME = 'stand-in'

type Message = { set: Steering } | StandInEvent

const changes = listeners<StandInState>()
const events = listeners<StandInEvent>()

let state = steered(
  { ...newPhone, deviceId: newDeviceId() },
  JSON.parse(browserStorage?.getItem(NAME) ?? '{}') as Steering,
)
let channel: BroadcastChannel | undefined

export const standIn = (): Readonly<StandInState> => state
export const onSteer = changes.add
export const onStandInEvent = events.add

function hear(message: Message) {
  if (!('set' in message)) return events.tell(message)
  state = steered(state, message.set)
  browserStorage?.setItem(NAME, JSON.stringify(state))
  changes.tell(state)
}

/** Changes the phone's state and tells every tab. */
export function steer(change: Steering): void {
  hear({ set: change })
  channel?.postMessage({ set: change })
}

/** Sends an event to the phone under this app. */
export const happen = (event: StandInEvent): void => hear(event)

export function startStandIn(): void {
  channel = new BroadcastChannel(NAME)
  channel.onmessage = ({ data }: MessageEvent<Message>) => hear(data)
}
