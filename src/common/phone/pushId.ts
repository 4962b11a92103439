import { pushClientId } from '@/platform/push'
import { setStorage } from '@/platform/storage'

/** Embedded pages get the stored id. */
const CID_KEY = 'quvano_cid'
/**
 * Milliseconds. Every request waits for the id, so a silent push service may delay only the first of them, and not for
 * long.
 */
const PATIENCE = 1000

let cid = ''
let asked: Promise<string> | null = null

async function ask(): Promise<string> {
  try {
    cid = await pushClientId()
  } catch {
    cid = ''
  }
  asked = null
  return cid
}

const afterPatience = () => new Promise<string>((resolve) => setTimeout(resolve, PATIENCE, ''))

/** The push client id, or an empty text while the push service gives none. */
export async function getCid(): Promise<string> {
  if (!cid) await (asked ??= Promise.race([ask(), afterPatience()]))
  if (cid) setStorage(CID_KEY, cid)
  return cid
}
