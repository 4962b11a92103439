import type { Plan } from './plan'
import { type Control, PAGES, type Sight, legOf, routeOf } from './sight'

/** What a tap is meant to bring about, where that costs money. */
export type Deed = 'order' | 'payment'

export type Move =
  | { tap: Control; means?: Deed }
  | { type: string }
  | { key: 'back' }
  /** The app has ended, and is started anew. */
  | { open: Control }
  /** Nothing to do but to watch. */
  | undefined

/** What a passenger answers a dialog with, in the order of liking; any other is left by the back key. */
const ANSWERS = [/^查看訂單/, /^去支付/, /^去看看/, /^繼續支付/, /^我已了解/, /^擴大/, /^匿名評價$/, /^關閉$/]

/** Looks after which somebody who gets no further tries another way. */
const PATIENCE = 3

/** Somebody who wants a taxi, pays and rates it, and knows nothing but what the screen shows and has shown. */
export function passengerOf(plan: Plan) {
  const goals = [...plan.goals]
  let hesitates = plan.hesitates
  let hasRide = false
  /** At the bank, as only the passenger knows for sure. */
  let hasPaid = false
  let idleLooks = 0
  let lastTap: string | undefined
  let sameTaps = 0

  function decide(sight: Sight): Move {
    function tap(name: RegExp | string, means?: Deed): Move {
      const control = sight.controls.find((one) => one.name.match(name))
      return control && { tap: control, means }
    }
    const atLast = (move: Move) => (idleLooks >= PATIENCE ? move : undefined)

    function inOtherApp(): Move {
      const open = sight.controls.find(({ name }) => name === 'open')
      if (open) return { open }
      const givesUp = hesitates && tap(/^cancel$/)
      if (givesUp) hesitates = false
      // Only a bank offers it.
      if (tap(/^done$/)) hasPaid = !givesUp
      return givesUp || tap(/^(done|allow|back)$/)
    }

    function inDialog(): Move {
      const answer = ANSWERS.map((name) => tap(name)).find(Boolean)
      const pays = hasPaid ? undefined : tap(/^還未付款/, 'payment')
      return tap(/^繼續等待/, 'order') ?? pays ?? tap(/^等待結果/) ?? answer ?? atLast({ key: 'back' })
    }

    function onMap(): Move {
      if (!hasRide && sight.text.includes('暫未獲取到位置')) return tap(/^去看看/) ?? tap(/^顯示我的位置/)
      if (hasRide) return tap(/^去看看/) ?? atLast(tap(/^訂單$/))
      return tap(/^去看看/) ?? tap(`^(輸入目的地|${plan.goals.join('|')})`)
    }

    function inSearch(): Move {
      const typing = { type: goals[0]! }
      return tap(`^${goals[0]}`) ?? (sight.typed === goals[0] ? atLast(typing) : typing)
    }

    function onPlan(): Move {
      const { from, to } = routeOf(sight)
      if (from && from === to) return { key: 'back' }
      if (to === goals[0] && goals.length > 1) goals.shift()
      return (to !== goals[0] && tap(/^更改目的地/)) || tap(/^確認呼叫/, 'order')
    }

    function onRide(): Move {
      hasRide = !sight.text.includes('已取消')
      return hasRide ? (tap(/^(立即|去|確認)?支付/) ?? tap(/^非常滿意/)) : { key: 'back' }
    }

    function atCashier(): Move {
      if (legOf(sight) === 'paid') return tap(/^返回/)
      const channel = sight.controls.find(({ name }) => name.startsWith(plan.channel))
      if (!channel) return
      return channel.isChosen ? tap(/^確認支付/, 'payment') : { tap: channel }
    }

    function inOrders(): Move {
      const [, newestCard] = sight.controls.filter(({ name }) => name === '電召的士')
      return newestCard ? { tap: newestCard } : atLast(tap(/^首頁/))
    }

    const onPage: Record<string, () => Move> = {
      [PAGES.map]: onMap,
      [PAGES.search]: inSearch,
      [PAGES.plan]: onPlan,
      [PAGES.ride]: onRide,
      [PAGES.cashier]: atCashier,
      [PAGES.orders]: inOrders,
    }

    if (sight.isAway) return inOtherApp()
    if (sight.isWaiting) return
    if (sight.dialog !== undefined) return inDialog()
    return tap(/^(重試|跳過)/) ?? (onPage[sight.path] ?? (() => atLast({ key: 'back' })))()
  }

  return {
    moveAt(sight: Sight): Move {
      const wanted = decide(sight)
      const name = wanted && 'tap' in wanted ? wanted.tap.name : undefined
      sameTaps = name && name === lastTap ? sameTaps + 1 : 0
      lastTap = name
      // A button that does nothing is tried again at once, and then now and then.
      const move = sameTaps < 2 || sameTaps % PATIENCE === 0 ? wanted : undefined
      idleLooks = move ? 0 : idleLooks + 1
      return move
    },
    /** Who has watched for a while looks less often. */
    isDozing: () => idleLooks > 2,
    isDone: (sight: Sight) => sight.path === PAGES.ride && sight.text.includes('查看評價'),
  }
}
