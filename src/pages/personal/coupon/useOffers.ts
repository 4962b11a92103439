import { watch } from 'vue'
import type { Id, Value } from '@/common/api/call'
import { couponPageForReceive } from '@/common/api/coupon'
import { inTime } from '@/common/loading/inTime'
import { usePagedList } from '@/common/loading/usePagedList'
import { rethrowBug } from '@/common/rethrowBug'
import { useStore } from '@/store'

const PAGE_SIZE = 10
const CLAIMED = 2

/** The offers of the coupon centre. A claim changes only the state of its own row. */
export function useOffers() {
  const store = useStore()
  const pages = usePagedList(couponPageForReceive, { pageSize: PAGE_SIZE })

  /**
   * The present state of an offer. The back end may have sorted its list anew, so this loads first the page on which
   * the offer was, then the others in sight.
   */
  async function stateOf(id: Id): Promise<Value | undefined> {
    const shown = pages.rows.value
    const own = Math.floor(shown.findIndex((offer) => offer.id === id) / PAGE_SIZE) + 1
    const all = Array.from({ length: Math.ceil(shown.length / PAGE_SIZE) }, (_, index) => index + 1)
    for (const pageNum of new Set([own, ...all])) {
      const { rows } = await inTime(() => couponPageForReceive({ pageNum, pageSize: PAGE_SIZE }), { isQuiet: true })
      const offer = rows?.find((row) => row.id === id)
      if (offer) return offer.receiveStatus
    }
  }

  function setState(id: Id, receiveStatus: Value) {
    pages.rows.value = pages.rows.value.map((offer) => (offer.id === id ? { ...offer, receiveStatus } : offer))
  }

  /** Updates an offer's state. Without an answer it stays as it is. */
  async function check(id: Id) {
    const receiveStatus = await stateOf(id).catch(rethrowBug)
    if (receiveStatus) setState(id, receiveStatus)
  }

  /**
   * Removes the button at once, so that a further tap claims nothing. It comes back if the back end offers the coupon
   * again.
   */
  function claimed(id: Id) {
    setState(id, CLAIMED)
    void check(id)
  }

  // The states that a guest has seen don't hold for the passenger who has signed in.
  watch(
    () => store.isLogin,
    () => void pages.reload(),
  )

  return { pages, claimed, check }
}
