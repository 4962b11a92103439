/**
 * Defines the shape of the app's legal and help texts, and holds the agreements and the coach
 * ticket rules written in it. A section is a tuple whose first string is the heading and whose
 * other strings are paragraphs, so the section on rides in the service agreement has one heading
 * and two paragraphs. The general documents stand in an array and are told apart by their position
 * alone, so a new one belongs at the end, because inserting or moving one would change what a
 * number leads to. The coach texts are exported by name and don't depend on any order.
 */
export type Document = { title: string; sections: [heading: string, ...paragraphs: string[]][] }
/**
 * Both languages are required, so a text with only one of them doesn't compile, and a lookup by
 * either key finds a document. Any other language code has to be mapped to one of the two before
 * the lookup. The type can't see whether the translations match: they have the same number of
 * sections in the same order, and a section added to one language alone would pass unnoticed. The
 * same goes for the figures in the sentences, such as ages, days and hours, which are written out
 * separately in each language.
 */
export type Translated = Record<'zh-Hant' | 'en', Document>

/** By the number that the app asks for: service agreement, privacy policy, user authorisation. */
export const documents: Translated[] = [
  {
    'zh-Hant': {
      title: '服務協議',
      sections: [
        [
          '我們提供甚麼',
          'Quvano 讓您在澳門召喚的士、購買跨境車票、團購和購物。車程由持牌的士司機提供，商品與服務由各商戶提供。',
        ],
        ['您的帳戶', '您以手機號碼登錄。請勿將驗證碼告訴他人；以您的帳戶作出的訂單，由您負責。'],
        [
          '用車',
          '請在上車點等候司機，並在約定時間前到達。一小時內多次取消訂單，可能會暫停召車服務。',
          '車資按澳門特別行政區公佈的收費表計算，應用內顯示的是估價。',
        ],
        ['付款與退款', '您可使用銀行或電子錢包付款。退款會退回原付款方式，通常需要三至七個工作天。'],
        ['責任', '因颱風、封路或網絡中斷而未能提供服務時，我們會盡快通知您，但不對由此產生的損失負責。'],
        ['修改與聯絡', '協議如有修改，我們會在應用內提前七天公佈。如有疑問，請致電客戶服務：0000 0000。'],
      ],
    },
    en: {
      title: 'Service agreement',
      sections: [
        [
          'What we offer',
          'Quvano lets you hail taxis in Macao, buy coach tickets across the border, join group deals and shop. Rides are given by licensed taxi drivers; goods and services come from the merchants.',
        ],
        [
          'Your account',
          'You sign in with your phone number. Never tell anybody your verification code: orders made with your account are your responsibility.',
        ],
        [
          'Rides',
          'Please wait at your pick-up point and be there on time. If you cancel several times within an hour, calling a taxi may be paused for you.',
          'Fares follow the official table of the Macao SAR. What the app shows beforehand is an estimate.',
        ],
        [
          'Payments and refunds',
          'You can pay through your bank or an electronic wallet. Refunds return the way you paid, usually within three to seven working days.',
        ],
        [
          'Liability',
          'When a typhoon, a closed road or a network failure stops our service, we tell you as soon as we can, but we are not liable for losses that follow from it.',
        ],
        [
          'Changes and contact',
          'We announce changes of this agreement in the app seven days ahead. Questions? Call customer service: 0000 0000.',
        ],
      ],
    },
  },
  {
    'zh-Hant': {
      title: '隱私政策',
      sections: [
        [
          '我們收集甚麼',
          '手機號碼，用於登錄和讓司機聯絡您；位置，用於尋找附近的的士和上車點；訂單與付款記錄，用於提供服務和處理退款。',
        ],
        [
          '您可以選擇',
          '位置、相機、相冊和通知的權限，只在相關功能需要時才會詢問。您可以拒絕，並可隨時在手機設置中更改。',
        ],
        [
          '誰會看到',
          '司機會看到您的稱呼、上車點和經處理的電話號碼。商戶只會看到完成訂單所需的資料。我們不會出售您的資料。',
        ],
        ['保存多久', '行程和付款記錄按法律規定保存五年，其餘資料在您註銷帳戶後三十天內刪除。'],
        [
          '您的權利',
          '根據澳門《個人資料保護法》，您可以查閱、更正或刪除您的資料。請在“我的 - 意見反饋”提出，或致電 0000 0000。',
        ],
      ],
    },
    en: {
      title: 'Privacy policy',
      sections: [
        [
          'What we collect',
          'Your phone number, to sign you in and let the driver reach you; your position, to find taxis and pick-up points near you; your orders and payments, to serve you and to handle refunds.',
        ],
        [
          'What you can choose',
          'We ask for your position, camera, album and notifications only when a feature needs them. You can refuse, and change your mind in the phone’s settings at any time.',
        ],
        [
          'Who sees it',
          'Drivers see your name, your pick-up point and a masked phone number. Merchants see only what an order needs. We don’t sell your data.',
        ],
        [
          'How long we keep it',
          'Rides and payments for five years, as the law demands. Everything else is deleted within thirty days after you close your account.',
        ],
        [
          'Your rights',
          'Under Macao’s Personal Data Protection Act you can see, correct or delete your data. Write to us under “Me – Feedback” or call 0000 0000.',
        ],
      ],
    },
  },
  {
    'zh-Hant': {
      title: 'Orvexa用戶授權協議',
      sections: [
        ['授權甚麼', '您召喚電召的士時，我們會將您的稱呼、手機號碼、上車點和目的地交給 Orvexa 電召的士，以便派車。'],
        ['用於何處', 'Orvexa 只會將這些資料用於派車、聯絡您、計算車資和處理投訴。'],
        ['通話與訊息', '您與司機的對話會保存九十天，僅在處理投訴時查閱。'],
        ['撤回授權', '您可以隨時停止使用電召服務並註銷帳戶以撤回授權。已完成的行程記錄按法律規定保存。'],
      ],
    },
    en: {
      title: 'Orvexa user authorization agreement',
      sections: [
        [
          'What you authorise',
          'When you call a radio taxi, we pass your name, your phone number, your pick-up point and your destination to Orvexa, so that a car can be sent.',
        ],
        [
          'What it is used for',
          'Orvexa uses these data only to send a car, to reach you, to work out the fare and to handle complaints.',
        ],
        [
          'Calls and messages',
          'Your messages with the driver are kept for ninety days and read only when there is a complaint.',
        ],
        [
          'Taking it back',
          'You can take your authorisation back at any time by closing your account. Records of past rides are kept as the law demands.',
        ],
      ],
    },
  },
]

