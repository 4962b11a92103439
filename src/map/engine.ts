import 'leaflet/src/map/handler/Map.Drag.js'
import 'leaflet/src/map/handler/Map.ScrollWheelZoom.js'
import 'leaflet/src/map/handler/Map.TouchZoom.js'
import { TileLayer } from 'leaflet/src/layer/tile/TileLayer.js'
import { Map as Engine } from 'leaflet/src/map/Map.js'
import { fromBaseMap, toBaseMap } from './datum'
import { project } from './mercator'
import type { Pixel, Point } from './types'

const FARTHEST = 10
const CLOSEST = 19
const TILE_SIZE = Number(import.meta.env.VITE_MAP_TILE_SIZE) || 256

/**
 * The point from which everything on the map is placed, in pixels of the world map at this scale. It stays the same
 * during a drag.
 */
export type View = Pixel & { scale: number }

type Listener = {
  begin(): void
  end(): void
  tap(point: Point): void
  view(view: View): void
}

/** Keeps the old tiles until new ones cover them. The engine's own layer clears the map at each jump. */
class Tiles extends TileLayer {
  getEvents() {
    const events = super.getEvents!()
    delete events.viewprereset
    return events
  }
}

const toPosition = (point: Point): [number, number] => {
  const { latitude, longitude } = toBaseMap(point)
  return [latitude, longitude]
}
const toPoint = ({ lat, lng }: { lat: number; lng: number }) => fromBaseMap({ latitude: lat, longitude: lng })
const tileAddress = (language: string) => import.meta.env.VITE_MAP_TILES.replace('{lang}', language)

/** Opens a map. Only this file knows the map engine. */
export function openMap(element: HTMLElement, start: Point, startScale: number, language: string, listener: Listener) {
  /** The last point that the app asked for. */
  let asked = start
  let isOurs = false
  let isGesture = false
  let isClosed = false

  const map = new Engine(element, {
    minZoom: FARTHEST,
    maxZoom: CLOSEST,
    zoomSnap: 0,
    touchZoom: 'center',
    scrollWheelZoom: 'center',
    bounceAtZoomLimits: false,
    zoomAnimation: false,
    fadeAnimation: false,
    trackResize: false,
  })
  map.on('zoom viewreset', () => {
    const { x, y } = map.getPixelOrigin()
    listener.view({ x, y, scale: map.getZoom() })
  })
  map.on('click', ({ latlng }) => listener.tap(toPoint(latlng)))
  // A move that the app didn't begin is the user's.
  map.on('movestart', () => {
    if (isOurs || isGesture) return
    isGesture = true
    listener.begin()
  })
  map.on('moveend', () => {
    if (isOurs || !isGesture) return
    isGesture = false
    listener.end()
  })

  function quietly(move: () => void) {
    isOurs = true
    try {
      move()
    } finally {
      isOurs = false
    }
  }

  const goToAsked = (scale: number) =>
    isClosed || quietly(() => map.setView(toPosition(asked), scale, { animate: false }))

  /** Ends the user's drag or pinch, and jumps. */
  function jump(point: Point, scale = map.getZoom()) {
    if (isClosed) return
    const wasGesture = isGesture
    isGesture = false
    asked = point
    quietly(() => {
      map.dragging.disable().enable()
      ;(map.touchZoom as unknown as { _onTouchEnd(): void })._onTouchEnd()
    })
    goToAsked(scale)
    // The engine starts to glide in the next frame after a finger has left: the jump is then repeated.
    if (wasGesture) requestAnimationFrame(() => isGesture || goToAsked(map.getZoom()))
  }

  function centre(): Point {
    const middle = toPoint(map.getCenter())
    const [here, there] = [project(middle, map.getZoom()), project(asked, map.getZoom())]
    return Math.hypot(here.x - there.x, here.y - there.y) < 1 ? asked : middle
  }

  function resize() {
    const wasAsked = centre() === asked
    quietly(() => map.invalidateSize({ animate: false }))
    if (wasAsked && !isGesture) goToAsked(map.getZoom())
  }

  goToAsked(startScale)
  const shapes = map.getPane('overlayPane')!
  shapes.innerHTML = '<svg class="map-shapes"><g></g><g></g></svg>'
  const [areas, lines] = shapes.querySelectorAll('g')
  const tiles = new Tiles(tileAddress(language), {
    maxZoom: CLOSEST,
    tileSize: TILE_SIZE,
    zoomOffset: -Math.log2(TILE_SIZE / 256),
    keepBuffer: 1,
    updateWhenIdle: false,
    updateWhenZooming: false,
  })
  // Each tile is a pixel larger than its place, since hairlines would show between tiles at fractional scales.
  tiles.on('tileloadstart', ({ tile }) =>
    Object.assign(tile.style, { width: `${TILE_SIZE + 1}px`, height: `${TILE_SIZE + 1}px` }),
  )
  tiles.addTo(map)

  return {
    jump,
    centre,
    resize,
    scale: () => map.getZoom(),
    setLanguage: (language: string) => void tiles.setUrl(tileAddress(language)),
    /** Whether the last click only ended a drag, and so is no tap. */
    wasDragged: () => (map.dragging as unknown as { moved(): boolean }).moved(),
    layers: { areas: areas!, lines: lines!, markers: map.getPane('markerPane')! },
    close() {
      isClosed = true
      map.remove()
    },
  }
}

export type MapEngine = ReturnType<typeof openMap>
