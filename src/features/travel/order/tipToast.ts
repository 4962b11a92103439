import { alert } from '@/common/showing/toast'

/** A toast with a sign, for a hint that is no failure. */
export const tipToast = (message: string) => alert({ title: message, image: '/static/images/travel/text_tip.png' })
