/*
 * Checks the way of the puzzle piece from the back end's pixels to the screen, through a drag, and
 * back to the number that is sent.
 */
import { expect, test } from 'vitest'
import { imgSwipeXPosition, placeAfter, toSwipeImg } from './swipeImg'

const image = {
  srcImage: 'AA',
  cutImage: 'BB',
  srcImageWidth: 300,
  cutImageWidth: 40,
  cutImageHeight: 60,
  xposition: 0,
  yposition: 20,
}

// The scale is 375 / 300 × 0.92 = 1.15, so the picture is 345 px wide and the track 345 − 45 = 300
// px long. A piece that starts at 20 stands at 23 px; after a drag of 100 it is at 123, and 123 /
// 1.15 = 106.96 is cut to 106.
test.each([
  { start: 0, drag: 100, piece: 100, handle: 100, sent: 86 },
  { start: 0, drag: 400, piece: 300, handle: 300, sent: 260 },
  { start: 0, drag: 300, piece: 300, handle: 300, sent: 260 },
  { start: 0, drag: 0, piece: 0, handle: 0, sent: 0 },
  { start: 20, drag: 100, piece: 123, handle: 100, sent: 106 },
  { start: 20, drag: -1, piece: 0, handle: 0, sent: 0 },
  { start: 20, drag: 400, piece: 300, handle: 300, sent: 260 },
])('a drag of $drag px from a piece at $start sends $sent', ({ start, drag, piece, handle, sent }) => {
  const shown = toSwipeImg({ ...image, xposition: start }, 375)
  const place = placeAfter(shown, drag)
  // The scaled lengths are floating-point products, so they are compared closely, while the sent
  // number is whole and must match exactly.
  expect(place.xposition).toBeCloseTo(piece)
  expect(place.touchImgX).toBeCloseTo(handle)
  expect(imgSwipeXPosition(shown, place)).toBe(sent)
})

test('the picture fills 92 % of any window; a piece without measures is 50 px there', () => {
  const near = (length: number) => expect.closeTo(length)
  expect(toSwipeImg(image, 375)).toMatchObject({
    srcImageWidth: near(345),
    cutImageWidth: near(46),
    cutImageHeight: near(69),
    yposition: near(23),
  })
  expect(toSwipeImg({ ...image, cutImageWidth: 0 }, 430)).toMatchObject({ cutImageWidth: 50, cutImageHeight: 50 })
})
