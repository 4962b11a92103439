/*
 * Answers requests for the guide's PNG files with SVG drawings that are bundled as text.
 */
import type { Calls } from '../business'

const drawings = import.meta.glob<string>('../../pictures/static/sandbox/coach/flowPath*.svg', {
  eager: true,
  query: '?raw',
  import: 'default',
})

/** The riding guide's pictures, on the operator's web host. */
export const guideCalls: Calls = (api) => {
  api.get('/file-api/quvano/comm/app/static/image/:file', (context) => {
    // A request for flowPath1.png looks for flowPath1.svg; a name that the glob didn't match gives
    // a 404.
    const drawing = drawings[`../../pictures/static/sandbox/coach/${context.req.param('file').replace('.png', '.svg')}`]
    return drawing ? context.body(drawing, 200, { 'content-type': 'image/svg+xml' }) : context.notFound()
  })
}
