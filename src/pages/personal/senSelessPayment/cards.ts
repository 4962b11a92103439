import type { BoundCard, IcbcSignData } from '@/common/api/taxi'
import type { Channel } from '@/features/payment/channels'
import type { BankReport } from '@/platform/payment'

export type CardChannel = Channel & { isbind: boolean; priority: number }

export const BANK_OF_CHINA = 1
export const ICBC = 2
export const PREFERRED = 1

/** The channels with their cards. A single card counts as the preferred one, whatever the back end says. */
export function withCards(channels: Channel[], cards: BoundCard[]): CardChannel[] {
  return channels.map((channel) => {
    const card = cards.find(({ cardType }) => Number(cardType) === channel.id)
    const priority = card && cards.length === 1 ? PREFERRED : Number(card?.priority ?? 0)
    return { ...channel, isbind: card !== undefined, priority }
  })
}

/** The texts by which ICBC's app binds and unbinds a card. */
export function icbcTexts(data: IcbcSignData) {
  const { areaCode, appCustID, appID, merID, token, openUrl } = data
  return {
    icbCParams: JSON.stringify({ ...data, dse_locale: 'zh-CN' }),
    icbUnBindCParams: JSON.stringify({ areaCode, appCustID, appID, merID, dse_locale: 'zh-CN', token, openUrl }),
  }
}

export const isAppMissing = ({ result, type }: BankReport) =>
  Number(result) === -2 || (Number(result) === -3 && type === 'sendContract')
