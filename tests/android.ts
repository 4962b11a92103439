import { readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { forward, fromInternet, host } from './release'

/** The address at which Capacitor shows the app on Android. */
export const APP = 'https://localhost'

type Options = Record<string, string>
type Plugins = Record<string, Record<string, (options: Options) => unknown>>
type Message = { callbackId: string; pluginId: string; methodName: string; options: Options }
type FormEntry = { key: string; value: string; type: 'string' | 'base64File'; fileName: string; contentType: string }
type HttpCall = { url: string; method: string; headers: Options; dataType: string; data?: string | FormEntry[] }

/** Writes a form with files as Capacitor's Android side does. */
function multipart(entries: FormEntry[], boundary: string): Buffer {
  const parts = entries.flatMap(({ key, value, type, fileName, contentType }) => [
    `--${boundary}\r\nContent-Disposition: form-data; name="${key}"`,
    type === 'string' ? '\r\n\r\n' : `; filename="${fileName}"\r\nContent-Type: ${contentType}\r\n\r\n`,
    Buffer.from(value, type === 'string' ? 'utf8' : 'base64'),
    '\r\n',
  ])
  return Buffer.concat([...parts, `--${boundary}--\r\n`].map((part) => Buffer.from(part)))
}

async function send(page: Page, { url, method, headers, dataType, data }: HttpCall) {
  const type = headers['content-type'] ?? ''
  const body = dataType === 'formData' ? multipart(data as FormEntry[], type.split('boundary=')[1]!) : (data as string)
  // Android sends no body without a type.
  const response = await fromInternet(page, url, { method, headers, data: type ? Buffer.from(body ?? '') : undefined })
  const isJson = response.headers()['content-type']?.includes('application/json')
  return {
    url,
    status: response.status(),
    headers: response.headers(),
    data: await (isJson ? response.json() : response.text()),
  }
}

/** Runs in the page. Provides all that the phone adds before Capacitor's own script. */
function prepare({ origin, isHttpOn, headers }: { origin: string; isHttpOn: boolean; headers: { name: string }[] }) {
  const phone = window as unknown as { askPhone(message: string): Promise<string | undefined> }
  const androidBridge = {
    onmessage: undefined as ((answer: { data: string }) => void) | undefined,
    postMessage: (message: string) =>
      phone.askPhone(message).then((data) => data && androidBridge.onmessage?.({ data })),
  }
  Object.assign(window, {
    androidBridge,
    WEBVIEW_SERVER_URL: origin,
    CapacitorHttpAndroidInterface: { isEnabled: () => isHttpOn },
    Capacitor: { PluginHeaders: headers, Plugins: Object.fromEntries(headers.map(({ name }) => [name, {}])) },
  })
}

/**
 * Runs the app of an Android project in the browser, on Capacitor's own bridge script and with the project's settings
 * and plugins. Only the native side of the plugins is played. The back ends know nothing of CORS, so the web view's own
 * calls fail.
 */
export async function startAndroid(page: Page, project: string) {
  const assets = `${project}/app/src/main/assets`
  const read = (name: string) => JSON.parse(readFileSync(`${assets}/${name}`, 'utf8'))
  const listening = new Map<string, Message>()
  const phone = {
    storage: new Map([['new_quva_agreement', '"true"']]),
    /** The address of the picture that the passenger picks. */
    picked: '',
    opened: [] as string[],
    blocked: [] as string[],
    /** An event of a plugin. */
    tell: (event: string, data: object) =>
      page.evaluate(
        `androidBridge.onmessage({ data: JSON.stringify(${JSON.stringify({ ...listening.get(event), success: true, save: true, data })}) })`,
      ),
  }
  const allowed = () =>
    Object.fromEntries(['display', 'receive', 'coarseLocation', 'camera', 'photos'].map((name) => [name, 'granted']))
  const permissions = { checkPermissions: allowed, requestPermissions: allowed }
  const plugins: Plugins = {
    CapacitorHttp: { request: (call) => send(page, call as unknown as HttpCall) },
    Preferences: {
      keys: () => ({ keys: [...phone.storage.keys()] }),
      get: ({ key }) => ({ value: phone.storage.get(key!) }),
      set: ({ key, value }) => void phone.storage.set(key!, value!),
      remove: ({ key }) => void phone.storage.delete(key!),
    },
    Device: {
      getInfo: () => ({ operatingSystem: 'android', osVersion: '14', manufacturer: 'Maker', model: 'M1' }),
      getId: () => ({ identifier: 'phone-1' }),
      getLanguageTag: () => ({ value: 'zh-Hant-MO' }),
    },
    App: { getInfo: () => ({ version: '5.1.0', build: '50100' }) },
    AppLauncher: {
      canOpenUrl: () => ({ value: true }),
      openUrl: ({ url }) => ({ completed: phone.opened.push(url!) > 0 }),
    },
    Network: { getStatus: () => ({ connected: true, connectionType: 'cellular' }) },
    Geolocation: { ...permissions, getCurrentPosition: () => ({ coords: { latitude: 22.15, longitude: 113.56 } }) },
    Camera: { ...permissions, chooseFromGallery: () => ({ results: [{ webPath: phone.picked }] }) },
    Filesystem: {},
    Keyboard: {},
    LocalNotifications: permissions,
    PushNotifications: { ...permissions, register: () => {} },
  }
  const packed = JSON.stringify(read('capacitor.plugins.json'))
  const headers = Object.entries(plugins)
    .filter(([name]) => name === 'CapacitorHttp' || packed.includes(`.${name}Plugin"`))
    .map(([name, methods]) => ({
      name,
      methods: [
        ...['addListener', 'removeListener'].map((method) => ({ name: method, rtype: 'callback' })),
        ...Object.keys(methods).map((method) => ({ name: method, rtype: 'promise' })),
      ],
    }))

  await page.exposeFunction('askPhone', async (message: string) => {
    const { callbackId, pluginId, methodName, options }: Message = JSON.parse(message)
    if (methodName === 'addListener') listening.set(options.eventName!, JSON.parse(message))
    const method = plugins[pluginId]?.[methodName]
    if (!method) return
    const result = await Promise.resolve(method(options)).then(
      (data) => ({ success: true, data }),
      ({ message }) => ({ success: false, error: { message } }),
    )
    return JSON.stringify({ callbackId, ...result })
  })
  const isHttpOn = read('capacitor.config.json').plugins?.CapacitorHttp?.enabled === true
  const bridge = readFileSync('node_modules/@capacitor/android/capacitor/src/main/assets/native-bridge.js', 'utf8')
  await page.addInitScript(
    `if (origin === '${APP}') { (${prepare})(${JSON.stringify({ origin: APP, isHttpOn, headers })}); ${bridge} }`,
  )

  await page.route('https://*.quvano.test/**', (route) => {
    const request = route.request()
    if (!['fetch', 'xhr'].includes(request.resourceType())) return forward(page, route)
    phone.blocked.push(request.url())
    return route.abort()
  })
  await host(page, APP, `${assets}/public`)
  await page.route(`${APP}/_capacitor_http_interceptor_?*`, (route) =>
    forward(page, route, new URL(route.request().url()).searchParams.get('u')!),
  )
  return phone
}
