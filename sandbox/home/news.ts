/*
 * Holds the announcements in a slice of the world and turns their times from one form into the
 * other. In `kept` they are moments of the world's clock, outside they are texts. `setNews`
 * converts on the way in and `news` on the way out, so nothing should touch `kept` without them.
 * The switches at the end make sample records and pass them through `setNews` too.
 */
import type { AppNotice, AppVersionUpdate, PlatformWithdrawal } from '../../src/common/api/notice'
import { defineSwitch } from '../business'
import { MINUTE, momentOf, now, timeText } from '../clock'
import { slice } from '../world'

/** The announcements that the home tab shows at the start. */
export type HomeNews = {
  update: AppVersionUpdate | null
  /** The stop of the whole platform, of its immediate calls and of its booked rides. */
  platform: PlatformWithdrawal | null
  calls: PlatformWithdrawal | null
  bookings: PlatformWithdrawal | null
  /** The stop of all taxi calls, on the taxi page. */
  taxis: PlatformWithdrawal | null
  /** The stop of the coaches, on their home page. */
  coaches: PlatformWithdrawal | null
  notices: AppNotice[]
}

/**
 * Counts from the present, so `time(-60)` is an hour ago. It gives text, because `setNews` expects
 * to turn text into moments.
 */
const time = (minutes: number) => timeText(now() + minutes * MINUTE)

const release = (isMustUpdate: 0 | 1): AppVersionUpdate => ({
  appUrl: 'http://operator.localhost/app/quvano.apk',
  isMustUpdate,
  version: '5.2.0',
  content: '1. 叫車更快，地圖更清楚\n2. 港澳快線可以改期\n3. 修正了一些小問題',
})

const TYPHOON = '<p>八號風球懸掛期間，<b>電召服務會暫停</b>；除下後一小時內恢復。</p>'
/**
 * A stop already in force, from an hour ago until a day from now. It is a function so that these
 * times count from when the option is chosen, not from when the module loads.
 */
const stop = (promptType: string, rollPromptPosition = '', rollPromptColor = ''): PlatformWithdrawal => ({
  withdrawalBeginTime: time(-60),
  withdrawalEndTime: time(24 * 60),
  promptType,
  promptContent: TYPHOON,
  rollPromptPosition,
  rollPromptColor,
  rollPromptSpeed: 12,
})

/**
 * Percent-encoded markup, whereas the first notice below is plain text, so the two samples try out
 * both forms.
 */
const rich = encodeURIComponent('<p>新口岸上車點已搬到<b>宋玉生廣場</b>。</p><p>圖文指引見地圖上的綠點。</p>')
const notices: AppNotice[] = [
  {
    id: 1,
    openInterval: 1440,
    contentZhHant: '雨天叫車需求較高，請預留時間。雨天出行券已放進「我的優惠券」。',
    contentZhHans: '雨天叫车需求较高，请预留时间。雨天出行券已放进“我的优惠券”。',
    contentEn:
      'Taxis are in demand on rainy days, so please allow some time. A rainy day coupon waits among your coupons.',
  },
  {
    id: 2,
    openInterval: 60,
    contentZhHant: rich,
    contentZhHans: rich,
    contentEn: encodeURIComponent(
      '<p>The pick-up point at NAPE has moved to <b>Alameda Dr. Carlos d’Assumpção</b>.</p>',
    ),
  },
]

/** The announcements. Their times are moments of the world, so that a stop begins and ends by the world's clock. */
const kept = slice<Record<keyof HomeNews, unknown>>('news', () => ({
  update: null,
  platform: null,
  calls: null,
  bookings: null,
  taxis: null,
  coaches: null,
  notices: [],
}))

/**
 * Copies the records by way of JSON and passes the value of a key that ends in `Time` through
 * `change`. Empty and null times stay as they are, so a stop without an end keeps its ''. Because
 * the result is a copy, a caller can't alter the kept records through it. New time fields must
 * keep this ending, or they won't be converted.
 */
const withTimes = <Result>(records: object, change: (time: never) => unknown): Result =>
  JSON.parse(JSON.stringify(records), (key, value) => (key.endsWith('Time') && value ? change(value as never) : value))

export const news = () => withTimes<HomeNews>(kept(), timeText)
/**
 * Replaces only the announcements named in `changes`, each as a whole: `{ platform: null }` ends
 * that stop and leaves the notices alone.
 */
export const setNews = (changes: Partial<HomeNews>) => void Object.assign(kept(), withTimes(changes, momentOf))

const choice = <Name extends keyof HomeNews>(
  name: Name,
  title: string,
  options: Record<string, () => HomeNews[Name]>,
) => defineSwitch(`home.${name}`, title, options, (make) => setNews({ [name]: make() }))

export const switches = [
  choice('update', 'New version', { none: () => null, optional: () => release(0), mandatory: () => release(1) }),
  choice('platform', 'Platform stop', {
    // As the titles tell, prompt type 1 is the dialog, 2 the bar, and '1,2' both. The second
    // argument places the bar: 1 on top, 2 in the middle, 3 at the foot.
    no: () => null,
    'told by a dialog': () => stop('1'),
    'by a bar on top': () => stop('2', '1'),
    'by a bar in the middle': () => stop('2', '2', '2'),
    'by a bar at the foot': () => stop('2', '3', '3'),
    'by a dialog and a bar': () => stop('1,2', '3'),
  }),
  choice('taxis', 'Stop on the taxi page', {
    no: () => null,
    'by a dialog': () => stop('1'),
    'by a bar on top': () => stop('2', '1'),
    'by a dialog and a bar in the panel': () => stop('1,2', '2', '2'),
  }),
  choice('notices', 'Notices', { none: () => [], two: () => notices }),
]
