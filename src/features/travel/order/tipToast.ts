import { alert } from '@/common/util/toast'

/** A hint that is no failure: a toast under a sign. */
export const tipToast = (message: string) => alert({ title: message, image: '/static/images/travel/text_tip.png' })
