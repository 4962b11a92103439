import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { settings } from '@/common/settings'
import { type HostBridge, askHostApp, hasHostApp, tellHostApp } from './hostApp'

const ANSWER = { code: 200, data: { token: 'T1' } }
const REFUSAL = { code: 500, data: { token: '' } }

function runIn(app: boolean): HostBridge {
  const bridge = { getEnv: vi.fn((answer) => answer({ app })), postMessage: vi.fn() }
  window.quvanoUni = bridge
  return bridge
}

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  delete window.quvanoUni
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

it('without a driver app the question fails at once, and a message goes nowhere', async () => {
  await expect(askHostApp()).rejects.toThrow('There is no host app')
  expect(() => tellHostApp({ action: 'openWebviewUrl' })).not.toThrow()
})

describe('in an app', () => {
  it('the answer comes by the function of its name', async () => {
    const bridge = runIn(true)
    const answer = askHostApp()
    expect(bridge.postMessage).toHaveBeenCalledWith({ data: { action: 'getAppToken', params: undefined } })
    window.getAppToken!(ANSWER)
    expect(await answer).toEqual(ANSWER)
    const refused = askHostApp()
    window.getAppToken!(REFUSAL)
    await expect(refused).rejects.toEqual(REFUSAL)
  })

  it('that is slow is waited for', async () => {
    runIn(true)
    const answer = askHostApp()
    await vi.advanceTimersByTimeAsync(9000)
    window.getAppToken!(ANSWER)
    expect(await answer).toEqual(ANSWER)
  })

  it('that never answers is given up', async () => {
    runIn(true)
    const answer = askHostApp().catch((failure) => failure.message)
    await vi.advanceTimersByTimeAsync(10_000)
    expect(await answer).toBe('The host app keeps silent')
    expect(window.getAppToken).toBeUndefined()
  })
})

describe('in a frame', () => {
  const parent = { postMessage: vi.fn() } as unknown as Window
  const say = (data: unknown, origin = settings.driverHostOrigin, source = parent) =>
    window.dispatchEvent(Object.assign(new Event('message'), { data, origin, source }))

  const frameIn = (origin: string) => {
    vi.stubGlobal('parent', parent)
    vi.stubGlobal('location', { ancestorOrigins: [origin] })
  }

  it('of a stranger there is no driver app', () => {
    frameIn('https://stranger.mo')
    expect(hasHostApp()).toBe(false)
  })

  it('the page around it is told what comes next, as an app is', () => {
    frameIn(settings.driverHostOrigin)
    const message = { action: 'openWebviewUrl', params: { path: '/success' } }
    tellHostApp(message)
    expect(parent.postMessage).toHaveBeenLastCalledWith(message, settings.driverHostOrigin)
  })

  it('only the page around it is heard', async () => {
    frameIn(settings.driverHostOrigin)
    const answer = askHostApp()
    expect(parent.postMessage).toHaveBeenCalledWith(
      { action: 'getAppToken', params: undefined },
      settings.driverHostOrigin,
    )
    say({ ...ANSWER, action: 'getAppToken', data: { token: 'stolen' } }, 'https://stranger.mo')
    say({ ...ANSWER, action: 'getAppToken', data: { token: 'stolen' } }, undefined, window)
    say(null)
    say({ ...ANSWER, action: 'somethingElse' })
    say({ ...ANSWER, action: 'getAppToken' })
    expect((await answer).data.token).toBe('T1')
  })
})
