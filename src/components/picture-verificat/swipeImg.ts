import type { SwipeImage } from '@/common/api/signIn'

/**
 * The puzzle with lengths in px of the screen. `scale` is the number of such px for each pixel of the back end's
 * picture.
 */
export type SwipeImg = Required<SwipeImage> & { scale: number }
/** The place of the piece's left edge, and of the handle. */
export type Place = { xposition: number; touchImgX: number }

/** The share of the window's width that the picture fills. */
const userScale = 0.92
const PLAIN_PIECE = 50
/** The handle is 50 wide and may end 5 past the picture. */
const HANDLE_INSIDE = 45

const picture = (base64: string) => `data:image/png;base64,${base64}`

export function toSwipeImg(image: SwipeImage, windowWidth: number): SwipeImg {
  const scale = (windowWidth / image.srcImageWidth) * userScale
  const { cutImageWidth, cutImageHeight } = image
  return {
    scale,
    srcImage: picture(image.srcImage),
    cutImage: picture(image.cutImage),
    srcImageWidth: image.srcImageWidth * scale,
    cutImageWidth: cutImageWidth ? cutImageWidth * scale : PLAIN_PIECE,
    cutImageHeight: cutImageWidth && cutImageHeight ? cutImageHeight * scale : PLAIN_PIECE,
    xposition: image.xposition * scale,
    yposition: image.yposition * scale,
  }
}

export const trackLength = (image: SwipeImg) => image.srcImageWidth - HANDLE_INSIDE

export const startPlace = (image: SwipeImg): Place => ({ xposition: image.xposition, touchImgX: 0 })

/** The place after a drag by so many px. */
export function placeAfter(image: SwipeImg, distance: number): Place {
  const end = trackLength(image)
  if (distance <= 0) return { xposition: 0, touchImgX: 0 }
  if (distance >= end) return { xposition: end, touchImgX: end }
  return { xposition: image.xposition + distance, touchImgX: distance }
}

/** The answer to the puzzle, in whole pixels of the back end's picture. */
export const imgSwipeXPosition = (image: SwipeImg, { xposition }: Place): number => Math.trunc(xposition / image.scale)
