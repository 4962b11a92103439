import { expect, it, vi } from 'vitest'

it('with the operator’s plugin its facilities are used, and nothing is said to be missing', async () => {
  const nativePromise = vi.fn(async () => ({ result: 'a code', camera: 'granted' }))
  const offers = { QuvanoPhone: 'scan', Camera: 'requestPermissions' }
  vi.stubEnv('MODE', 'phone')
  vi.stubGlobal('androidBridge', {})
  vi.stubGlobal('Capacitor', {
    PluginHeaders: Object.entries(offers).map(([name, method]) => ({
      name,
      methods: [{ name: method, rtype: 'promise' }],
    })),
    isPluginAvailable: (name: string) => name in offers,
    nativePromise,
  })
  vi.resetModules()
  const { lacks, onUnavailable } = await import('./unavailable')
  const tell = vi.fn()
  onUnavailable(tell)

  expect(await (await import('./scanner')).scanCode()).toMatchObject({ result: 'a code' })
  expect(nativePromise).toHaveBeenLastCalledWith('QuvanoPhone', 'scan', { scanType: ['qrCode'], autoZoom: false })
  expect(lacks('banks')).toBe(false)
  expect(tell).not.toHaveBeenCalled()
})
