import { join } from 'node:path'

/**
 * The folder of releases. It isn't dist/, so that nobody takes the sandbox's build for a release. The tests name a
 * folder of their own.
 */
export const releaseFolder = (name: string) => join(process.env.RELEASE_DIR ?? 'release', name)
