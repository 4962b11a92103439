import { getByteLength } from '@/common/util/number'

/** Unless it says otherwise: "14px", dark and bold. */
export type CalloutText = { text: string; fontSize?: string; color?: string; fontWeight?: string }
/** One text, which may wrap, or several side by side. */
export type CalloutLine = Partial<CalloutText> & { textArr?: CalloutText[] }

/** Lengths in px. Without anything the box is white, with round corners and a shadow. */
export type CalloutStyle = {
  bgColor?: string
  borderColor?: string
  borderWidth?: number
  borderRadius?: number
  padding?: string
  /** Set, the box has no shadow. */
  needShadow?: boolean
}

const USUAL_SIZE = '14px'
const LEAST_MAX_WIDTH = 185

const widthOf = ({ text, fontSize = USUAL_SIZE }: Partial<CalloutText>) =>
  getByteLength(text ?? '') * Math.ceil(Number.parseFloat(fontSize) / 2)

/** An estimate of the widest line in px, known before anything is drawn. */
export function calloutWidth(lines: readonly CalloutLine[]): number {
  const widths = lines.flatMap((line) => [
    widthOf(line),
    line.textArr?.reduce((sum, run) => sum + widthOf(run), 0) ?? 0,
  ])
  // Sums of 1.2 may lie a hair above a whole number.
  return Math.ceil(Number(Math.max(0, ...widths).toFixed(6)))
}

/** The widest that a callout's text may be, in px. */
export const markerMaxWidth = (windowWidth: number) => Math.max(LEAST_MAX_WIDTH, Math.floor((windowWidth * 2) / 5))
