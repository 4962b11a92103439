import { settings } from '@/common/settings'
import { wait } from '@/common/time/wait'

/** The driver app's side of the bridge: what it tells the pages, and what it takes from them. */
export type HostBridge = {
  getEnv(answer: (env: { app: boolean }) => void): void
  postMessage(message: { data: HostMessage }): void
}
type HostMessage = { action: string; params?: unknown }
type HostAnswer = { code: number; data: { token: string }; msg?: string }

declare global {
  interface Window {
    quvanoUni?: HostBridge
    getAppToken?: (answer: HostAnswer) => void
  }
}

const ACTION = 'getAppToken'
/**
 * Milliseconds that pages wait for the answer before they show anything. Without it a driver is a guest, who can't order,
 * so a slow driver app gets its time.
 */
const PATIENCE = 10_000

/** A page in a frame without a bridge of its own talks to the page around the frame. */
const frameBridge: HostBridge = {
  getEnv: (answer) => answer({ app: false }),
  postMessage: () => {},
}

/** Any page may stand around this one unless the server forbids it, so the origin is compared. */
const isFramed = () => location.ancestorOrigins?.[0] === settings.driverHostOrigin
const findBridge = () => window.quvanoUni ?? (isFramed() ? frameBridge : undefined)

export const hasHostApp = () => findBridge() !== undefined

/** Like `hasHostApp`, but for a page that has just opened: a driver app needs a moment to get its bridge ready. */
export async function comesHostApp(): Promise<boolean> {
  await wait(100)
  return hasHostApp()
}

function post(bridge: HostBridge, app: boolean, message: HostMessage) {
  if (app) bridge.postMessage({ data: message })
  else if (isFramed()) window.parent.postMessage(message, settings.driverHostOrigin)
}

/** Posts a message to the driver app around these pages. Without a driver app nothing happens. */
export function tellHostApp(message: HostMessage): void {
  const bridge = findBridge()
  bridge?.getEnv(({ app }) => post(bridge, app, message))
}

type Receive = (answer: HostAnswer) => void

/** Hears the answer of a driver app, which calls a global function by its name. */
function hearApp(receive: Receive) {
  window.getAppToken = receive
  return () => {
    if (window.getAppToken === receive) delete window.getAppToken
  }
}

type FrameAnswer = HostAnswer & { action?: string; data?: { action?: string } }

/** Hears the answer of the page around the frame, and ignores all other messages. */
function hearParent(receive: Receive) {
  const listener = ({ source, origin, data }: MessageEvent<FrameAnswer | null>) => {
    if (source !== window.parent || origin !== settings.driverHostOrigin) return
    if (data && (data.data?.action ?? data.action) === ACTION) receive(data)
  }
  window.addEventListener('message', listener)
  return () => window.removeEventListener('message', listener)
}

/** Asks the driver app for the driver's sign-in token. Fails without a driver app, on its refusal and when it keeps silent. */
export function askHostApp(params?: unknown): Promise<HostAnswer> {
  return new Promise((resolve, reject) => {
    const bridge = findBridge()
    if (!bridge) return reject(new Error('There is no host app'))
    let isOver = false
    let stopHearing = () => {}
    const timer = setTimeout(() => end(() => reject(new Error('The host app keeps silent'))), PATIENCE)
    const end = (settle: () => void) => {
      isOver = true
      clearTimeout(timer)
      stopHearing()
      settle()
    }
    const receive: Receive = (answer) => end(() => (answer.code === 200 ? resolve(answer) : reject(answer)))
    bridge.getEnv(({ app }) => {
      if (isOver) return
      stopHearing = app ? hearApp(receive) : hearParent(receive)
      post(bridge, app, { action: ACTION, params })
    })
  })
}
