import gcoord from 'gcoord'
import type { Point } from './types'

/** The app's positions are GCJ-02; a base map may be drawn in WGS 84. */
const isWgs84 = import.meta.env.VITE_MAP_DATUM === 'wgs84'

function convert({ longitude, latitude }: Point, from: 'GCJ02' | 'WGS84', to: 'GCJ02' | 'WGS84'): Point {
  const [x, y] = gcoord.transform([longitude, latitude], gcoord[from], gcoord[to]) as [number, number]
  return { longitude: x, latitude: y }
}

export const toBaseMap = (point: Point): Point => (isWgs84 ? convert(point, 'GCJ02', 'WGS84') : point)
export const fromBaseMap = (point: Point): Point => (isWgs84 ? convert(point, 'WGS84', 'GCJ02') : point)
