/** Records the sandbox's film of a deal from a drawn canvas. After a change: node scripts/film.mjs */
import { writeFileSync } from 'node:fs'
import { chromium } from '@playwright/test'

/** Runs in the page: a cup is filled while its steam rises. */
async function record(seconds) {
  const canvas = Object.assign(document.createElement('canvas'), { width: 480, height: 480 })
  const pen = canvas.getContext('2d')
  const cup = new Path2D('M48 108h130v36a46 46 0 0 1-46 46H94a46 46 0 0 1-46-46z')
  pen.scale(2, 2)
  Object.assign(pen, { lineWidth: 4, lineCap: 'round', lineJoin: 'round', strokeStyle: '#1A1A1A' })

  function draw(time) {
    pen.fillStyle = '#FFF7D1'
    pen.fillRect(0, 0, 240, 240)
    pen.save()
    pen.clip(cup)
    pen.fillStyle = '#FFFFFF'
    pen.fillRect(0, 0, 240, 240)
    pen.fillStyle = '#FFD102'
    pen.fillRect(0, 166 - (48 * time) / seconds, 240, 240)
    pen.restore()
    pen.stroke(cup)
    pen.stroke(new Path2D('M178 118h10a22 22 0 0 1 0 44h-14M34 204h158'))
    const sway = 10 * Math.cos(time * 4)
    for (const x of [92, 130]) pen.stroke(new Path2D(`M${x} 88c${-sway}-12 ${sway}-20 0-34`))
  }

  draw(0)
  const recorder = new MediaRecorder(canvas.captureStream(15), {
    mimeType: 'video/webm;codecs=vp9',
    videoBitsPerSecond: 80_000,
  })
  const recorded = new Promise((resolve) => (recorder.ondataavailable = ({ data }) => resolve(data)))
  const begin = performance.now()
  recorder.start()
  for (let time = 0; time < seconds; time = (performance.now() - begin) / 1000) {
    draw(time)
    await new Promise((resolve) => setTimeout(resolve, 30))
  }
  recorder.stop()
  return [...new Uint8Array(await (await recorded).arrayBuffer())]
}

const browser = await chromium.launch({ executablePath: process.env.CHROMIUM_PATH ?? '/usr/bin/chromium' })
const page = await browser.newPage()
writeFileSync(new URL('../sandbox/deal/tea.webm', import.meta.url), Buffer.from(await page.evaluate(record, 4)))
await browser.close()
