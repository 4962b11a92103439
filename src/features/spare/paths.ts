import { PAGE_PATH } from '@/common/const/common'

/** The path of a page. Some callers compare it with routes that have no leading slash. */
export function getPagePath(path: string, pack: keyof typeof PAGE_PATH = 'main', leadingSlash = true): string {
  const whole = PAGE_PATH[pack] + path
  return leadingSlash ? whole : whole.slice(1)
}

/** The path of one of the app's own pictures. */
export function getSrcPath(path: string, pack: keyof typeof PAGE_PATH = 'main'): string | undefined {
  return path.includes('http') ? undefined : PAGE_PATH[pack] + path
}
