import { slice } from '../world'

export type StoredFile = { id: number; fileName: string; fileUrl: string; customerId?: number }

const FIRST_ID = 7001
export const files = slice<StoredFile[]>('files', () => [])

/** Gives a picture an id of the file service. It may be an uploaded one, or one of the sandbox's own. */
export function registerFile(fileUrl: string, customerId?: number): StoredFile {
  const file = { id: FIRST_ID + files().length, fileName: fileUrl.split('/').at(-1)!, fileUrl, customerId }
  files().push(file)
  return file
}

/** Finds a file of the operator's, or one that this passenger has uploaded. */
export const fileOf = (id: unknown, passenger: { id: number }) =>
  files().find((file) => String(file.id) === String(id) && (file.customerId ?? passenger.id) === passenger.id)
