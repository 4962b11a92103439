import { shallowRef } from 'vue'
import type { Query } from '@/shell/address'
import type { PopupHandle } from '@/shell/windows'
import { keep } from './keep'

/** The person for whom a taxi is called, when it isn't the caller. */
export type VicariousPassenger = { passengerAreaCode: string; passengerPhone: string; passengerName: string }

/** Notes that one page leaves for another. */
export function usePageNotes() {
  const showAdvertFloat = shallowRef(true)
  const isPush = shallowRef(false)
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

  return {
    showAdvertFloat,
    isPush,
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
    updateAdvertFloat: keep(showAdvertFloat),
    updatePush: keep(isPush),
    updateWebviewAction: ({ data }: { action: string; data: unknown }) => void (webviewData.value = data),
    updateThirdAction: keep(thirdAction),
    updateVicariouCall: keep(vicariouCall),
    updataCouponDetail: keep(couponDetail),
    updateInvitationInfo: keep(invitationInfo),
    updateCouponModel: keep(isShowCouponModel),
    updateOrderOpenListType: keep(orderOpenListType),
    updateShareDistributorId: keep(shareDistributorId),
    updateIndexBannerSubWindow: keep(indexBannerSubWindow),
    updateIndexUpdateSubWindow: keep(indexUpdateSubWindow),
  }
}

export type PageNotes = ReturnType<typeof usePageNotes>
