import { openOrderTab } from '@/features/placing/orderTab'

export const MALL_ORDERS = { type: 'SHOP', businessCode: 'SHOP' }

export const goToOrderList = () => openOrderTab(MALL_ORDERS)
