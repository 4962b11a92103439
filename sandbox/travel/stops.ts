/*
 * Builds the notices that announce or enforce a stop of immediate calls or of booked rides. Each
 * switch offers functions instead of finished records, so the times are counted from the moment
 * its callback runs. The result goes to `setNews` under the switch's own name, which keeps the two
 * stops apart.
 */
import type { PlatformWithdrawal } from '../../src/common/api/notice'
import { defineSwitch } from '../business'
import { DAY, MINUTE, now, timeText } from '../clock'
import { setNews } from '../home/news'

type Stop = Partial<PlatformWithdrawal>

const inMinutes = (minutes: number) => timeText(now() + minutes * MINUTE)
/**
 * The clock time is cut off after the shift: on 1 May at 15:00, `dayBegins(1)` is 2 May at 00:00.
 */
const dayBegins = (days: number) => timeText(now() + days * DAY, 'YYYY-MM-DD 00:00:00')

/** Nobody is told, and nothing is refused. */
const idle = (): PlatformWithdrawal => ({
  withdrawalBeginTime: dayBegins(-2),
  withdrawalEndTime: dayBegins(-1),
  promptType: '',
  promptContent: '',
  bizWithdrawalFlag: '0',
})

/** The window in which the passenger is told is open. */
const told = (promptType: string, rollPromptPosition = '', rollPromptColor = ''): Stop => ({
  withdrawalBeginTime: inMinutes(-60),
  withdrawalEndTime: inMinutes(24 * 60),
  promptType,
  rollPromptPosition,
  rollPromptColor,
  rollPromptSpeed: 12,
})

/** The window in which no ride may start. */
const refused = (begin: string, end: string): Stop => ({
  bizWithdrawalFlag: '1',
  bizWithdrawalBeginTime: begin,
  bizWithdrawalEndTime: end,
})

const TOLD = {
  'told by a dialog': () => told('1'),
  'told by a bar on top': () => told('2', '1'),
  'told by a dialog and a bar at the foot': () => told('1,2', '3', '2'),
}

function stopSwitch(name: 'calls' | 'bookings', title: string, record: Stop, options: Record<string, () => Stop>) {
  return defineSwitch<(() => Stop) | null>(`travel.${name}`, title, { no: null, ...TOLD, ...options }, (make) => {
    // Later spreads win. A choice that only refuses thus keeps the past telling window and empty
    // `promptType` of `idle`, while one that only tells keeps the refusal flag at '0'. For `no`,
    // `make` is null and so is the news.
    setNews({ [name]: make && { ...idle(), ...record, ...make() } })
  })
}

/**
 * `told` and `refused` set no field in common, so a choice can merge them in either order.
 */
export const stopSwitches = [
  stopSwitch(
    'calls',
    'Stop of immediate calls',
    { businessType: 'CALL_IMMEDIATELY', promptContent: '的士司機換更中，即時叫車稍後恢復；網上預約不受影響。' },
    {
      'refused now, for two minutes': () => refused(inMinutes(0), inMinutes(2)),
      'refused in a minute, for a minute': () => refused(inMinutes(1), inMinutes(2)),
    },
  ),
  stopSwitch(
    'bookings',
    'Stop of booked rides',
    { businessType: 'CALL_RESERVATION', promptContent: '<p>大賽車封路，<b>明天全日</b>暫停預約用車。</p>' },
    {
      'refused tomorrow': () => refused(dayBegins(1), dayBegins(2)),
      'refused tomorrow, and told by a bar': () => ({ ...told('2', '3', '3'), ...refused(dayBegins(1), dayBegins(2)) }),
    },
  ),
]
