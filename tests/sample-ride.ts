import type { LiveryOrder } from '@/common/api/taxi'

/** An order for now, called at nine, with a drop-off and without a driver. */
export const sampleOrder = (changes: Partial<LiveryOrder> = {}): LiveryOrder => ({
  id: 1,
  orderId: 91,
  orderNo: 'C91',
  telecallOrderNo: 'D1',
  status: 100,
  orderType: 1,
  address: '大三巴牌坊',
  lat: '22.19467',
  lon: '113.54601',
  toAddress: '澳門旅遊塔',
  toLat: '22.17668',
  toLon: '113.54202',
  isOpenGetOffAddress: 1,
  createTime: '2026-03-05 09:00:00',
  liveryInfo: {
    carKindId: 11,
    peopleNum: 5,
    isGroupOrder: 0,
    groupId: 2,
    isCallOther: 0,
    passengerAreaCode: '00853',
    passengerPhone: '66881234',
    passengerName: '乘客',
  },
  ...changes,
})
