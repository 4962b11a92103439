import { computed, ref, shallowRef } from 'vue'
import { answerOf } from '@/common/answerOf'
import { activityCouponStatus, couponReceiveCoupon } from '@/common/api/coupon'
import { addCustomerLog } from '@/common/api/log'
import { LOG_OPERATOR, LOG_PAGE } from '@/common/const/log'
import { inTime } from '@/common/loading/inTime'
import { useNewest } from '@/common/loading/useNewest'
import { isInBackground, isUnanswered } from '@/common/request'
import { rethrowBug } from '@/common/rethrowBug'
import { orDone } from '@/common/sending/orDone'
import { useSending } from '@/common/sending/useSending'
import { alert } from '@/common/showing/toast'
import { strToDate } from '@/common/time/date'
import { useCampaign } from '@/features/campaigns/useCampaign'
import { onShow, usePage } from '@/shell/lifecycle'
import { showToast } from '@/shell/toast'
import { useStore } from '@/store'
import { PERIODS, type PeriodKey, getPeriodKey } from './periods'

type Status = Awaited<ReturnType<typeof activityCouponStatus>>['data']

const UNKNOWN = '服務器出現未知異常'
const SOLD_OUT = 3
const BUTTON_TEXTS: Record<number, string> = { 1: '立即領取', 2: '立即領取', [SOLD_OUT]: '已搶完' }

const tell = (title: string) => showToast({ title, duration: 3000 })

function tellFailure(failure: unknown) {
  rethrowBug(failure)
  tell((typeof failure === 'string' ? failure : (failure as { msg?: string } | null)?.msg) || UNKNOWN)
}

/** The season by the server's clock, and its coupon. */
export function useSeason() {
  const page = usePage()
  const store = useStore()
  const newest = useNewest()
  /** Undefined until the first answer. */
  const periodKey = ref<PeriodKey>()
  const couponInfo = shallowRef<Status>()
  const receiveStatus = computed(() => Number(couponInfo.value?.receiveStatus))
  const isClaimable = computed(() => [1, 2].includes(receiveStatus.value))

  function show(status?: Status) {
    const serverTime = status?.nowDate ? strToDate(status.nowDate).getTime() : NaN
    periodKey.value = getPeriodKey(serverTime)
    if (Number.isNaN(serverTime)) return tell(UNKNOWN)
    couponInfo.value = status
    page.title.value = PERIODS[periodKey.value].title
    if (periodKey.value === 'none') tell('當前時段暫無優惠券可領取')
  }

  async function initPage() {
    const isQuiet = isInBackground()
    const asking = newest(activityCouponStatus())
    addCustomerLog(LOG_PAGE.WECHAT_ACTIVITY, LOG_OPERATOR.VIEW)
    try {
      const { code, data } = await asking
      show(Number(code) === 200 ? data : undefined)
    } catch (failure) {
      if (!isQuiet) tellFailure(failure)
      throw failure
    }
  }

  /** Loads the coupon's state after a claim. Without a good answer the page stays as it is. */
  async function checkCoupon() {
    const { data } = await newest(answerOf(activityCouponStatus()))
    if (data?.nowDate) show(data)
  }

  async function isClaimed(failure: unknown) {
    await checkCoupon()
    return isUnanswered(failure) && !isClaimable.value && receiveStatus.value !== SOLD_OUT
  }

  const { send } = useSending(async () => {
    if (!isClaimable.value) return
    addCustomerLog(LOG_PAGE.WECHAT_ACTIVITY, LOG_OPERATOR.CLICK)
    const claim = () => answerOf(couponReceiveCoupon({ couponId: couponInfo.value!.id, receiveType: 2 }))
    try {
      await orDone(claim, isClaimed)
    } catch (failure) {
      // If there was no answer, the passenger has been told already.
      if (!isUnanswered(failure)) tellFailure(failure)
      return
    }
    alert('領取成功')
    await inTime(checkCoupon, { isQuiet: true }).catch(rethrowBug)
  })

  onShow(() => {
    if (!store.isLogin) periodKey.value = getPeriodKey(Date.now())
  })
  const { obstacle, tryAgain, signedIn } = useCampaign(initPage)
  const hasFailed = computed(() => obstacle.value === 'failed' && !couponInfo.value)

  const btnText = computed(() => BUTTON_TEXTS[receiveStatus.value] ?? '當前不可領取')
  return { periodKey, hasFailed, tryAgain, isClaimable, btnText, claimCoupon: signedIn(send) }
}
