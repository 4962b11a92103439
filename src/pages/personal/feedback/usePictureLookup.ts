import { shallowReactive } from 'vue'
import { getFileById } from '@/common/api/customer'

export type UrlsOf = (fileIds?: string) => string[]

async function urlOf(id: string): Promise<string[]> {
  const answer = await getFileById(id).catch(() => null)
  return answer?.code === 200 && answer.data?.fileUrl ? [answer.data.fileUrl] : []
}

/** The addresses of pictures that a record names by their ids. A picture that can't be found is left out. */
export function usePictureLookup() {
  const groups = shallowReactive(new Map<string | undefined, string[]>())

  async function lookUp(fileIds?: string) {
    const ids = String(fileIds ?? '')
      .split(',')
      .filter(Boolean)
    if (ids.length > urlsOf(fileIds).length) groups.set(fileIds, (await Promise.all(ids.map(urlOf))).flat())
  }

  const urlsOf: UrlsOf = (fileIds) => groups.get(fileIds) ?? []
  return { lookUp, urlsOf }
}
