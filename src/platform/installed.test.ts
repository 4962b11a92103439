import { beforeEach, expect, it, vi } from 'vitest'

type Call = (options: Record<string, unknown>, hear: (event: unknown) => void) => unknown

const tapped = { notification: { data: { title: '司機已到達', path: '/pages/order/index' } } }
const stored = new Map([['token', '"abc"']])
const opened: unknown[] = []
const nothing = () => ({})

/** The phone's files by folder and path. */
const files = new Set<string>()
const placeOf = ({ directory, path }: Record<string, unknown>) => `${directory as string}/${path as string}`
function findFile(options: Record<string, unknown>) {
  if (!files.has(placeOf(options))) throw new Error('File does not exist.')
  return { uri: `file:///${placeOf(options)}` }
}

/** A phone's side of the bridge: what the plugins answer, by plugin and method. */
const phone: Record<string, Record<string, Call>> = {
  Preferences: {
    keys: () => ({ keys: [...stored.keys()] }),
    get: ({ key }) => ({ value: stored.get(key as string) ?? null }),
    set: ({ key, value }) => void stored.set(key as string, value as string),
    remove: ({ key }) => void stored.delete(key as string),
  },
  Device: {
    getInfo: () => ({ operatingSystem: 'android', osVersion: '13', manufacturer: 'Maker', model: 'M1' }),
    getId: () => ({ identifier: 'id-1' }),
    getLanguageTag: () => ({ value: 'zh-Hant-MO' }),
  },
  App: { getInfo: () => ({ version: '5.2.0', build: '520' }), addListener: nothing },
  AppLauncher: { openUrl: ({ url }) => ({ completed: opened.push(url) > 0 }) },
  Network: { getStatus: nothing, addListener: nothing },
  // The phone holds back the tap that started the app until somebody listens.
  PushNotifications: {
    checkPermissions: () => ({ receive: 'granted' }),
    addListener: ({ eventName }, hear) => eventName === 'pushNotificationActionPerformed' && hear(tapped),
    removeListener: nothing,
    register: nothing,
  },
  LocalNotifications: {
    checkPermissions: () => ({ display: 'denied' }),
    requestPermissions: nothing,
    addListener: nothing,
  },
  Filesystem: {
    mkdir: nothing,
    downloadFile: (options) => ({ path: `/${files.add(placeOf(options)) && placeOf(options)}` }),
    rename({ from, directory, to, toDirectory }) {
      findFile({ directory, path: from })
      files.delete(placeOf({ directory, path: from }))
      files.add(placeOf({ directory: toDirectory, path: to }))
    },
    getUri: (options) => ({ uri: `file:///${placeOf(options)}` }),
    stat: findFile,
    deleteFile: (options) => void files.delete(placeOf(options)),
  },
  Camera: { checkPermissions: () => ({ camera: 'prompt', photos: 'limited' }), chooseFromGallery: nothing },
  Geolocation: {
    checkPermissions: () => {
      throw new Error('Location services are not enabled.')
    },
    requestPermissions: () => ({ location: 'denied', coarseLocation: 'granted' }),
    getCurrentPosition: () => ({ coords: { latitude: 22.19361, longitude: 113.54, accuracy: 8 } }),
  },
}

beforeEach(() => {
  const PluginHeaders = Object.entries(phone).map(([name, methods]) => ({
    name,
    methods: Object.keys(methods).map((method) => ({
      name: method,
      rtype: method === 'addListener' ? 'callback' : 'promise',
    })),
  }))
  const later = () => new Promise((resolve) => setTimeout(resolve))
  vi.stubEnv('MODE', 'phone')
  vi.stubGlobal('androidBridge', {})
  vi.stubGlobal('Capacitor', {
    PluginHeaders,
    isNativePlatform: () => true,
    isPluginAvailable: (name: string) => name in phone,
    nativePromise: (plugin: string, method: string, options: object) =>
      later().then(() => phone[plugin]![method]!({ ...options }, nothing)),
    nativeCallback(plugin: string, method: string, options: object, hear: (event: unknown) => void) {
      void later().then(() => phone[plugin]![method]!({ ...options }, hear))
      return 'callback'
    },
  })
  vi.resetModules()
  return () => {
    vi.useRealTimers()
    vi.unstubAllGlobals()
    vi.unstubAllEnvs()
  }
})

