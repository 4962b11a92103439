import { dateFormat, nowBy } from '@/common/time/date'

export type PeriodKey = 'nationalDay' | 'macauReturn' | 'normal' | 'none'

/** The seasons, which are the same in every year. Both days are included. */
const WINDOWS: [PeriodKey, string, string][] = [
  ['nationalDay', '10-01', '10-07'],
  ['macauReturn', '12-21', '12-27'],
  ['normal', '10-12', '10-30'],
  ['normal', '12-01', '12-17'],
  ['normal', '12-28', '12-31'],
]

export function getPeriodKey(serverTime: number, phoneTime?: number): PeriodKey {
  const day = dateFormat(nowBy(serverTime, phoneTime), 'MM-DD')
  return WINDOWS.find(([, first, last]) => first <= day && day <= last)?.[0] ?? 'none'
}

const COMMON_RULES = [
  '每位用戶7天內限領一次。',
  '優惠券自領取起30天內有效，逾期未用即失效，不補發、不延期。',
  '僅適用於在App內支付的電召的士及普通的士訂單。',
  '乘車時請告知司機選擇App支付，再於App內完成付款；無感支付不能使用本券。',
  '單筆訂單金額須滿MOP 50。',
  '每筆訂單限用一張，不可與其他優惠券同時使用。',
  '優惠券僅限領取者本人的賬戶使用，不可轉讓。',
  '如因系統故障未能使用，請向客服提供賬戶及訂單截圖，核實後補發同等面額的優惠券。',
  '平台對所有條款保留最終決定權，並可更改、暫停或取消本優惠，恕不另行通知。',
]

const numbered = (rules: string[], first: number) => rules.map((rule, index) => `${first + index}. ${rule}`)
const weekRules = (days: string) => numbered([`活動時間：${days}。`, ...COMMON_RULES], 1)

const ORDINARY_RULES = [
  '1. 活動時間：',
  '2026年10月12日至10月30日',
  '2026年12月1日至12月17日',
  '2026年12月28日至12月31日',
  ...numbered(
    ['活動期間，逢星期一至星期四可領取優惠券。', '優惠券限活動期間的星期一至星期四使用。', ...COMMON_RULES],
    2,
  ),
]

const SLOGAN = '跨境出行，路路亨通'

type Period = { title: string; picture: string; headline: string; line: string; rules: string[] }

export const PERIODS: Record<PeriodKey, Period> = {
  nationalDay: {
    title: SLOGAN,
    picture: '/static/activity/nationalDay.png',
    headline: '國慶出行有禮',
    line: '10月1日至10月7日',
    rules: weekRules('2026年10月1日至10月7日'),
  },
  macauReturn: {
    title: SLOGAN,
    picture: '/static/activity/macauReturn.png',
    headline: '回歸週出行有禮',
    line: '12月21日至12月27日',
    rules: weekRules('2026年12月21日至12月27日'),
  },
  normal: {
    title: SLOGAN,
    picture: '/static/activity/normal.png',
    headline: '平日出行有禮',
    line: '逢星期一至星期四',
    rules: ORDINARY_RULES,
  },
  none: {
    title: 'Quvano',
    picture: '/static/activity/none.png',
    headline: '下一輪優惠，敬請期待',
    line: '的士照常為您服務',
    rules: [],
  },
}
