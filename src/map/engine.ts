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

/** The corner from which everything on the map is placed, on the map of the whole world at a scale. A drag leaves it where it is. */
export type View = Pixel & { scale: number }

type Listener = {
  begin(): void
  end(): void
  tap(point: Point): void
  view(view: View): void
}

/** Old tiles stay until new ones cover them; by itself the engine clears the map at each jump. */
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

/** The one place that knows the map engine. */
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
  // What the app doesn't do itself is the user's doing.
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

  /** Ends what the fingers are doing, and jumps. */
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
    // After a finger has left, the map begins to glide in the next frame.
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
  // A pixel more: at scales in between, hairlines would show.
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
    /** The click at the end of a drag is no tap. */
    wasDragged: () => (map.dragging as unknown as { moved(): boolean }).moved(),
    layers: { areas: areas!, lines: lines!, markers: map.getPane('markerPane')! },
    close() {
      isClosed = true
      map.remove()
    },
  }
}

export type MapEngine = ReturnType<typeof openMap>
