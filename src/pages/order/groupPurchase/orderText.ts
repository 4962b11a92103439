import { t } from '@/locale'

export const orderText = (key: string) => t(`order.groupPurchase_groupPurchase.${key}`)
