export type Spot = { x: number; y: number }
type Window = { windowWidth: number; windowHeight: number }

/** All in px. */
export const SIDE = 100
const MARGIN = 5
/** So much of the media still lies under the title bar when the small video comes. */
const REST_OF_MEDIA = 80

const rightEdge = ({ windowWidth }: Window) => windowWidth - SIDE - MARGIN

/** The media are as high as the window is wide. */
export const isPastMedia = (scrollTop: number, { windowWidth }: Window) => scrollTop > windowWidth - REST_OF_MEDIA

export const firstSpot = (window: Window): Spot => ({ x: rightEdge(window), y: Math.round(window.windowHeight * 0.3) })

/** It goes to the edge on the side where the finger let go. */
export const droppedSpot = (y: number, fingerX: number, window: Window): Spot => ({
  x: fingerX >= window.windowWidth / 2 ? rightEdge(window) : MARGIN,
  y,
})
