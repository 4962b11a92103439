import { systemInfo } from '@/platform/system'

/** How the sign-in calls number the phone's system; other calls do it the other way round. */
export const appType = (): 1 | 2 => (systemInfo().platform === 'ios' ? 1 : 2)
