import { PAGE_PATH } from '@/common/const/common'

/** Without its leading slash a path compares with the routes that some callers hold. */
export function getPagePath(path: string, pack: keyof typeof PAGE_PATH = 'main', leadingSlash = true): string {
  const whole = PAGE_PATH[pack] + path
  return leadingSlash ? whole : whole.slice(1)
}

/** For the app's own pictures only. */
export function getSrcPath(path: string, pack: keyof typeof PAGE_PATH = 'main'): string | undefined {
  return path.includes('http') ? undefined : PAGE_PATH[pack] + path
}
