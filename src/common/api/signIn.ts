import { del, get, type Id, post } from './call'

export type PhoneNumber = { phone: string; phoneAreaCode: string }
export type SwipeCheck = PhoneNumber & { imgSwipeXPosition: number }

/** The puzzle before an SMS code. Pictures are Base64 PNGs, lengths are pixels of the source picture. */
export type SwipeImage = {
  srcImage: string
  cutImage: string
  srcImageWidth: number
  cutImageWidth?: number
  cutImageHeight?: number
  xposition: number
  yposition: number
}

export type AddressLabel = {
  keyTextHant: string
  keyTextHans: string
  keyTextEn: string
  tipsTextHant: string
  tipsTextHans: string
  tipsTextEn: string
}

/** 1 is iOS here, but 2 in the other calls. */
type AppType = 1 | 2
type Token = { access_token: string }

const SIGNING_IN = { auth: false, timeout: 15_000, changes: false }

/** Its pictures are heavy, and on a weak network they need more than the usual time. */
export const getImgSwipe = post<(body: PhoneNumber) => SwipeImage>('/auth/getImgSwipe', {
  ...SIGNING_IN,
  timeout: 30_000,
})
export const sendCaptcha = post<(body: SwipeCheck) => void>('/auth/sendCaptcha', SIGNING_IN)
export const login = post<(body: PhoneNumber & { code: string; appType: string; customerOauthId?: Id }) => Token>(
  '/auth/app/login',
  SIGNING_IN,
)
/** Fails with code 1001 while no phone is bound; `data` is then the `customerOauthId` to sign in with. */
export const appOauthLogin = post<(body: { source: 'wechat' | 'apple'; code: string; appType: AppType }) => Token>(
  '/auth/app/oauthLogin',
  SIGNING_IN,
)
export const appLogout = post<() => void>('/auth/app/logout')

export const sendCloseAccountCaptcha = post<(body: SwipeCheck) => void>('/app/customer/sendCloseAccountCaptcha', {
  changes: false,
})
export const customercloseAccount = del<(body: { code: string }) => void>('/app/customer/closeAccount')

export const getSearchAddressLabelList = get<() => AddressLabel[]>('/app/bizSearchAddressLabel/list')
