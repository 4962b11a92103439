import { pushClientId } from '@/platform/push'
import { setStorage } from '@/platform/storage'

/** Embedded pages get the stored id. */
const CID_KEY = 'quvano_cid'
/** Milliseconds for which the first requests wait for the id. Later ones go without it until it has come. */
const PATIENCE = 1000

let cid = ''
let asked: Promise<void> | undefined
let firstTry: Promise<void> | undefined

async function ask() {
  cid = await pushClientId().catch(() => '')
  asked = undefined
}

const afterPatience = () => new Promise<void>((resolve) => setTimeout(resolve, PATIENCE))

/** The push client id, or an empty text while the push service gives none. */
export async function getCid(): Promise<string> {
  if (!cid) {
    asked ??= ask()
    await (firstTry ??= Promise.race([asked, afterPatience()]))
  }
  if (cid) setStorage(CID_KEY, cid)
  return cid
}
