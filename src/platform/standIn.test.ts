import { afterEach, describe, expect, it, vi } from 'vitest'
import { clearLaunchArgument, launchArgument, onAppHide, onAppShow, startApp } from './app'
import { appLocale, setAppLocale } from './language'
import { getPosition } from './location'
import { networkType, onNetworkChange, phoneFetch } from './network'
import { onPush, startPush } from './push'
import { newPhone } from './stand-in/phone'
import { happen, steer } from './standIn'
import { clearStorage, getStorage, loadStorage, setStorage, storageKeys } from './storage'

afterEach(() => steer(newPhone))

describe('storage', () => {
  it('gives copies and keeps them over a restart', async () => {
    const user = { name: 'Ana', phones: ['66881234'] }
    setStorage('userInfo', user)
    user.phones.push('1')
    getStorage<typeof user>('userInfo')!.phones.push('2')
    await loadStorage()
    expect(getStorage('userInfo')).toEqual({ name: 'Ana', phones: ['66881234'] })
  })

  it('a clearing takes all that the app stored and leaves its language', async () => {
    steer({ language: 'zh-MO' })
    setStorage('token', 'abc')
    setAppLocale('en')
    expect(storageKeys()).toEqual(['token'])
    clearStorage()
    await loadStorage()
    expect([getStorage('token'), appLocale()]).toEqual([undefined, 'en'])
    setAppLocale('')
    expect(appLocale()).toBe('zh-MO')
  })
})

describe('location', () => {
  it('is given in both coordinate systems', async () => {
    steer({ position: { latitude: 22.19068, longitude: 113.54511 } })
    expect(await getPosition()).toMatchObject({ latitude: 22.19068, longitude: 113.54511 })
    const { latitude, longitude } = await getPosition('wgs84')
    expect(latitude).toBeCloseTo(22.19361, 4)
    expect(longitude).toBeCloseTo(113.54, 4)
  })

  it('fails while the permission is refused, the other permissions notwithstanding', async () => {
    steer({ permissions: { location: 'denied', camera: 'authorized' } })
    await expect(getPosition()).rejects.toMatchObject({
      errMsg: expect.stringContaining('permission'),
      errCode: expect.any(Number),
    })
    steer({ permissions: { location: 'authorized' } })
    await expect(getPosition()).resolves.toBeDefined()
  })
})

describe('network', () => {
  it('is there although this machine has none', async () => {
    vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
    expect(await networkType()).toBe('wifi')
  })

  it('reports each change once and loses what is on its way', async () => {
    const heard = vi.fn()
    const off = onNetworkChange(heard)
    let answer: (response: Response) => void = () => {}
    const server = vi.spyOn(globalThis, 'fetch').mockReturnValue(new Promise((resolve) => (answer = resolve)))
    const lost = phoneFetch('/orders', { method: 'POST' })
    steer({ online: false })
    steer({ badge: 1 })
    answer(new Response('{}'))
    await expect(lost).rejects.toThrow(TypeError)
    await expect(phoneFetch('/orders')).rejects.toThrow(TypeError)
    expect(server).toHaveBeenCalledTimes(1)
    expect(await networkType()).toBe('none')
    steer({ online: true })
    off()
    steer({ online: false })
    expect(heard.mock.calls).toEqual([
      [{ isConnected: false, networkType: 'none' }],
      [{ isConnected: true, networkType: 'wifi' }],
    ])
  })
})

describe('what happens to the phone', () => {
  it('a link from another app is known when the app shows, and a tapped message brings the app forward', async () => {
    await Promise.all([startApp(), startPush()])
    const log: string[] = []
    onAppHide(() => {
      log.push('hide')
      clearLaunchArgument()
    })
    onAppShow(() => log.push(`show ${launchArgument()}`))
    onPush(({ type, payload }) => log.push(`${type} ${payload.title}`))
    happen({ link: 'quvano://goodDetails?id=5' })
    happen({ push: { title: 'one', content: '' } })
    happen({ background: true })
    happen({ push: { title: 'two', content: '' }, tapped: true })
    expect(log).toEqual(['hide', 'show quvano://goodDetails?id=5', 'receive one', 'hide', 'show ', 'click two'])
  })

  it.each([
    { name: 'waits for its first listener', isLeft: false },
    { name: 'is forgotten when the app is left', isLeft: true },
  ])('a tapped message $name', async ({ isLeft }) => {
    vi.resetModules()
    const [phone, app, push] = await Promise.all([import('./standIn'), import('./app'), import('./push')])
    await Promise.all([app.startApp(), push.startPush()])
    phone.happen({ push: { title: 'one', content: '' }, tapped: true })
    if (isLeft) phone.happen({ background: true })
    const heard = vi.fn()
    push.onPush(heard)
    push.onPush(heard)
    expect(heard).toHaveBeenCalledTimes(isLeft ? 0 : 1)
  })
})
