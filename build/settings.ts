export type Settings = Record<string, string | undefined>

/** Settings that hold addresses; a trusted origin is one too. */
const ADDRESSES = /_(URL|ORIGINS?|TILES)$/
/** Without these nobody signs in or finds a place. */
const NEEDED = [
  'VITE_TOLVIK_ADMIN_URL',
  'VITE_TOLVIK_H5_URL',
  'VITE_TOLVIK_DOC_URL',
  'VITE_AMAP_URL',
  'VITE_TENCENT_URL',
  'VITE_MAP_TILES',
]
const THIS_MACHINE = /(^|\.)localhost$|^127\.[\d.]+$|^\[::1]$/
/** The sandbox's keys, and what it shows in place of the operator's mail addresses and filing number. */
const MADE_UP = /^sandbox-|\.example$|0{8}号/

function faultOfAddress(address: string): string | undefined {
  const url = URL.canParse(address) ? new URL(address) : undefined
  if (address.startsWith('/') || THIS_MACHINE.test(url?.hostname ?? '')) return "is still the sandbox's"
  // Phones refuse any other, and so does a page that may ask for the position.
  if (url?.protocol !== 'https:') return 'is no https address'
}

function faultOf(name: string, value: string): string | undefined {
  if (!value) return NEEDED.includes(name) ? 'is empty' : undefined
  if (ADDRESSES.test(name))
    return value
      .split(/\s+|,(?=\s*http)/)
      .filter(Boolean)
      .map(faultOfAddress)
      .find(Boolean)
  if (MADE_UP.test(value)) return "is still the sandbox's"
}

/** One line for each setting with which the app can't be given to passengers. */
export function faultsOf(settings: Settings): string[] {
  return [...new Set([...NEEDED, ...Object.keys(settings)])].sort().flatMap((name) => {
    const value = settings[name]?.trim() ?? ''
    const fault = faultOf(name, value)
    return fault ? [`${name} ${fault}${value && `: ${value}`}`] : []
  })
}
