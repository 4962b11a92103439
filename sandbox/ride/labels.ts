import type { OrderLabel } from '../../src/common/api/order'

/** Reasons to cancel, rating tags by level, reasons for a refund, kinds of identity card. */
export const labels: Record<string, OrderLabel[]> = {
  1: [
    { id: 11, zhTwText: '行程有變', zhChText: '行程有变', enText: 'My plans have changed' },
    { id: 12, zhTwText: '等待時間太長', zhChText: '等待时间太长', enText: 'The wait is too long' },
    { id: 14, zhTwText: '聯絡不上司機', zhChText: '联系不上司机', enText: "I can't reach the driver" },
    { id: 13, zhTwText: '地址填錯了', zhChText: '地址填错了', enText: 'The address is wrong' },
  ],
  2: [
    { id: 21, labelType: 1, zhTwText: '駕駛平穩', zhChText: '驾驶平稳', enText: 'Smooth driving' },
    { id: 22, labelType: 1, zhTwText: '車廂整潔', zhChText: '车厢整洁', enText: 'Clean car' },
    { id: 25, labelType: 1, zhTwText: '準時到達', zhChText: '准时到达', enText: 'On time' },
    { id: 26, labelType: 1, zhTwText: '主動幫忙搬行李', zhChText: '主动帮忙搬行李', enText: 'Helped with my luggage' },
    { id: 23, labelType: 2, zhTwText: '繞了一點路', zhChText: '绕了一点路', enText: 'A small detour' },
    { id: 27, labelType: '2', zhTwText: '等候稍久', zhChText: '等候稍久', enText: 'A rather long wait' },
    { id: 28, labelType: '3', zhTwText: '駕駛危險', zhChText: '驾驶危险', enText: 'Unsafe driving' },
    { id: 29, labelType: 3, zhTwText: '車內有異味', zhChText: '车内有异味', enText: 'A bad smell in the car' },
    { id: 24, labelType: 3, zhTwText: '態度欠佳', zhChText: '态度欠佳', enText: 'Unfriendly' },
  ],
  3: [
    { id: 31, zhTwText: '買多了', zhChText: '买多了', enText: 'Bought too many' },
    { id: 32, zhTwText: '商品與描述不符', zhChText: '商品与描述不符', enText: 'Not as described' },
  ],
  4: [
    { id: 41, labelValue: '1', zhTwText: '內地身份證', zhChText: '内地身份证', enText: 'Mainland ID card' },
    { id: 42, labelValue: '2', zhTwText: '澳門身份證', zhChText: '澳门身份证', enText: 'Macau ID card' },
    { id: 43, labelValue: '3', zhTwText: '護照', zhChText: '护照', enText: 'Passport' },
  ],
}
