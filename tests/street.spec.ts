import { writeFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { test } from './sandbox'
import { takeDay } from './street/day'
import { dayOf } from './street/dayPlan'
import { Diary } from './street/diary'
import { planOf } from './street/plan'
import { takeRide } from './street/ride'
import { replayOf, seeds } from './street/seeds'

test.use({ deviceScaleFactor: 1, screenshot: 'only-on-failure' })

const walks = {
  ride: (page: Page, seed: number, diary: Diary) => takeRide(page, planOf(seed), diary),
  day: (page: Page, seed: number, diary: Diary) => takeDay(page, dayOf(seed), diary),
}

for (const seed of seeds)
  for (const [name, walk] of Object.entries(walks))
    test(`the ${name} of seed ${seed} (${replayOf(seed)})`, async ({ page }, info) => {
      test.setTimeout(300_000)
      const diary = new Diary()
      try {
        await walk(page, seed, diary)
      } finally {
        const path = info.outputPath('diary.txt')
        await writeFile(path, String(diary))
        await info.attach('diary', { path })
        await info.attach('mishaps', { body: JSON.stringify(diary.counts), contentType: 'application/json' })
      }
    })
