import { createHash } from 'node:crypto'
import { expect, it } from 'vitest'
import { md5 } from './md5'

it.each(['', 'abc', '氹仔碼頭', 'x'.repeat(55), 'x'.repeat(56), 'x'.repeat(64), '橫琴 A&B #1 🚕'.repeat(40)])(
  'digests "%s" as the standard says',
  (text) => {
    expect(md5(text)).toBe(createHash('md5').update(text).digest('hex'))
  },
)