it('on a phone everything is known before the first page, even where a plugin fails', async () => {
  const { startPhone } = await import('./start')
  await startPhone()
  const { getStorage, setStorage } = await import('./storage')
  const { systemInfo } = await import('./system')
  const { permission } = await import('./permissions')
  const { takeLaunchPush } = await import('./push')
  const { getPosition } = await import('./location')

  expect(getStorage('token')).toBe('abc')
  expect(systemInfo()).toMatchObject({
    platform: 'android',
    osVersion: '13',
    osLanguage: 'zh-Hant-MO',
    deviceId: 'id-1',
    appVersion: '5.2.0',
  })
  expect((['notification', 'camera', 'album', 'location'] as const).map(permission)).toEqual([
    'denied',
    'not determined',
    'authorized',
    'config error',
  ])
  expect(takeLaunchPush()).toEqual({ title: '司機已到達', content: '', path: '/pages/order/index' })
  expect((await getPosition()).latitude).toBeCloseTo(22.19068, 4)
  expect(permission('location')).toBe('authorized')
  setStorage('token', 'new')
  await vi.waitFor(() => expect(stored.get('token')).toBe('"new"'))
})

it.each([
  ['Device', 'getInfo'],
  ['App', 'getInfo'],
  ['LocalNotifications', 'checkPermissions'],
  ['Geolocation', 'checkPermissions'],
])('the app starts, and comes back to the front, although %s.%s never answers', async (plugin, method) => {
  const { startPhone } = await import('./start')
  const { onAppShow } = await import('./app')
  const { onPush } = await import('./push')
  const happened: unknown[] = []
  onAppShow(() => happened.push('back'))
  vi.spyOn(phone[plugin]!, method).mockReturnValue(new Promise(() => {}))
  vi.useFakeTimers()
  const pass = async () => {
    await vi.dynamicImportSettled()
    await vi.advanceTimersByTimeAsync(3000)
  }

  void startPhone().then(() => happened.push('started'))
  await pass()
  onPush(({ payload }) => happened.push(payload.title))
  for (const hidden of [true, false]) {
    vi.spyOn(document, 'hidden', 'get').mockReturnValue(hidden)
    document.dispatchEvent(new Event('visibilitychange'))
  }
  await pass()
  expect(happened).toEqual(['started', '司機已到達', 'back'])
})

it('without Google’s services a phone is asked for its push id once a minute, and keeps no listeners', async () => {
  const listening: { eventName: string; hear: (event: unknown) => void }[] = []
  const tell = (name: string, event: object) =>
    listening.filter(({ eventName }) => eventName === name).forEach(({ hear }) => hear(event))
  vi.spyOn(phone.PushNotifications!, 'addListener').mockImplementation(
    ({ eventName }, hear) => void listening.push({ eventName: eventName as string, hear }),
  )
  vi.spyOn(phone.PushNotifications!, 'removeListener').mockImplementation(
    (gone) =>
      void listening.splice(
        listening.findIndex(({ eventName }) => eventName === gone.eventName),
        1,
      ),
  )
  const register = vi.spyOn(phone.PushNotifications!, 'register')
  register.mockImplementation(() => tell('registrationError', { error: 'no service' }))
  const { pushClientId } = await import('./push')
  await import('@capacitor/push-notifications')
  vi.useFakeTimers()
  async function ask() {
    const answer = pushClientId().catch(({ message }) => message)
    await vi.advanceTimersByTimeAsync(1000)
    return answer
  }
  for (let second = 0; second < 120; second++) expect(await ask()).toBe('no service')
  expect(register).toHaveBeenCalledTimes(2)
  expect(listening).toEqual([])

  // The services are there now, but slow.
  register.mockImplementation(() => void setTimeout(tell, 300_000, 'registration', { value: 'cid-1' }))
  await vi.advanceTimersByTimeAsync(60_000)
  const answers = [pushClientId(), pushClientId()]
  await vi.advanceTimersByTimeAsync(301_000)
  expect(await Promise.all([...answers, pushClientId()])).toEqual(['cid-1', 'cid-1', 'cid-1'])
  expect(register).toHaveBeenCalledTimes(3)
  expect(listening).toEqual([])
})

it('a phone that never tells its network counts as online', async () => {
  vi.spyOn(phone.Network!, 'getStatus').mockReturnValue(new Promise(() => {}))
  vi.useFakeTimers()
  const told = (await import('./network')).networkType()
  await vi.dynamicImportSettled()
  await vi.advanceTimersByTimeAsync(3000)
  expect(await told).toBe('unknown')
})

