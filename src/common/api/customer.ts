/*
 * Reads the customer's membership and points, and manages saved addresses, feedback, share content
 * and linked sign-in accounts. Each call is a constant built from a typed signature and a path;
 * the values for a path's placeholders are passed as plain arguments, larger data as one object.
 * Several reads can answer null, which the caller must handle before it uses a field.
 */
import { get, type Id, post, put, type Value } from './call'

export type MemberConfig = { id: Id; membershipShowConfig: Value }
export type IntegralConfig = { id: Id; appShowConfig: Value }

export type IntegralAccount = {
  membershipLevel: Value
  /** The field without an ending is in simplified Chinese, the one with "Zh" in traditional Chinese. */
  membershipName: string
  membershipNameZh?: string
  membershipNameEn?: string
  profileMembershipLogUrl?: string[]
  profileMembershipIconUrl?: string[]
  upgradeGiftFlag?: boolean
  points: number
  growthValue: number
  nextGrowthValue: number
  diffGrowthValue?: number
  membershipBenefits: MembershipBenefit[]
}

export type MembershipBenefit = {
  id: Id
  benefitsName: string
  benefitsNameZh: string
  benefitsNameEn: string
  benefitsFileIdUrl: string[]
  isUnlock: Value
}

/** 1 home, 2 company */
export type AddressType = 1 | 2
/**
 * An address has no id here. Its `type` identifies it, and `removeAddress` sends nothing else.
 */
export type CustomerAddress = { type: AddressType; address: string; lat: Value; lon: Value; adCode: string }

export type Feedback = {
  id: Id
  parentId?: Id
  content: string
  feedbackType: Value
  feedbackBizType: Value
  /** Ids joined by commas, here and in `replyFileIds`. */
  fileIds: string
  createTime: string
  replyContent?: string
  replyFileIds?: string
  replyTime?: string
  /** 1 may be followed up */
  replyStatus?: Value
  childList?: Feedback[]
}

/**
 * With `parentId` the entry follows up an earlier one; without it, it stands alone. `fileIds` is
 * required even if nothing is attached; files 7 and 9 go as "7,9".
 */
type NewFeedback = { content: string; feedbackType: Value; fileIds: string; feedbackBizType: Value; parentId?: Id }

/** The content that the share button of an embedded page shares. */
export type ShareSetting = {
  /** 0 a web page, 5 a mini program */
  shareType: Value
  shareUrl: string
  title: string
  summary: string
  imageUrl: string
  activityId?: Id
  activityName?: string
  standby?: string
}

export type OauthSource = 'wechat' | 'apple'

export const memberRulesInfo = get<() => MemberConfig | null>('/app/membershipBasicConfig/info')
export const pointsRulesInfo = get<() => IntegralConfig | null>('/app/pointsBasicConfig/info')
export const integralAccountInfo = get<() => IntegralAccount | null>('/app/customerAccount/info')
export const driverPointsInfo = get<() => { points: number }>('/app/sysDriverPointsDetail/pointsInfo')

export const addressList = get<(query: { type: AddressType }) => CustomerAddress[]>('/app/customer/address/list')
export const addressSet = post<(body: CustomerAddress) => void>('/app/customer/address/set')
export const removeAddress = post<(body: { type: AddressType }) => void>('/app/customer/address/remove')

export const feedbackSubmit = post<(body: NewFeedback) => void>('/app/feedback/submit')
export const feedbackList = get<() => Feedback[]>('/app/feedback/list')
/**
 * Takes a single id, so a list such as "7,9" from `fileIds` has to be split first and needs two
 * calls.
 */
export const getFileById = get<(id: Id) => { fileUrl: string }>('/file/getFileById/:id')
export const getShare = get<(shareId?: Id) => ShareSetting | null>('/app/bizShareManage/getInfo/:shareId')

export const sysCustomerOauthList = get<() => { id: Id; source: OauthSource }[]>('/app/sysCustomerOauth/list')
/**
 * Parameter names exist only in the type and are gone at run time, so the arguments must stay in
 * the order of the placeholders: first `code`, then `source`.
 */
const bind = put<(code: string, source: OauthSource) => void>('/app/sysCustomerOauth/bind?code=:code&source=:source')
/**
 * Takes named fields, so callers don't depend on the argument order of `bind`.
 */
export const sysCustomerOauthBind = ({ code, source }: { code: string; source: OauthSource }) => bind(code, source)
/**
 * Wants the id of a linked account, not its source. `sysCustomerOauthList` gives both, so an entry
 * can be found by its source and its id passed on.
 */
export const sysCustomerOauthUnbind = put<(id: Id) => void>('/app/sysCustomerOauth/unbind?id=:id')

/** A one-time code that carries a sign-in to another of the operator's apps, and back. */
export const createH5AuthCode = post<() => string>('/auth/app/createH5AuthCode', { changes: false })
/**
 * The code works once, so another exchange needs a new code.
 */
export const exchangeH5Token = post<(body: { code: string }) => string>('/auth/app/exchangeH5Token', { changes: false })
