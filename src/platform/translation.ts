import { phoneFetch } from './network'

export type Language = 'chinese_simplified' | 'english'
export type TranslationRequest = { from: Language; to: Language; texts: string[] }

const CHANNEL = 'client.edge'

/**
 * The texts in the other language, joined. Gives nothing when the service can't be reached or can't translate them. The
 * service belongs to another company, so it gets only the texts and nothing about their writer.
 */
export async function translate(request: TranslationRequest, signal?: AbortSignal): Promise<string | undefined> {
  const service = import.meta.env.VITE_TRANSLATE_URL
  if (!service) return undefined
  try {
    const response = await phoneFetch(service, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify({ channel: CHANNEL, ...request }),
      signal,
    })
    const { result, text }: { result: number; text: string[] } = await response.json()
    return (Number(result) === 1 && text.join('')) || undefined
  } catch {
    return undefined
  }
}
