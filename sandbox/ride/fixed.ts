import type { BarrierFreeCarConfig } from '../../src/common/api/notice'
import type { TaxiOrderListItem } from '../../src/common/api/order'
import type { FlightInfo, LiveryOrder } from '../../src/common/api/taxi'
import { type Answers, data, date, list, picture, time } from '../fixed'

const ride: LiveryOrder = {
  id: 3001,
  orderId: 9001,
  orderNo: 'C202500003001',
  telecallOrderNo: 'D3001',
  status: 150,
  orderType: 1,
  address: '議事亭前地',
  lat: '22.190570',
  lon: '113.544810',
  toAddress: '氹仔客運碼頭',
  toLat: '22.159920',
  toLon: '113.584430',
  isOpenGetOffAddress: 1,
  createTime: time(-2),
  useTime: time(-2),
  updateTime: time(-2),
  payTime: time(-2),
  carNumber: 'M-68-25',
  orderAmount: '86.00',
  amount: '86.00',
  orderEvaluation: null,
  liveryInfo: {
    driverId: 71,
    driverName: '陳師傅',
    driverPhone: '66880071',
    driverAvatar: picture('driver/cap'),
    carKindId: 11,
    respondGroupId: 2,
    peopleNum: 5,
    isGroupOrder: 0,
    groupId: 2,
    isCallOther: 0,
    passengerAreaCode: '00853',
    passengerPhone: '66123456',
    passengerName: '乘客',
  },
}

const row: TaxiOrderListItem = {
  id: ride.orderId,
  orderType: ride.orderType,
  status: ride.status,
  amount: ride.amount!,
  orderEvaluation: null,
  detail: {
    id: ride.id,
    orderId: ride.orderId,
    telecallOrderNo: ride.telecallOrderNo,
    useTime: ride.useTime,
    address: ride.address,
    toAddress: ride.toAddress,
    isOpenGetOffAddress: '1',
    isCallOther: 0,
  },
}

const flight = (
  flightNo: string,
  flightCompany: string,
  from: [city: string, airport: string],
  departure: string,
  arrival: string,
): FlightInfo => ({
  flightNo,
  flightCompany,
  flightDep: from[0],
  flightDepAirport: from[1],
  flightPlanDate: date(),
  flightPlanTime: departure,
  flightArr: '澳門',
  flightArrAirport: '澳門國際機場',
  flightArrtimeReadyDate: `${date()} ${arrival}:00`,
  flightArrtimeReadyTime: arrival,
})
const flights = [
  flight('NX117', '澳門航空', ['上海', '浦東機場'], '18:20', '21:05'),
  flight('NX201', '澳門航空', ['台北', '桃園機場'], '19:40', '21:35'),
]

const careful = (text: string) => encodeURIComponent(`<p>${text}</p>`)
const barrierFree: BarrierFreeCarConfig = {
  zhHantContent: careful('無障礙的士供行動不便的乘客優先使用。'),
  zhHansContent: careful('无障碍的士供行动不便的乘客优先使用。'),
  enContent: careful('Accessible taxis are for passengers with reduced mobility first.'),
  remindFlag: 1,
}

export const fixed: Answers = {
  'GET /app/livery/queryFlightInfo': data(({ search }) =>
    flights.filter(({ flightNo }) => flightNo === search?.toUpperCase()),
  ),
  'GET /app/livery/queryFullyBooked': data({ hours: { hour: [] }, minutes: { minute: [] } }),
  'GET /app/livery/queryAlternate': data({ minutes: { minute: [] } }),

  'GET /app/order/list': list(({ searchType }) => (searchType === '3' ? [] : [row])),
  'GET /app/livery/tolvikOrderList': list([row]),

  'GET /app/sysBarrierFreeCarConfig/getInfo': data(barrierFree),
}
