import { MALL_ORDERS } from '@/features/mall/orderList'
import { ordersOf } from '@/features/placing/ordersOf'

export const mallOrders = ordersOf('mall', MALL_ORDERS)
