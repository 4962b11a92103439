import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { getLocaleLang, loadTexts, locale, setLocale } from '@/locale'
import { restartApp } from '@/platform/app'
import { appLocale, setAppLocale } from '@/platform/language'
import { steer } from '@/platform/standIn'
import { toast } from '@/shell/toast'
import { chooseLanguage, chosenLanguage } from './language'

vi.mock('@/platform/app', () => ({ restartApp: vi.fn() }))
vi.mock('virtual:texts/zh-Hans', () => {
  throw new Error('The network is away.')
})

beforeEach(async () => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  steer({ os: 'android', language: 'zh-MO' })
  setAppLocale('')
  await loadTexts('start')
  await setLocale('zh-MO')
})
afterEach(() => vi.useRealTimers())

describe('choosing a language', () => {
  it('stores it at once and changes the app after the toast', async () => {
    const change = chooseLanguage('en')
    expect([chosenLanguage(), getLocaleLang(), locale.value]).toEqual(['en', 'en', 'zh-Hant'])
    expect(toast.value).toMatchObject({ duration: 3000, mask: true })
    await vi.advanceTimersByTimeAsync(1999)
    expect(locale.value).toBe('zh-Hant')
    await vi.advanceTimersByTimeAsync(1)
    await change
    expect([locale.value, appLocale()]).toEqual(['en', 'en'])
    expect(restartApp).not.toHaveBeenCalled()
  })

  it('follows the phone again and restarts an iPhone', async () => {
    steer({ os: 'ios', language: 'zh-HK' })
    for (const choice of ['en', 'system']) {
      const change = chooseLanguage(choice)
      await vi.advanceTimersByTimeAsync(2000)
      await change
    }
    expect([locale.value, appLocale()]).toEqual(['zh-Hant', 'zh-HK'])
    expect(restartApp).toHaveBeenCalledTimes(2)
  })

  it('goes back to the language before when the new texts do not come', async () => {
    const change = chooseLanguage('zh-Hans')
    await vi.advanceTimersByTimeAsync(2000)
    await change
    expect([chosenLanguage(), getLocaleLang(), locale.value, appLocale()]).toEqual([
      'system',
      'zh-Hant',
      'zh-Hant',
      'zh-MO',
    ])
    expect(toast.value?.title).toBe('網絡異常，請檢查後重試')
  })

  it('leaves a newer choice alone when an older one fails', async () => {
    const older = chooseLanguage('zh-Hans')
    await vi.advanceTimersByTimeAsync(1000)
    const newer = chooseLanguage('en')
    await vi.advanceTimersByTimeAsync(2000)
    await Promise.all([older, newer])
    expect([chosenLanguage(), locale.value, appLocale()]).toEqual(['en', 'en', 'en'])
  })

  it('follows the phone again after a clearing has forgotten the choice', async () => {
    setAppLocale('en')
    await setLocale('en')
    expect(chosenLanguage()).toBe('system')
    const change = chooseLanguage('system')
    await vi.advanceTimersByTimeAsync(2000)
    await change
    expect([locale.value, appLocale()]).toEqual(['zh-Hant', 'zh-MO'])
  })

  it('does nothing for the choice that stands', async () => {
    await chooseLanguage('system')
    expect(vi.getTimerCount()).toBe(0)
  })
})
