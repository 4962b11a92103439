import { get, type Id, type Page, type PageQuery, post, type Value } from './call'

export type NoticeUnreadCount = {
  orderNum: number
  preferNum: number
  serviceNum: number
  platformNum: number
  totalNum: number
}

export type NoticeItem = {
  id: Id
  type: Value
  subType?: string
  title: string
  subhead?: string
  /** HTML, URI-encoded in the answer of a single notice. */
  content?: string
  pic?: string
  /** 1 read */
  status: 0 | 1
  createTime: string
  orderType?: number
  orderNo?: string
  orderId?: Id
  dataId?: Id
  bizId?: Id
}

export type AppVersionUpdate = {
  /** The package on Android, the App Store's page on iOS. */
  appUrl: string
  /** 1 can't be put off */
  isMustUpdate: number
  version?: string
  content?: string
}

export type AppNotice = {
  id: Id
  /** Plain text, or rich text that is URI-encoded. */
  contentZhHant: string
  contentZhHans: string
  contentEn: string
  /** minutes */
  openInterval: number
}

/** A time during which the whole platform or one business is closed. */
export type PlatformWithdrawal = {
  businessType?: string
  withdrawalBeginTime: string
  withdrawalEndTime: string
  /** Contains "1" for a dialog, "2" for a bar, or both. */
  promptType: string
  promptContent: string
  rollPromptPosition?: Value
  rollPromptColor?: Value
  rollPromptSpeed?: number
  /** 1: no orders are taken in the second period */
  bizWithdrawalFlag?: Value
  bizWithdrawalBeginTime?: string
  bizWithdrawalEndTime?: string
}

type StoppedBusiness = 'CALL' | 'CALL_IMMEDIATELY' | 'CALL_RESERVATION' | 'EXPRESS'

/** Texts are URI-encoded rich text. */
export type BarrierFreeCarConfig = {
  zhHantContent: string
  zhHansContent: string
  enContent: string
  remindFlag: Value
}

export const unreadCount = get<() => NoticeUnreadCount>('/app/notice/unread/count')
export const noticeOrderList =
  get<(query: Partial<PageQuery> & { status?: 0 }) => Page<NoticeItem>>('/app/notice/order/list')
/** `type`: 1 offers, 2 services, 4 the platform. */
export const noticeServiceList =
  get<(query: Partial<PageQuery> & { type: Value; status?: 0 }) => Page<NoticeItem>>('/app/notice/service/list')
export const serviceDetail = get<(notice: { id: Id }) => NoticeItem>('/app/notice/service/:id')
/**
 * Marks as read one notice, the list `customNote`, or everything. The pages that show this learn of it by themselves.
 */
export const setRead = post<(body?: { customNote?: Value; id?: Id }) => void>('/app/notice/setRead', { changes: false })

/** Gives nothing when the app is up to date. */
export const getAppVersionUpdate = get<(query: { version: string; appType: 1 | 2 }) => AppVersionUpdate | null>(
  '/app/sysAppVersion/getAppVersionUpdate',
)
export const getAppNotice = get<(query?: object) => Page<AppNotice>>('/app/sysAppNotice/list')
export const sysAppPlatformWithdrawal = get<
  (query: { type: 2 } | { type: 1; businessType: StoppedBusiness }) => PlatformWithdrawal | null
>('/app/sysAppPlatformWithdrawal/getActivityPlatformWithdrawal')
export const sysBarrierFreeCarConfig = get<() => BarrierFreeCarConfig | null>('/app/sysBarrierFreeCarConfig/getInfo')