it('a phone that reports its network again and again tells of each change once', async () => {
  const status = (connectionType: string, connected = true) => ({ connected, connectionType })
  const reports = [status('wifi'), status('wifi'), status('none', false), status('wifi', false), status('wifi')]
  vi.spyOn(phone.Network!, 'addListener').mockImplementation((_, hear) =>
    [...reports, status('cellular')].forEach(hear),
  )
  const heard: unknown[] = []
  const { onNetworkChange } = await import('./network')
  onNetworkChange(({ isConnected, networkType }) => heard.push(isConnected && networkType))
  await vi.waitFor(() => expect(heard).toEqual(['wifi', false, 'wifi', 'cellular']))
})

it('what is stored is read whole or not at all, so that a passenger never seems half signed in', async () => {
  stored.set('userInfo', '{"id":1}')
  vi.spyOn(phone.Preferences!, 'get').mockImplementation(({ key }) => {
    if (key === 'userInfo') throw new Error('The key store is locked.')
    return { value: '"abc"' }
  })
  await (await import('./start')).startPhone()
  expect((await import('./storage')).storageKeys()).toEqual([])
})

it('puts one question at a time, and each of them once', async () => {
  const asked: string[] = []
  let isAsking = false
  const question = (name: string, answer: object) => async () => {
    asked.push(name)
    // Android answers like this if the question was never shown.
    if (isAsking) return { coarseLocation: 'denied', display: 'denied' }
    isAsking = true
    await new Promise((resolve) => setTimeout(resolve, 5))
    isAsking = false
    return answer
  }
  vi.spyOn(phone.Geolocation!, 'requestPermissions').mockImplementation(
    question('location', { coarseLocation: 'denied' }),
  )
  vi.spyOn(phone.LocalNotifications!, 'requestPermissions').mockImplementation(
    question('notification', { display: 'granted' }),
  )
  const { requestPermission } = await import('./permissions')
  expect(await Promise.all((['location', 'notification', 'location'] as const).map(requestPermission))).toEqual([
    'denied',
    'authorized',
    'denied',
  ])
  expect(asked).toEqual(['location', 'notification'])
})

it('without the operator’s plugin nothing waits, and only what the passenger asked for is said to be missing', async () => {
  await (await import('./start')).startPhone()
  const told: string[] = []
  ;(await import('./unavailable')).onUnavailable((facility) => told.push(facility))
  const { bankPlugin } = await import('./payment')

  await bankPlugin.initPay()
  await (await import('./notifications')).setBadge(0)
  await (await import('./otherApps')).openUrl('amapuri://route', { androidPackage: 'com.autonavi.minimap' })
  await (await import('./telephone')).placeCall('66280066')
  expect(opened).toEqual(['amapuri://route', 'tel:66280066'])
  expect(await (await import('./signIn')).signInProviders()).toEqual([])
  expect(told).toEqual([])

  expect(await (await import('./phoneSettings')).openAppSettings()).toBe(false)
  await expect((await import('./pictures')).savePictureToAlbum('/a.png')).rejects.toThrow('not available')
  await expect((await import('./signIn')).signInWith('apple')).rejects.toThrow('not available')
  await expect(bankPlugin.payMange({ tokenParams: '' })).rejects.toThrow('not available')
  expect(told).toEqual(['settings', 'album', 'apple', 'banks'])
})

it.each([
  ['denied', 'No permission for the album'],
  ['granted', undefined],
])('a chooser without pictures, where the album is %s, ends with: %s', async (photos, failure) => {
  vi.spyOn(phone.Camera!, 'checkPermissions').mockReturnValue({ camera: 'granted', photos })
  vi.spyOn(phone.Camera!, 'chooseFromGallery').mockRejectedValue(new Error('User cancelled photos app'))
  const { choosePictures } = await import('./pictures')
  const choosing = choosePictures({ count: 1, source: ['album'] })
  if (failure) await expect(choosing).rejects.toThrow(failure)
  else expect(await choosing).toEqual([])
})

it('a call that is given up ends, although the phone’s own HTTP goes on', async () => {
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  const ending = new AbortController()
  const call = (await import('./network')).phoneFetch('https://a.test', { method: 'POST', signal: ending.signal })
  ending.abort(new Error('given up'))
  await expect(call).rejects.toThrow('given up')
})

it('a saved file leaves no other copy, and is found until it is removed', async () => {
  const { removeSavedFile, saveFile, savedFile } = await import('./files')
  const path = await saveFile('https://operator.mo/taxi.png')
  expect([...files]).toEqual([expect.stringMatching(/^DATA\/saved\/[\d.]+\.png$/)])
  expect(await savedFile(path)).toBe(path)
  await removeSavedFile(path)
  await expect(savedFile(path)).rejects.toThrow()
})
