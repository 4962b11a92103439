import { expect, test } from 'vitest'
import { pointAt } from '@/features/ride/drivingRoute'
import { project } from '@/map/mercator'
import { UNDER_CARD, layOut } from './layout'

const square = { point: pointAt(22.19, 113.545), width: 237 }
const PHONE = { width: 390, height: 620 }
const SMALL = { width: 360, height: 370 }

test.each([
  ['far to the south-east', 22.154, 113.579, PHONE, false],
  ['due east', 22.1899, 113.563, PHONE, true],
  ['next door', 22.1896, 113.545, PHONE, true],
  ['to the south, on a small map', 22.177, 113.5425, SMALL, true],
])('a drop-off %s: both callouts are whole, and free of the tip', (_, lat, lng, size, hangs) => {
  const end = { point: pointAt(lat, lng), width: 180 }
  const { middle, scale, hanging, tipTop } = layOut([square, end], [], size)
  expect(hanging).toBe(hangs ? end : undefined)

  for (const { point, width } of [square, end]) {
    const x = project(point, scale).x - project(middle, scale).x + size.width / 2
    const y = project(point, scale).y - project(middle, scale).y + size.height / 2
    const top = point === hanging?.point ? y + 20 : y - 54
    expect([x - width / 2 > 0, x + width / 2 < size.width]).toEqual([true, true])
    expect([top > 54, top + 34 < size.height - UNDER_CARD]).toEqual([true, true])
    expect(tipTop + 30 < top || tipTop > top + 34).toBe(true)
  }
})