/** Of coach tickets. */
export const passengerRegulations: Translated = {
  'zh-Hant': {
    title: '乘客守則及服務條款',
    sections: [
      ['車票', '車票只適用於票面所示的日期、班次和上下車點。每位乘客，包括嬰兒，均須持票。'],
      ['優惠票', '3 歲以下可購嬰兒票，3 至 12 歲可購兒童票，65 歲或以上可購長者票。上車時請出示證件。'],
      ['準時與證件', '請於開車前 10 至 15 分鐘到達上車點，並自備有效旅行證件。因證件問題未能過關，恕不退票。'],
      ['行李', '每位乘客可免費攜帶一件 20 公斤以內的行李。不得攜帶危險品或動物，導盲犬除外。'],
      ['乘車', '行車時請繫好安全帶。車廂內不得吸煙。'],
      ['延誤', '行車時間視乎交通和過關情況。如需轉乘航班或列車，請預留充足時間。'],
    ],
  },
  en: {
    title: 'Passenger code and terms of service',
    sections: [
      ['Tickets', 'A ticket is good for the day, trip and stations that it names. Everybody needs one, babies too.'],
      [
        'Reduced fares',
        'Babies are under 3, children 3 to 12, the elderly 65 or over. Please show proof of age as you board.',
      ],
      [
        'Time and papers',
        'Be at your boarding point 10 to 15 minutes early, with a valid travel document. There is no refund if you are refused at the border.',
      ],
      ['Luggage', 'One piece of up to 20 kg travels free. We carry no dangerous goods, and no animals but guide dogs.'],
      ['On board', 'Keep your seat belt fastened, and do not smoke.'],
      ['Delays', 'Journey times depend on traffic and on the border. Allow plenty of time for a flight or a train.'],
    ],
  },
}

/**
 * Of coach tickets too, and to be kept in step with passengerRegulations, which refuses a refund
 * to somebody turned back at the border. That follows from the limit here: for a coach that leaves
 * at 10:00 on Saturday, an unused ticket can be returned until 10:00 on Friday. A cancelled coach
 * is the exception, as the whole fare then comes back without a request. A return ticket counts as
 * one, so using the way out ends the refund for the way back. These are only words for the
 * passenger; no deadline is worked out here.
 */
export const refundNotice: Translated = {
  'zh-Hant': {
    title: '退票須知',
    sections: [
      ['何時可以退票', '未使用的車票可於開車前 24 小時申請退票。此後或開車後，恕不退票。'],
      ['往返票', '去程與返程須一併退票。去程使用後，返程不可單獨退票。'],
      ['班次取消', '因颱風或大橋封閉而取消的班次，我們會全額退款，您無需申請。'],
      ['如何申請', '請致電客戶服務 0000 0000 並提供訂單號。款項會於五個工作天內退回原付款方式。'],
    ],
  },
  en: {
    title: 'Refund notice',
    sections: [
      ['Until when', 'An unused ticket can be returned until 24 hours before the coach leaves, and not later.'],
      ['Return tickets', 'Both ways are refunded together. Once you have travelled out, the way back is not refunded.'],
      ['Cancelled coaches', 'When a typhoon or a closed bridge stops the coach, we refund the whole fare unasked.'],
      [
        'How to ask',
        'Call 0000 0000 with your order number. The money goes back the way it came within five working days.',
      ],
    ],
  },
}
