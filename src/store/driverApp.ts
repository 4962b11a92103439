import { shallowRef } from 'vue'
import type { Query } from '@/shell/address'
import type { MayTakeOver } from './driverSignIn'
import type { SignIn } from './signIn'

/** The operator's driver apps, as they name themselves in a page's query. */
const DRIVER_APPS = ['driverQvs', 'driverKesto']

export const isFromDriverApp = (query: { channelId?: string }): boolean => DRIVER_APPS.includes(query.channelId ?? '')

/** The driver app that shows these pages, if one does, and the sign-in that it passes on. */
export function useDriverApp({ signIn }: SignIn) {
  const isDriverApp = shallowRef(false)
  const driverAppData = shallowRef<Query | null>(null)

  return {
    isDriverApp,
    driverAppData,
    /**
     * Switches driver-app mode on, for good, when one of the driver apps shows the page. The page's query alone proves
     * nothing, since anybody can write it.
     */
    async updateDriverApp(query: Query) {
      if (!isFromDriverApp(query)) return
      const { comesHostApp } = await import('./hostApp')
      if (!(await comesHostApp())) return
      isDriverApp.value = true
      driverAppData.value = query
    },
    async getSourceAppToken(params?: unknown) {
      const { askHostApp } = await import('./hostApp')
      return askHostApp(params)
    },
    async getThirdCodeToToken(query: Query, mayTakeOver: MayTakeOver) {
      if (!isFromDriverApp(query) || !query.tCode) return
      const { signInByCode } = await import('./driverSignIn')
      await signInByCode(query.tCode, mayTakeOver, signIn)
    },
  }
}
