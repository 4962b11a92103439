export type Spot = { x: number; y: number }
type Window = { windowWidth: number; windowHeight: number }

/** The size of the small video, in px like all lengths here. */
export const SIDE = 100
const MARGIN = 5
/** The small video appears when only this much of the pictures is left under the title bar. */
const REST_OF_MEDIA = 80

const rightEdge = ({ windowWidth }: Window) => windowWidth - SIDE - MARGIN

/** Whether the pictures are out of sight. They are as high as the window is wide. */
export const isPastMedia = (scrollTop: number, { windowWidth }: Window) => scrollTop > windowWidth - REST_OF_MEDIA

export const firstSpot = (window: Window): Spot => ({ x: rightEdge(window), y: Math.round(window.windowHeight * 0.3) })

/** The place after a drag: the edge on the side where the finger let go. */
export const droppedSpot = (y: number, fingerX: number, window: Window): Spot => ({
  x: fingerX >= window.windowWidth / 2 ? rightEdge(window) : MARGIN,
  y,
})
