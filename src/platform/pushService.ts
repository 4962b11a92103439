import { phoneFetch } from './network'

/** The operator's push service finds the passenger on this phone by this record. */
export type PushRecord = { cid: string; tagVersion: string; aliasAreaCode: string; aliasPhone: string }

const PUSH_SERVICE = import.meta.env.VITE_PUSH_URL

/** Tells the operator's push service who uses this phone. */
export async function registerPush(record: PushRecord): Promise<void> {
  if (!PUSH_SERVICE) return
  await phoneFetch(PUSH_SERVICE, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify(record),
  })
}
