import { existsSync, readFileSync, rmSync } from 'node:fs'
import { releaseSettings } from '../release.ts'
import { releaseFolder } from '../releaseFolder.ts'
import type { Settings } from '../settings.ts'
import { android } from './android.ts'
import { ios } from './ios.ts'
import { capacitor } from './tools.ts'

type Release = { version: string; build: number; settings: Settings }

export type Project = {
  /** Made by Capacitor 7: the stores refuse such an app. */
  isOutdated(folder: string): boolean
  /** Capacitor's bare project with all that the app needs. Once: what the operator changes afterwards stays. */
  create(folder: string): void
  /** At every build. */
  refresh(folder: string, release: Release): void
}

/** The stores want a number that only grows: 5.1.0 is 50100. */
const buildOf = (version: string) => version.split('.').reduce((sum, part) => sum * 100 + parseInt(part), 0)

function create(project: Project, folder: string) {
  try {
    project.create(folder)
  } catch (failure) {
    // Half a project would pass for a whole one the next time.
    rmSync(folder, { recursive: true, force: true })
    throw failure
  }
}

/** Puts the app that was built for phones into both projects, and makes those that aren't there. */
export function makeProjects(): void {
  const projects = Object.entries({ android, ios }).map(([name, project]) => ({
    name,
    project,
    folder: releaseFolder(name),
  }))
  const outdated = projects.filter(({ project, folder }) => existsSync(folder) && project.isOutdated(folder))
  if (outdated.length > 0)
    throw new Error(
      [
        'The stores refuse apps that are built from older projects. Save your own changes in these, delete them and build again:',
        ...outdated.map(({ folder }) => `  ${folder}`),
      ].join('\n'),
    )

  const { version } = JSON.parse(readFileSync('package.json', 'utf8'))
  const release = { version, build: buildOf(version), settings: releaseSettings() }
  for (const { name, project, folder } of projects) {
    if (!existsSync(folder)) create(project, folder)
    project.refresh(folder, release)
    capacitor('sync', name)
    console.log(`${folder} is ready: "npx cap open ${name}" opens it.`)
  }
}
