import { defineStore } from 'pinia'
import { type ShallowRef, computed, shallowRef } from 'vue'
import { type AppConfig, getConfig as fetchConfig, holidayList } from '@/common/api/config'
import { type UserInfo, getInfo } from '@/common/api/customer'
import { env } from '@/common/env'
import { storedToken } from '@/common/token'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { actionSheet } from '@/shell/actionSheet'
import { redDots } from '@/shell/bars'
import { withdrawDialogs } from '@/shell/dialog'
import type { PopupHandle } from '@/shell/windows'
import { isFromDriverApp } from './channels'
import { useHistories } from './histories'
import { useMapKeys } from './mapKeys'
import { useNotices } from './notices'

export type { AppConfig, UserInfo }
export type { HistoryChange, HistoryName } from './histories'
export type { NotificationConfig, NotificationStatus } from './notices'
export type Query = Record<string, string>
/** For whom a taxi is called, when it isn't the caller. */
export type VicariousPassenger = { passengerAreaCode: string; passengerPhone: string; passengerName: string }
export type Scene = { value: number | string; i18n: string; businessCode: string; icon: string; cn?: string }
/** `holidayDate` is "YYYY-MM-DD". */
export type Holiday = { holidayDate: string }

const CONFIG_KEY = 'quvano_appConfig'
const FONT_KEY = 'quvs_font_scale'

const hasFields = (record: object | null | undefined): boolean => !!record && Object.keys(record).length > 0

/** A mutation that only keeps its payload. */
const keep =
  <Value>(field: ShallowRef<Value>) =>
  (value: Value) =>
    void (field.value = value)

