const CHOICE = 'travel.confirmCar_flight.'
const DETAIL = 'order.call_callDetails.vehicleInfo.'

const regular = {
  value: 11,
  i18n: `${CHOICE}commonTaxi`,
  detailI18n: `${DETAIL}regularTaxi`,
  peopleNum: 6,
  cn: '普通的士(可乘坐6人)',
}
const anyTaxi = {
  value: 11,
  i18n: `${CHOICE}randomDispatching`,
  detailI18n: `${DETAIL}regularTaxi`,
  peopleNum: 5,
  cn: '随机派车',
}
const accessible = {
  value: 13,
  i18n: `${CHOICE}accessibleVehicleFor5`,
  detailI18n: `${DETAIL}accessibleTaxi`,
  peopleNum: 5,
  cn: '无障碍车(可乘坐5人)',
}
const liftingSeat = {
  value: 15,
  i18n: `${CHOICE}electricSeatsFor6`,
  detailI18n: `${DETAIL}electricSeats`,
  peopleNum: 6,
  cn: '电动座椅(可乘坐6人)',
}
const large = {
  value: 12,
  i18n: `${CHOICE}largeVehiclesFor7`,
  detailI18n: `${DETAIL}largeTaxi`,
  peopleNum: 7,
  cn: '大型车(可乘坐7人)',
}
const black = { value: 14, detailI18n: `${DETAIL}black`, cn: '黑的' }

/** Kinds of taxis for booked calls and airport pick-ups; the first is preselected. */
export const TRAVEL_CAR_KIND = [regular, accessible, liftingSeat, large]
/** The same for immediate calls. */
export const TRAVEL_CAR_KIND_PROMPTLY = [anyTaxi, accessible, liftingSeat, large]
/** Kinds of taxis that a ride's details name. */
export const TRAVEL_CAR_ORDER_OPTIONS = [black, regular, accessible, liftingSeat, large]

export const TRAVEL_CAR_COLOR_OPTIONS = [
  { value: 1, detailI18n: `${DETAIL}blue`, cn: '蓝的' },
  { value: 2, detailI18n: `${DETAIL}red`, cn: '红的' },
]

/** Colours of the rolling service notice: the bar, the scrolling text's ground, and its button. */
export const TIP_COLOR = [
  {
    value: 1,
    color: '#fff',
    bgc: 'rgba(0, 0, 0, 0.8)',
    noticeBarBgc: 'rgba(0, 0, 0, 0)',
    btnColor: '#1A1A1A',
    btnBgc: '#FFD102',
  },
  { value: 2, color: '#FF6A00', bgc: '#FFEADA', noticeBarBgc: '#FFEADA', btnColor: '#fff', btnBgc: '#FF6A00' },
  { value: 3, color: '#4D480F', bgc: '#FAFAC8', noticeBarBgc: '#FAFAC8', btnColor: '#1A1A1A', btnBgc: '#FFD102' },
]
