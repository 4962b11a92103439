import { randomUUID } from 'node:crypto'
import { mkdir, readFile, writeFile } from 'node:fs/promises'

/**
 * The pictures have a folder of their own, since the world is written anew at every change. Those of a test never reach
 * the disk.
 */
const FOLDER = '.sandbox/files'
const NAME = /^[\da-f-]{36}\.[a-z+]+$/
const passing = new Map<string, Uint8Array<ArrayBuffer>>()

/** Keeps a picture and gives its name, which nobody can guess. */
export async function keepContent(picture: File, { lasts }: { lasts: boolean }): Promise<string> {
  const name = `${randomUUID()}.${picture.type.replace('image/', '')}`
  const content = new Uint8Array(await picture.arrayBuffer())
  if (lasts) await mkdir(FOLDER, { recursive: true }).then(() => writeFile(`${FOLDER}/${name}`, content))
  else passing.set(name, content)
  return name
}

export async function contentOf(name: string): Promise<Uint8Array<ArrayBuffer> | undefined> {
  if (!NAME.test(name)) return undefined
  return passing.get(name) ?? readFile(`${FOLDER}/${name}`).catch(() => undefined)
}
