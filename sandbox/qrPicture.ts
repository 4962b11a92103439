import { renderSVG } from 'uqr'

/** The address of a picture from which a scanner reads this text. */
export const qrPicture = (text: string) => `data:image/svg+xml;base64,${btoa(renderSVG(text, { ecc: 'M', border: 4 }))}`
