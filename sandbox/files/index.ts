/*
 * Takes uploaded pictures, gives them ids and hands them out again. Both upload calls share
 * `uploading`, which checks the picture, has its content kept under a random name and registers
 * the address under the passenger's id. Looking up an id gives that address, and the download call
 * finds the content by the name in it.
 */
import type { Business, Calls, List } from '../business'
import { forPassenger } from '../passengers'
import { bodyOf, ok, refuse, refuseLacking } from '../reply'
import { worldOf } from '../world'
import { contentOf, keepContent } from './contents'
import { type StoredFile, fileOf, files, registerFile } from './files'

const DOWNLOAD = '/prod-api/file/download'
/**
 * 20 MiB, or 20,971,520 bytes; a file of exactly this size is still taken.
 */
const LARGEST = 20 * 1024 * 1024

/**
 * The two upload calls differ only in `answerOf`, which shapes the reply from the stored file.
 */
const uploading = (answerOf: (file: StoredFile) => object) =>
  forPassenger(async (context, passenger) => {
    const { file } = await bodyOf<{ file: File }>(context)
    // A form field that holds text arrives as a string and counts as missing.
    if (!file || typeof file === 'string') return refuseLacking(context, 'file')
    // The part after the slash becomes the ending of the name, and `contentOf` accepts only these
    // characters there. "image/svg+xml" passes and is served again under that type.
    if (!/^image\/[a-z+]+$/.test(file.type)) return refuse(context, '只能上傳圖片')
    if (file.size > LARGEST) return refuse(context, '文件過大')
    // Only where `worldOf` gives nothing is the picture written to disk; otherwise it stays in
    // memory.
    const name = await keepContent(file, { lasts: !worldOf(context) })
    return ok(context, answerOf(registerFile(`${DOWNLOAD}/${name}`, passenger.id)))
  })

const calls: Calls = (api) => {
  api.post(
    '/prod-api/file/uploadFileStorage',
    uploading(({ id, fileName, fileUrl }) => ({ id, fileName, fileUrl })),
  )
  api.post(
    '/prod-api/file/upload',
    uploading(({ fileName, fileUrl }) => ({ name: fileName, url: fileUrl })),
  )
  api.get(
    '/prod-api/file/getFileById/:id',
    forPassenger((context, passenger) => {
      const file = fileOf(context.req.param('id'), passenger)
      // Another passenger's file gets the same refusal as an id that does not exist.
      return file ? ok(context, { id: file.id, fileUrl: file.fileUrl }) : refuse(context, '文件不存在')
    }),
  )
  api.get(`${DOWNLOAD}/:name`, async (context) => {
    const name = context.req.param('name')
    const content = await contentOf(name)
    // Covers a name of the wrong form as well as one with no content behind it.
    if (!content) return context.notFound()
    // An uploaded drawing may hold scripts, so the browser is told to run none.
    return context.body(content, 200, {
      'content-type': `image/${name.split('.')[1]}`,
      'content-security-policy': 'sandbox',
    })
  })
}

const uploads: List = {
  name: 'files.uploads',
  title: 'Uploaded pictures',
  // Pictures registered without a passenger, such as those of the seeded feedback, are left out.
  lines: () => files().flatMap(({ id, fileUrl, customerId }) => (customerId ? { text: `${id} · ${fileUrl}` } : [])),
}

export default { title: 'Files', calls, lists: [uploads] } satisfies Business
