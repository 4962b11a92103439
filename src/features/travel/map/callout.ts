import { getByteLength } from '@/common/text/number'

/** A text on a callout. By default it is "14px", dark and bold. */
export type CalloutText = { text: string; fontSize?: string; color?: string; fontWeight?: string }
/** A line of a callout: one text, which may wrap, or several side by side. */
export type CalloutLine = Partial<CalloutText> & { textArr?: CalloutText[] }

/** The look of a callout's box, with lengths in px. By default it is white, with round corners and a shadow. */
export type CalloutStyle = {
  bgColor?: string
  borderColor?: string
  borderWidth?: number
  borderRadius?: number
  padding?: string
  /** If it is given, the box has no shadow. */
  needShadow?: boolean
}

const USUAL_SIZE = '14px'
const LEAST_MAX_WIDTH = 185

const widthOf = ({ text, fontSize = USUAL_SIZE }: Partial<CalloutText>) =>
  getByteLength(text ?? '') * Math.ceil(Number.parseFloat(fontSize) / 2)

/** The estimated width of the widest line in px. It is known before anything is drawn. */
export function calloutWidth(lines: readonly CalloutLine[]): number {
  const widths = lines.flatMap((line) => [
    widthOf(line),
    line.textArr?.reduce((sum, run) => sum + widthOf(run), 0) ?? 0,
  ])
  // Sums of 1.2 may be slightly above a whole number.
  return Math.ceil(Number(Math.max(0, ...widths).toFixed(6)))
}

/** The greatest width of a callout's text, in px. */
export const markerMaxWidth = (windowWidth: number) => Math.max(LEAST_MAX_WIDTH, Math.floor((windowWidth * 2) / 5))
