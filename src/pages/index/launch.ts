import type { AdvertRecord } from '@/common/api/advert'

/** The content of the launch screen. */
export type Launch = {
  /** The seconds on the skip button. */
  second: number
  slide: AdvertRecord | null
  popup: { agreement: boolean; network: boolean }
}

export type LaunchNeeds = {
  hasConsent: boolean
  /** True on iOS, which asks for each app whether it may use the network. Without a network the app shows a guide. */
  guidesToNetwork: boolean
  isOffline: () => Promise<boolean>
  onConnected: (listener: () => void) => () => void
  adverts: () => Promise<AdvertRecord[]>
  goHome: () => void
}

/** The storage key of the consent: "true" once the person has agreed. Clearing the cache leaves it. */
export const AGREEMENT_KEY = 'new_quva_agreement'

const SECOND = 1000

export const newLaunch = (): Launch => ({ second: 5, slide: null, popup: { agreement: false, network: false } })

/** The steps from the start to the home tab: consent, network guide, advert with countdown. */
export function launchFlow(launch: Launch, needs: LaunchNeeds) {
  let isSeen = false
  let isOver = false
  let isFirstShow = true
  let newestRequest = 0
  let step: ReturnType<typeof setTimeout> | undefined
  /** Steps that became due while the screen was covered. They run at its next show. */
  const late: (() => void)[] = []
  const ends: (() => void)[] = []

  function whenSeen(act: () => void) {
    if (isSeen && !isOver) act()
    else late.push(act)
  }

  function countDown() {
    clearTimeout(step)
    if (isOver) return
    step = setTimeout(() => {
      if (launch.second <= 1) return leave()
      launch.second--
      countDown()
    }, SECOND)
  }

  function end() {
    isOver = true
    clearTimeout(step)
    ends.forEach((off) => off())
  }

  function leave() {
    if (isOver || launch.popup.agreement) return
    end()
    needs.goHome()
  }

  function decide([first]: AdvertRecord[]) {
    if (first) launch.slide = first
    if (launch.popup.agreement) return
    if (first) countDown()
    else leave()
  }

  async function getAdvertList() {
    const request = ++newestRequest
    const list = (await needs.adverts().catch(() => null)) ?? []
    whenSeen(() => void (request === newestRequest && decide(list)))
  }

  function guideToNetwork() {
    launch.popup.network = true
    const off = needs.onConnected(() => {
      off()
      whenSeen(() => {
        launch.popup.network = false
        void getAdvertList()
      })
    })
    ends.push(off)
  }

  async function goUse() {
    // A phone that can't tell counts as connected. If it isn't, the advert fails and the home tab opens.
    const isOffline = needs.guidesToNetwork && (await needs.isOffline().catch(() => false))
    if (isOver) return
    if (isOffline) guideToNetwork()
    else void getAdvertList()
  }

  return {
    start(isPushed: boolean) {
      if (isPushed) return leave()
      launch.popup.agreement = !needs.hasConsent
      void goUse()
    },
    show() {
      isSeen = true
      for (const act of late.splice(0)) whenSeen(act)
      if (!isFirstShow && !launch.popup.agreement) countDown()
      isFirstShow = false
    },
    hide() {
      isSeen = false
      clearTimeout(step)
    },
    agree() {
      launch.popup.agreement = false
      void goUse()
    },
    leave,
    end,
  }
}
