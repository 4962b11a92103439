import type { BoundCard, IcbcSignData } from '@/common/api/taxi'
import type { Channel } from '@/features/payment/channels'
import type { BankReport } from '@/platform/payment'

export type CardChannel = Channel & { isbind: boolean; priority: number }

export const BANK_OF_CHINA = 1
export const ICBC = 2
export const PREFERRED = 1

/** A single card is the preferred one, whatever the back end says of it. */
export function withCards(channels: Channel[], cards: BoundCard[]): CardChannel[] {
  return channels.map((channel) => {
    const card = cards.find(({ cardType }) => Number(cardType) === channel.id)
    const priority = card && cards.length === 1 ? PREFERRED : Number(card?.priority ?? 0)
    return { ...channel, isbind: card !== undefined, priority }
  })
}

/** The texts with which ICBC's app signs a card and lets go of one. */
export function icbcTexts(data: IcbcSignData) {
  const { areaCode, appCustID, appID, merID, token, openUrl } = data
  return {
    icbCParams: JSON.stringify({ ...data, dse_locale: 'zh-CN' }),
    icbUnBindCParams: JSON.stringify({ areaCode, appCustID, appID, merID, dse_locale: 'zh-CN', token, openUrl }),
  }
}

export const isAppMissing = ({ result, type }: BankReport) =>
  Number(result) === -2 || (Number(result) === -3 && type === 'sendContract')