/** What more than one page needs. Pages read it directly and change it through its functions only. */
export const useStore = defineStore('app', () => {
  const histories = useHistories()
  const notices = useNotices()
  const mapKeys = useMapKeys()

  const user = shallowRef<UserInfo | null>(null)
  const isLogin = shallowRef(storedToken() !== '')
  const config = shallowRef<AppConfig | null>(null)
  const holiday = shallowRef<Holiday[]>([])
  const fontScale = shallowRef(false)
  /** Large letters as chosen before the restart. */
  const storedFontScale = shallowRef(getStorage<{ care?: boolean }>(FONT_KEY)?.care === true)
  const showAdvertFloat = shallowRef(true)
  const isPush = shallowRef(false)

  const isKestoTaxi = shallowRef(false)
  const kestoTaxiUrl = shallowRef('')
  const kestoDetailUrl = shallowRef('')
  const hasBlueTaxi = shallowRef(true)
  const isTravelLife = shallowRef(env.isTravelLife)
  const carIcon = shallowRef({ blueIcon: '', redIcon: '' })
  const sceneList = shallowRef<Scene[]>([])
  const thirdAppPath = shallowRef<{ travelIndex?: string; kesteIndex?: string }>({})

  const webviewData = shallowRef<unknown>(null)
  const thirdAction = shallowRef<{ isChange: boolean; data: unknown }>({ isChange: false, data: null })
  const vicariouCall = shallowRef<VicariousPassenger | null>(null)
  const couponDetail = shallowRef<object>({})
  const invitationInfo = shallowRef<{ invitationUserId?: string; invitationTime: string } | null>(null)
  const isShowCouponModel = shallowRef(false)
  const orderOpenListType = shallowRef<Query | null>(null)
  const shareDistributorId = shallowRef<string | undefined>('')
  const indexBannerSubWindow = shallowRef<PopupHandle | null>(null)
  const indexUpdateSubWindow = shallowRef<PopupHandle | null>(null)

  const isDriverApp = shallowRef(false)
  const driverAppData = shallowRef<Query | null>(null)

  const updateUser = keep(user)
  const updateLogin = keep(isLogin)
  const updateConfig = keep(config)
  const updateHoliday = keep(holiday)

  async function freshConfig(): Promise<AppConfig> {
    const { data } = await fetchConfig()
    setStorage(CONFIG_KEY, data)
    updateConfig(data)
    return data
  }

  /** The configuration stored last time is served at once, while the fresh one is on its way. */
  async function getConfig(force = false): Promise<AppConfig> {
    if (config.value && !force) return config.value
    const stored = force ? null : getStorage<AppConfig>(CONFIG_KEY)
    const fresh = freshConfig()
    if (!stored || !hasFields(stored)) return fresh
    fresh.catch(() => {})
    updateConfig(stored)
    return stored
  }

  async function getHoliday(): Promise<Holiday[]> {
    if (holiday.value.length > 0) return holiday.value
    const { data } = await holidayList()
    updateHoliday(data ?? [])
    return holiday.value
  }

  async function getUser(force = false): Promise<Partial<UserInfo>> {
    if (user.value && !force) return user.value
    if (!isLogin.value) return {}
    const token = storedToken()
    const { data } = await getInfo()
    // An answer that comes after a change of the account belongs to nobody here.
    if (storedToken() !== token) return user.value ?? {}
    updateUser(data)
    return data
  }

  function dropBelongings() {
    removeStorage('launchedPayments')
    vicariouCall.value = null
    invitationInfo.value = null
    thirdAction.value = { isChange: false, data: null }
    redDots.clear()
    withdrawDialogs()
    actionSheet.value?.answer(-1)
  }

  /** Forgets the passenger. What a guest has entered stays for the sign-in. */
  function signOut() {
    if (isLogin.value) dropBelongings()
    removeStorage('token')
    removeStorage('userInfo')
    updateLogin(false)
    updateUser(null)
  }

  /** Signs in with a token that another of the operator's apps passed on. Who is signed in already keeps what is theirs. */
  async function signIn(token: string, isSamePassenger = token === storedToken()) {
    if (!isSamePassenger) signOut()
    setStorage('token', token)
    updateLogin(true)
    const customer = await getUser(true).catch(() => null)
    if (customer && storedToken() === token) setStorage('userInfo', customer)
  }

  return {
    user,
    isLogin,
    config,
    holiday,
    fontScale,
    showAdvertFloat,
    isPush,
    isKestoTaxi,
    kestoTaxiUrl,
    kestoDetailUrl,
    hasBlueTaxi,
    isTravelLife,
    carIcon,
    sceneList,
    thirdAppPath,
    webviewData,
    thirdAction,
    vicariouCall,
    couponDetail,
    invitationInfo,
    isShowCouponModel,
    orderOpenListType,
    shareDistributorId,
    indexBannerSubWindow,
    indexUpdateSubWindow,
    isDriverApp,
    driverAppData,
    ...histories,
    ...notices,
    ...mapKeys,

    getFontScale: computed(() => fontScale.value || storedFontScale.value),

    updateUser,
    updateLogin,
    updateConfig,
    updateHoliday,
    updateVicariouCall: keep(vicariouCall),
    updateAdvertFloat: keep(showAdvertFloat),
    updatePush: keep(isPush),
    updateThirdAction: keep(thirdAction),
    updateBlueTaxi: keep(hasBlueTaxi),
    updateCarIcon: keep(carIcon),
    updataSceneList: keep(sceneList),
    updataCouponDetail: keep(couponDetail),
    updateInvitationInfo: keep(invitationInfo),
    updateCouponModel: keep(isShowCouponModel),
    updateOrderOpenListType: keep(orderOpenListType),
    updateShareDistributorId: keep(shareDistributorId),
    updateIndexBannerSubWindow: keep(indexBannerSubWindow),
    updateIndexUpdateSubWindow: keep(indexUpdateSubWindow),
    updateThirdAppPath: keep(thirdAppPath),
    updateWebviewAction: ({ data }: { action: string; data: unknown }) => void (webviewData.value = data),
    updateFontScale(isLarge: boolean) {
      setStorage(FONT_KEY, { care: isLarge })
      fontScale.value = isLarge
      storedFontScale.value = isLarge
    },
    updateKestoTaxi({ isOpen, url, detailUrl }: { isOpen: boolean; url: string; detailUrl: string }) {
      isKestoTaxi.value = isOpen
      kestoTaxiUrl.value = url
      kestoDetailUrl.value = detailUrl
    },
    /** A page that one of the driver apps opened switches driver-app mode on, for good. */
    updateDriverApp(query: Query) {
      if (!isFromDriverApp(query)) return
      isDriverApp.value = true
      driverAppData.value = query
    },

    getConfig,
    getHoliday,
    getUser,
    setLogin: async (isSignedIn: boolean) => updateLogin(isSignedIn),
    signIn,
    signOut,
    async getSourceAppToken(params?: unknown) {
      const { askHostApp } = await import('./hostApp')
      return askHostApp(params)
    },
    async getThirdCodeToToken(query: Query) {
      if (!isFromDriverApp(query) || !query.tCode) return
      const { signInByCode } = await import('./driverSignIn')
      await signInByCode(query.tCode, { isLogin: isLogin.value, signIn })
    },
  }
})
