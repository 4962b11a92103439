import { inBackground } from '@/common/request'
import { rethrowBug } from '@/common/rethrowBug'
import { patienceForTwo } from '@/common/slowLine'
import type { Refusal } from './orderChecks'

/**
 * One thing that a press looks at again because it may have changed, such as the phone's position. All looks begin with
 * the press and end together, so a further one makes nobody wait longer.
 */
export type Look = {
  /** The answer that the press waits for. Leave it out if the answer is already known. If it fails, the press goes on. */
  news?: Promise<unknown>
  /** Judges by what is known when the wait is over, so it can't wait itself. */
  judge?: () => Refusal | undefined
}

/** A look whose news is the refusal itself. */
export function lookFor(answer: Promise<Refusal | undefined>): Look {
  let refusal: Refusal | undefined
  return { news: answer.then((found) => (refusal = found)), judge: () => refusal }
}

/** Takes all looks of a press and gives the first refusal. Their calls are quiet. */
export async function refusalAfter(begin: () => Look[]): Promise<Refusal | undefined> {
  const looks = inBackground(new AbortController().signal, begin)
  const news = Promise.all(looks.map((look) => look.news?.catch(rethrowBug)))
  await Promise.race([news, patienceForTwo()])
  for (const { judge } of looks) {
    const refusal = judge?.()
    if (refusal) return refusal
  }
}
