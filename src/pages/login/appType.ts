import { systemInfo } from '@/platform/system'

/** The number of the phone's system in the sign-in calls. Other calls use the two numbers the other way round. */
export const appType = (): 1 | 2 => (systemInfo().platform === 'ios' ? 1 : 2)
