/*
 * Lets the sandbox announce that coaches stop tomorrow, in several forms of notice. The chosen
 * form goes into the news, where booking reads the same record to refuse orders for that day.
 */
import type { PlatformWithdrawal } from '../../src/common/api/notice'
import { defineSwitch } from '../business'
import { DAY, now, timeText } from '../clock'
import { setNews } from '../home/news'

/**
 * The brackets make dayjs take the time as plain text, so only the date comes from the clock.
 */
const day = (ahead: number, time: string) => timeText(now() + ahead * DAY, `YYYY-MM-DD [${time}]`)

/** It is told from today on, and blocks tomorrow. */
const stop = (promptType: string, rollPromptPosition = '', rollPromptColor = ''): PlatformWithdrawal => ({
  businessType: 'EXPRESS',
  withdrawalBeginTime: day(0, '00:00:00'),
  withdrawalEndTime: day(1, '23:59:59'),
  promptType,
  promptContent: '<p>受颱風影響，港珠澳大橋將會封閉，<b>明天全日</b>班次暫停；已購車票會全額退款。</p>',
  rollPromptPosition,
  rollPromptColor,
  rollPromptSpeed: 14,
  bizWithdrawalFlag: '1',
  bizWithdrawalBeginTime: day(1, '00:00:00'),
  bizWithdrawalEndTime: day(1, '23:59:59'),
})

export const stopSwitch = defineSwitch<() => PlatformWithdrawal | null>(
  'coach.stop',
  'No coaches tomorrow',
  {
    // Functions, so that the dates are worked out when a notice is made. With null, isStopped
    // finds no flag and lets orders pass.
    no: () => null,
    'told by a dialog': () => stop('1'),
    'told by a bar on top': () => stop('2', '1'),
    'told by a dialog and a bar in the middle': () => stop('1,2', '2', '2'),
  },
  (make) => setNews({ coaches: make() }),
)
