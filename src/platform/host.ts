type CapacitorHost = { isNativePlatform?: () => boolean }

/** Packed by Capacitor on a phone, not opened in a browser. */
export const isInstalled = (globalThis as { Capacitor?: CapacitorHost }).Capacitor?.isNativePlatform?.() === true
