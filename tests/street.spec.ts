import { writeFile } from 'node:fs/promises'
import { test } from './sandbox'
import { Diary } from './street/diary'
import { planOf } from './street/plan'
import { takeRide } from './street/ride'
import { replayOf, seeds } from './street/seeds'

test.use({ deviceScaleFactor: 1, screenshot: 'only-on-failure' })

for (const seed of seeds)
  test(`the ride of seed ${seed} (${replayOf(seed)})`, async ({ page }, info) => {
    test.setTimeout(300_000)
    const diary = new Diary()
    try {
      await takeRide(page, planOf(seed), diary)
    } finally {
      const path = info.outputPath('diary.txt')
      await writeFile(path, String(diary))
      await info.attach('diary', { path })
      await info.attach('mishaps', { body: JSON.stringify(diary.counts), contentType: 'application/json' })
    }
  })
