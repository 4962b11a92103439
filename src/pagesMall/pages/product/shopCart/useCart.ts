import { until, useTimeoutFn } from '@vueuse/core'
import { computed, ref, shallowRef, watch } from 'vue'
import {
  lifeShoppingCartGoodsBatchRemove,
  lifeShoppingCartGoodsEdit,
  lifeShoppingCartGoodsList,
} from '@/common/api/mall'
import { type Load, useLoadState } from '@/common/loading/loadState'
import { onLateChange } from '@/common/loading/onShowOrChange'
import { useNewest } from '@/common/loading/useNewest'
import { useSecondTry } from '@/common/loading/useSecondTry'
import { reloadQuietly } from '@/common/reloadQuietly'
import { asFromHere } from '@/common/request'
import { rethrowBug } from '@/common/rethrowBug'
import { orReload } from '@/common/sending/reload'
import { useIndicator } from '@/common/sending/useIndicator'
import { whenCartIsWritten, writeInTurn } from '@/features/mall/cartWrites'
import { onHide, onPullDownRefresh, onShow, onUnload, usePage } from '@/shell/lifecycle'
import { useStore } from '@/store'
import {
  type Change,
  type Changes,
  type Group,
  type Line,
  areAllTicked,
  groupsOf,
  isSelectable,
  keyOf,
  linesOf,
  repriced,
  withChanges,
  withLine,
  without,
} from './lines'

/** Milliseconds of rest after which the passenger's changes are written together. */
const QUIET = 500

/** Milliseconds that the passenger waits for new prices. After that the known ones count until the new ones come. */
const PATIENCE = 10_000

/** Tells whether the write was taken. */
const inTurn = (write: () => Promise<unknown>): Promise<boolean> =>
  writeInTurn(write)
    .then(() => true, rethrowBug)
    .then(Boolean)

/**
 * The passenger's cart: the back end's last answer, and over it the changes that the back end hasn't confirmed yet. So
 * no answer can undo a change, and a refused change leaves nothing behind.
 */
export function useCart() {
  const page = usePage()
  const store = useStore()
  const newest = useNewest()
  const withIndicator = useIndicator()
  /** Changes made by other pages, and by this page before it was covered. */
  let earlierWrites = whenCartIsWritten()

  const loaded = shallowRef<Group[]>()
  const changes = shallowRef<Changes>(new Map())
  const isLoading = ref(false)
  const isReplacing = ref(false)
  /** The load that is under way takes the back end's ticks. */
  let takesTicks = false
  let timer: ReturnType<typeof setTimeout> | undefined

  const cartList = computed(() => withChanges(loaded.value ?? [], changes.value))
  const lines = computed(() => linesOf(cartList.value))
  const { state, refusal, hasFailed, begin, end, endFailed } = useLoadState(() => cartList.value.length > 0)

  async function fetchRows() {
    const ask = asFromHere(lifeShoppingCartGoodsList)
    await earlierWrites
    return (await ask()).rows
  }

  function takeKnownPrices() {
    loaded.value &&= repriced(loaded.value)
    isLoading.value = false
  }
  const limit = useTimeoutFn(takeKnownPrices, PATIENCE, { immediate: false })

  /**
   * Loads the cart. A `full` load shows the indicator over the rows, and takes the back end's ticks. Unless it `isAwaited`,
   * the known prices count meanwhile.
   */
  async function getCartProductList(full: boolean, isAwaited = true) {
    if (!store.isLogin || page.isClosed) return void (page.isRefreshing.value = false)
    isLoading.value = isAwaited
    takesTicks = full
    if (isAwaited) limit.start()
    if (state.value !== 'empty') begin()
    if (full && cartList.value.length > 0 && page.visible.value) void withIndicator(() => until(isLoading).toBe(false))
    try {
      const rows = await newest(fetchRows())
      loaded.value = groupsOf(rows, full ? [] : linesOf(loaded.value ?? []))
      end()
    } catch (failure) {
      endFailed(failure)
      takeKnownPrices()
      rethrowBug(failure)
    } finally {
      limit.stop()
      isLoading.value = false
      takesTicks = false
      page.isRefreshing.value = false
    }
  }

  /** Loads the cart after a write or at a return. A failure isn't shown, since nobody has tapped for the load. */
  const renew = (full: boolean) => reloadQuietly(() => getCartProductList(full))

  const tryAgain = useSecondTry(hasFailed, () => getCartProductList(false, false))

  /** Sends all changes that were made until this write's turn has come. */
  async function writeChanges() {
    const sent = changes.value
    if (!sent.size) return
    const changed = lines.value.filter((line) => sent.has(keyOf(line)) && isSelectable(line))
    const isWritten = !changed.length || (await lifeShoppingCartGoodsEdit(changed).catch(rethrowBug))
    if (isWritten) loaded.value &&= withChanges(loaded.value, sent)
    changes.value = new Map([...changes.value].filter(([key, change]) => sent.get(key) !== change))
    void renew(!isWritten)
  }

  function flush() {
    clearTimeout(timer)
    if (changes.value.size) void inTurn(writeChanges)
  }

  function change(concerned: Line[], what: Change) {
    const keys = concerned.filter(isSelectable).map(keyOf)
    if (!keys.length) return
    const before = changes.value
    changes.value = new Map([...before, ...keys.map((key) => [key, { ...before.get(key), ...what }] as const)])
    clearTimeout(timer)
    timer = setTimeout(flush, QUIET)
  }

  /** Ticks a line, a merchant's lines or all of them. If all of them are ticked already, it unticks them. */
  const toggle = (concerned: Line[]) => change(concerned, { checkedStatus: areAllTicked(concerned) ? 0 : 1 })

  /**
   * Loads the cart after a write that has failed: it may have been carried out, or the line was removed on another
   * phone.
   */
  const orRenew = (write: Promise<unknown>) => orReload(write, () => getCartProductList(false))

  /** Writes a line with another variant at once, and tells whether that was accepted. */
  function replace(line: Line): Promise<boolean> {
    flush()
    isReplacing.value = true
    return inTurn(async () => {
      await orRenew(lifeShoppingCartGoodsEdit([line]))
      // A write that waits behind this one must not bring the old variant back.
      loaded.value &&= withLine(loaded.value, line)
      void renew(false)
    }).finally(() => (isReplacing.value = false))
  }

  async function removeNow(line: Line) {
    await orRenew(lifeShoppingCartGoodsBatchRemove(line.id))
    loaded.value &&= without(loaded.value, line)
    void renew(true)
  }

  function remove(line: Line) {
    flush()
    return withIndicator(() => inTurn(() => removeNow(line)))
  }

  // Drops the cart of the last passenger.
  watch(
    () => store.isLogin,
    () => {
      newest.drop()
      isLoading.value = false
      loaded.value = undefined
      changes.value = new Map()
      begin()
    },
    { flush: 'sync' },
  )

  onShow(() => {
    earlierWrites = whenCartIsWritten()
    // Another page may just have added goods.
    if (loaded.value) void renew(true).then(tryAgain)
    else void getCartProductList(true)
  })
  // An order may end only after the passenger has come back to the cart. Its goods then leave the cart, or they could be
  // ordered a second time.
  onLateChange(() => getCartProductList(takesTicks))
  onPullDownRefresh(() => void getCartProductList(true))
  onHide(flush)
  onUnload(flush)

  const loading: Load = { state, refusal, retry: () => getCartProductList(true) }
  return {
    loading,
    cartList,
    lines,
    isCalculating: computed(() => isLoading.value || isReplacing.value || changes.value.size > 0),
    getCartProductList,
    change,
    toggle,
    replace,
    remove,
  }
}
