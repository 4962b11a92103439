/*
 * Holds texts about the service and the passenger's account, each in traditional Chinese and
 * English. They are plain data in the Translated shape: a title, then sections that begin with a
 * heading, here followed by one paragraph each. The two languages list the same sections in the
 * same order, and the compiler checks only that both are there, so a change to one must be made in
 * the other by hand.
 */
import type { Translated } from './documents'

/**
 * The wording promises a wait of five minutes and a charge to the preferred card as the ride ends.
 * Nothing here enforces that, so a change in behaviour needs a change of both texts.
 */
export const serviceRules: Translated = {
  'zh-Hant': {
    title: '服務細則',
    sections: [
      ['召車', '即時用車由最近的空車接單。預約用車會在出發前安排司機，安排不到時我們會通知您。'],
      ['等候', '司機到達上車點後最多等候五分鐘。聯絡不到您時，司機可以取消訂單。'],
      ['車資', '車資按咪錶計算，另加電召費及法定附加費。開通無感支付後，行程結束時會從優先支付的銀行卡扣款。'],
      ['失物', '如在車上遺留物品，請致電客戶服務 0000 0000 並提供訂單號。'],
    ],
  },
  en: {
    title: 'Service rules',
    sections: [
      [
        'Calling a taxi',
        'The nearest free taxi takes an immediate call. A booked ride gets its driver before it is due; we tell you if none is found.',
      ],
      ['Waiting', 'The driver waits five minutes at the pick-up point, and may cancel when you can’t be reached.'],
      [
        'Fares',
        'You pay the meter, the call fee and the legal surcharges. With a bound card, your preferred one is charged as the ride ends.',
      ],
      ['Lost things', 'Call 0000 0000 with your order number if you have left something in the taxi.'],
    ],
  },
}

/**
 * Names each kind of data with its purpose. It should agree with the privacy policy among the
 * documents, which covers the same ground in longer form.
 */
export const personalCollect: Translated = {
  'zh-Hant': {
    title: '個人信息收集清單',
    sections: [
      ['手機號碼', '用於登錄，以及讓司機和商戶聯絡您。'],
      ['昵稱、頭像、性別和生日', '由您自願填寫，用於顯示個人資料和發放生日禮券。'],
      ['位置', '在您使用地圖時收集，用於確定上車點。'],
      ['訂單與設備信息', '用於提供服務、處理退款和保障帳號安全。'],
    ],
  },
  en: {
    title: 'What we collect',
    sections: [
      ['Phone number', 'To sign you in, and to let drivers and merchants reach you.'],
      ['Nickname, picture, gender and birthday', 'Only if you give them: for your profile and your birthday coupon.'],
      ['Position', 'While you use the map, to find your pick-up point.'],
      ['Orders and device', 'To serve you, to refund money and to protect your account.'],
    ],
  },
}

/**
 * Goes by the receiver, where personalCollect goes by the kind of data. A phone number thus
 * appears there once, but here under both the taxi companies and the merchants.
 */
export const thirdPartyShare: Translated = {
  'zh-Hant': {
    title: '第三方信息共享清單',
    sections: [
      ['的士公司', '上落車地點和聯絡電話，用於派車。'],
      ['銀行與電子錢包', '訂單號和金額，用於付款和退款。'],
      ['地圖服務', '位置和搜索詞，用於顯示地址和路線。'],
      ['商戶', '您在訂單中填寫的姓名、電話和地址，用於預約和送貨。'],
    ],
  },
  en: {
    title: 'What we share',
    sections: [
      ['Taxi companies', 'Pick-up, drop-off and your number, to send a car.'],
      ['Banks and wallets', 'Order number and amount, for payments and refunds.'],
      ['Map services', 'Positions and search words, to show addresses and routes.'],
      ['Merchants', 'The name, number and address in your order, for bookings and deliveries.'],
    ],
  },
}

/**
 * Tells the passenger what to settle before closing an account: bound cards, running orders and
 * open refunds. It is only the notice, and checks none of these itself.
 */
export const cancellationNotice: Translated = {
  'zh-Hant': {
    title: '帳號註銷須知',
    sections: [
      ['註銷之前', '請解綁所有無感支付銀行卡，並等待進行中的訂單和退款完成。'],
      ['註銷之後', '個人資料、訂單、優惠券和積分將被清空，無法找回。微信和 Apple 的綁定會一併解除。'],
      ['再次使用', '您可以用同一手機號碼重新登錄，屆時會得到一個全新的帳號。'],
    ],
  },
  en: {
    title: 'Closing your account',
    sections: [
      ['Before', 'Unbind all your bank cards, and wait until your orders and refunds are finished.'],
      ['Afterwards', 'Your profile, orders, coupons and points are gone for good. WeChat and Apple are unbound.'],
      ['Coming back', 'You can sign in with the same number again, and will get a new, empty account.'],
    ],
  },
}
