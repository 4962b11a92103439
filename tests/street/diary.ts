import { type Sight, legOf } from './sight'

/** The diary of a ride, for an engineer who looks into a failure. It also counts the mishaps by kind. */
export class Diary {
  private readonly lines: string[] = []
  readonly counts: Record<string, number> = {}
  private now = () => 0
  private scene = ''
  private lastSight?: Sight

  goBy(clock: () => number) {
    this.now = clock
  }

  note(text: string) {
    this.lines.push(`${(this.now() / 1000).toFixed(1).padStart(6)} s  ${text}`)
  }

  count(kind: string, detail?: string) {
    this.counts[kind] = (this.counts[kind] ?? 0) + 1
    this.note(detail ? `${kind}: ${detail}` : kind)
  }

  /** Notes a look at the screen if it shows something new. */
  see(sight: Sight) {
    const { path, dialog, isWaiting, toast } = sight
    const scene = [legOf(sight) ?? path, dialog, isWaiting && 'waiting', toast].filter(Boolean).join(' · ')
    if (scene !== this.scene) this.note(`── ${scene}`)
    this.scene = scene
    this.lastSight = sight
  }

  toString() {
    const { address, text, controls = [] } = this.lastSight ?? {}
    const names = controls.map(({ name }) => name).join(' | ')
    return [...this.lines, '', `At the end: ${address}`, text, `To tap: ${names}`].join('\n')
  }
}
