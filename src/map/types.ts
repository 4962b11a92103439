/** GCJ-02 degrees, as everywhere in the app. */
export type Point = { latitude: number; longitude: number }
/** Pixels, x to the right and y down. */
export type Pixel = { x: number; y: number }

/** A finger's move begins and ends; a move of the app only ends. */
export type RegionChange =
  { type: 'begin'; cause: 'gesture' } | { type: 'end'; cause: 'gesture' | 'app'; centre: Point; scale: number }

/** Pixels kept free at the map's edges. */
export type Padding = { top: number; right: number; bottom: number; left: number }

/** The functions of a map that a page can call, through a template ref. */
export type MapHandle = {
  /** Jumps there. One "end" follows, also when the map stands there already. */
  moveTo(point: Point, scale?: number): void
  /** The very point that the map was last moved to, until the user moves it. */
  centre(): Point
  scale(): number
  /** In pixels; 0 before the map has been shown. */
  readonly size: { width: number; height: number }
}
