import { defineStore } from 'pinia'
import { useBusinesses } from './businesses'
import { useConfiguration } from './configuration'
import { useDriverApp } from './driverApp'
import { useHistories } from './histories'
import { useMapKeys } from './mapKeys'
import { useNotificationState } from './notices'
import { usePageNotes } from './pageNotes'
import { useSignIn } from './signIn'

export type { UserInfo } from '@/common/api/passenger'
export type { NotificationStatus } from './notices'
export type { VicariousPassenger } from './pageNotes'

/** The state that several pages share. Pages read it directly, but change it only through its functions. */
export const useStore = defineStore('app', () => {
  const notes = usePageNotes()
  const session = useSignIn(notes)
  return {
    ...session,
    ...useDriverApp(session),
    ...useConfiguration(),
    ...useBusinesses(),
    ...notes,
    ...useHistories(),
    ...useNotificationState(),
    ...useMapKeys(),
  }
})
