import type { Reporter, TestCase, TestResult } from '@playwright/test/reporter'

const say = (name: string, figure: number | string) => console.log(`${name.padEnd(16)}${String(figure).padStart(8)}`)

/** Sums up the rides of `npm run street`. */
export default class Figures implements Reporter {
  private rides = 0
  private readonly counts = new Map<string, number>()
  private readonly failures: string[] = []

  onTestEnd({ title }: TestCase, { status, error, attachments }: TestResult) {
    if (status === 'skipped' || status === 'interrupted') return
    this.rides++
    const counts = attachments.find(({ name }) => name === 'mishaps')?.body?.toString() ?? '{}'
    for (const [kind, count] of Object.entries<number>(JSON.parse(counts)))
      this.counts.set(kind, (this.counts.get(kind) ?? 0) + count)
    if (status !== 'passed') this.failures.push(`${title}\n  ${error?.message?.split('\n')[0]}`)
  }

  onEnd() {
    console.log()
    say('rides', this.rides)
    for (const [kind, count] of [...this.counts].sort()) say(kind, count)
    say('failures', this.failures.length)
    for (const failure of this.failures) console.log(`\n${failure}`)
  }
}
