import { createHash } from 'node:crypto'
import { appendFileSync, existsSync, readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import plist, { type PlistObject } from 'plist'
import { type LocaleCode, LOCALES } from '../../src/platform/locales.ts'
import { iconLike } from './icons.ts'
import type { Project } from './index.ts'
import { OLDEST_IOS, OTHER_APPS, OWN_SCHEMES, PERMISSIONS } from './needs.ts'
import { capacitor, edit, write } from './tools.ts'

const PROJECT = 'App/App.xcodeproj/project.pbxproj'

const explanations = (language: LocaleCode) =>
  PERMISSIONS.flatMap(({ ios, why }) => ios.map((key) => [key, why[language]] as const))

/** Why the plugins for storage and files use what the App Store wants a reason for. */
const PRIVACY = {
  NSPrivacyAccessedAPITypes: Object.entries({ UserDefaults: 'CA92.1', FileTimestamp: 'C617.1' }).map(
    ([kind, reason]) => ({
      NSPrivacyAccessedAPIType: `NSPrivacyAccessedAPICategory${kind}`,
      NSPrivacyAccessedAPITypeReasons: [reason],
    }),
  ),
}

const idOf = (name: string) => createHash('sha1').update(name).digest('hex').slice(0, 24).toUpperCase()

/** Xcode packs only what its project file lists. */
function listInProject(folder: string) {
  const resources = ['InfoPlist.strings', 'PrivacyInfo.xcprivacy']
  const object = (name: string, fields: string) => `\t\t${idOf(name)} = {${fields} };\n`
  const file = (name: string, fields: string) =>
    object(name, `isa = PBXFileReference; ${fields} sourceTree = "<group>";`)
  const items = (names: string[]) => names.map((name) => `\t\t\t\t${idOf(name)},\n`).join('')
  const objects = [
    ...LOCALES.map((code) =>
      file(code, `lastKnownFileType = text.plist.strings; name = "${code}"; path = "${code}.lproj/InfoPlist.strings";`),
    ),
    object(
      'InfoPlist.strings',
      `isa = PBXVariantGroup; children = (${LOCALES.map(idOf).join(', ')}, ); name = InfoPlist.strings; sourceTree = "<group>";`,
    ),
    file('PrivacyInfo.xcprivacy', 'lastKnownFileType = text.xml; path = PrivacyInfo.xcprivacy;'),
    ...resources.map((name) => object(`packed ${name}`, `isa = PBXBuildFile; fileRef = ${idOf(name)};`)),
  ]
  edit(
    join(folder, PROJECT),
    [/objects = \{\n/, `$&${objects.join('')}`],
    [/\w+ \/\* Info\.plist \*\/,\n/, `$&${items(resources)}`],
    [/\w+ \/\* Assets\.xcassets in Resources \*\/,\n/, `$&${items(resources.map((name) => `packed ${name}`))}`],
    [/knownRegions = \(\n/, '$&\t\t\t\t"zh-Hant",\n\t\t\t\t"zh-Hans",\n'],
    [/developmentRegion = en;/, 'developmentRegion = "zh-Hant";'],
    [/INFOPLIST_FILE = .*/g, '$&\n\t\t\t\tCODE_SIGN_ENTITLEMENTS = App/App.entitlements;'],
  )
}

function changeInfo(folder: string, change: (info: PlistObject) => PlistObject) {
  const file = join(folder, 'App/App/Info.plist')
  const info = plist.parse(readFileSync(file, 'utf8')) as PlistObject
  write(file, plist.build({ ...info, ...change(info) }))
}

export const ios: Project = {
  // Built with Xcode 27, an app without scenes doesn't start.
  isOutdated: (folder) => !existsSync(join(folder, 'App/App/SceneDelegate.swift')),

  create(folder) {
    capacitor('add', 'ios')
    const app = join(folder, 'App/App')
    // SceneDelegate.swift makes the app's window. By these keys iOS would start a second, unseen app from the storyboard.
    edit(
      join(app, 'Info.plist'),
      [/<key>UISceneStoryboardFile<\/key>\s*<string>Main<\/string>/, ''],
      [/<key>UIMainStoryboardFile<\/key>\s*<string>Main<\/string>/, ''],
    )
    changeInfo(folder, () => ({
      ...Object.fromEntries(explanations('zh-Hant')),
      CFBundleDevelopmentRegion: 'zh-Hant',
      CFBundleLocalizations: [...LOCALES],
      CFBundleURLTypes: [{ CFBundleURLName: '$(PRODUCT_BUNDLE_IDENTIFIER)', CFBundleURLSchemes: OWN_SCHEMES }],
      UISupportedInterfaceOrientations: ['UIInterfaceOrientationPortrait'],
      // The app has no dark look, and the status bar's letters must stay dark on it.
      UIUserInterfaceStyle: 'Light',
    }))
    for (const language of LOCALES) {
      const lines = explanations(language).map(([key, why]) => `"${key}" = ${JSON.stringify(why)};\n`)
      write(join(app, `${language}.lproj/InfoPlist.strings`), lines.join(''))
    }
    write(join(app, 'PrivacyInfo.xcprivacy'), plist.build(PRIVACY))
    write(join(app, 'App.entitlements'), plist.build({ 'aps-environment': 'development' }))
    listInProject(folder)
    edit(join(folder, PROJECT), [/IPHONEOS_DEPLOYMENT_TARGET = .*;/g, `IPHONEOS_DEPLOYMENT_TARGET = ${OLDEST_IOS};`])

    appendFileSync(join(app, 'AppDelegate.swift'), readFileSync('build/phones/Additions.swift'))
    edit(join(app, 'SceneDelegate.swift'), [/\bCAPBridgeViewController\(\)/, 'QuvanoViewController()'])

    for (const path of readdirSync(join(app, 'Assets.xcassets'), { recursive: true, encoding: 'utf8' })) {
      const file = join(app, 'Assets.xcassets', path)
      if (path.endsWith('.png')) write(file, iconLike(file, path.startsWith('AppIcon') ? 'square' : 'splash'))
    }
  },

  refresh(folder, { version, build, settings }) {
    edit(
      join(folder, PROJECT),
      [/MARKETING_VERSION = .*;/g, `MARKETING_VERSION = ${version};`],
      [/CURRENT_PROJECT_VERSION = .*;/g, `CURRENT_PROJECT_VERSION = ${build};`],
    )
    const ofBooths = settings.VITE_BOOTH_APP_SCHEMES?.match(/[\w.+-]+/g) ?? []
    changeInfo(folder, ({ LSApplicationQueriesSchemes: known = [] }) => ({
      LSApplicationQueriesSchemes: [...new Set([...(known as string[]), ...OTHER_APPS.ios, ...ofBooths])],
    }))
  },
}
