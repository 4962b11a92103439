import { type InjectionKey, type Ref, type ShallowRef, computed, inject } from 'vue'
import { toBaseMap } from './datum'
import type { MapEngine, View } from './engine'
import { project } from './mercator'
import type { Pixel, Point } from './types'

/** The parts of a map that its markers and shapes use. */
export type MapLayers = MapEngine['layers'] & { view: Readonly<Ref<View>>; wasDragged(): boolean }

export const layersKey: InjectionKey<Readonly<ShallowRef<MapLayers | undefined>>> = Symbol('map layers')

export function useLayers(): MapLayers {
  const layers = inject(layersKey, null)?.value
  if (!layers) throw new Error('Markers and shapes stand inside a MapView.')
  return layers
}

export function placeOn(view: View, point: Point): Pixel {
  const { x, y } = project(toBaseMap(point), view.scale)
  return { x: x - view.x, y: y - view.y }
}

const short = (value: number) => Math.round(value * 10) / 10

export const pathOf = (pixels: readonly Pixel[]) =>
  pixels.map(({ x, y }, index) => `${index ? 'L' : 'M'}${short(x)} ${short(y)}`).join('')

/** The points in pixels of the layer. They are calculated anew when the scale changes, not while the map is dragged. */
export function usePixels(points: () => readonly Point[]) {
  const { view } = useLayers()
  return computed(() => points().map((point) => placeOn(view.value, point)))
}

/** Draws small arrow heads along a line, one every `gap` pixels. */
export function arrowsOf(pixels: readonly Pixel[], gap: number, size: number): string {
  let path = ''
  let left = gap / 2
  for (let index = 1; index < pixels.length; index++) {
    const [from, to] = [pixels[index - 1]!, pixels[index]!]
    const length = Math.hypot(to.x - from.x, to.y - from.y)
    const [east, south] = [(to.x - from.x) / length, (to.y - from.y) / length]
    for (; left < length; left += gap) {
      const [x, y] = [from.x + east * left, from.y + south * left]
      const side = (turn: 1 | -1) => ({ x: x - (east - south * turn) * size, y: y - (south + east * turn) * size })
      path += pathOf([side(1), { x, y }, side(-1)])
    }
    left -= length
  }
  return path
}
