import { copyFileSync, existsSync, readdirSync, readFileSync } from 'node:fs'
import { basename, join } from 'node:path'
import config from '../../capacitor.config.ts'
import { GROUND, icon, iconLike } from './icons.ts'
import type { Project } from './index.ts'
import { ANDROID_PERMISSIONS, OTHER_APPS, OWN_SCHEMES, PERMISSIONS, PUSH_ACCOUNT, STATUS_ICON } from './needs.ts'
import { capacitor, edit, write } from './tools.ts'

const PICTURES = {
  'ic_launcher.png': 'tile',
  'ic_launcher_round.png': 'round',
  'ic_launcher_foreground.png': 'foreground',
  'splash.png': 'splash',
} as const

/** Features that the app can do without. Otherwise some permissions would keep it from tablets that lack them. */
const NOT_REQUIRED = ['camera', 'camera.autofocus', 'location.gps', 'telephony']

const lines = (depth: number, ...all: string[]) => all.map((line) => `${'    '.repeat(depth)}${line}\n`).join('')

/**
 * Keeps the sign-in out of backups and moves to a new phone. From Android 12 on "allowBackup" covers only the cloud.
 */
const TRANSFER_RULES = [
  '<?xml version="1.0" encoding="utf-8"?>',
  '<data-extraction-rules>',
  '    <device-transfer>',
  ...['root', 'file', 'database', 'sharedpref', 'external'].map(
    (domain) => `        <exclude domain="${domain}" path="." />`,
  ),
  '    </device-transfer>',
  '</data-extraction-rules>',
]

const links = lines(
  3,
  '<intent-filter>',
  '    <action android:name="android.intent.action.VIEW" />',
  '    <category android:name="android.intent.category.DEFAULT" />',
  '    <category android:name="android.intent.category.BROWSABLE" />',
  ...OWN_SCHEMES.map((scheme) => `    <data android:scheme="${scheme}" />`),
  '</intent-filter>',
)

const pushIcon = lines(
  2,
  '<meta-data',
  '    android:name="com.google.firebase.messaging.default_notification_icon"',
  `    android:resource="@drawable/${STATUS_ICON}" />`,
)

/** Keeps the app upright on large screens too, where Android 16 would turn it. From API 37 on, Android ignores this. */
const upright = lines(
  2,
  '<property android:name="android.window.PROPERTY_COMPAT_ALLOW_RESTRICTED_RESIZABILITY" android:value="true" />',
)

const needs = lines(
  1,
  ...[...PERMISSIONS.flatMap(({ android }) => android), ...ANDROID_PERMISSIONS].map(
    (name) => `<uses-permission android:name="android.permission.${name}" />`,
  ),
  '<uses-permission android:name="android.permission.WRITE_EXTERNAL_STORAGE" android:maxSdkVersion="28" />',
  '<!-- The plugin for notifications brings it along. The app sets no alarms. -->',
  '<uses-permission android:name="android.permission.SCHEDULE_EXACT_ALARM" tools:node="remove" />',
  ...NOT_REQUIRED.map((name) => `<uses-feature android:name="android.hardware.${name}" android:required="false" />`),
  '<queries>',
  ...OTHER_APPS.android.map((name) => `    <package android:name="${name}" />`),
  '    <!-- A booth may lead to any app that the back end names. -->',
  '    <intent>',
  '        <action android:name="android.intent.action.MAIN" />',
  '        <category android:name="android.intent.category.LAUNCHER" />',
  '    </intent>',
  '</queries>',
)

/** The lowest target API with which Google Play takes an update. */
const OLDEST_TARGET = 36

export const android: Project = {
  isOutdated(folder) {
    const target = /targetSdkVersion = (\d+)/.exec(readFileSync(join(folder, 'variables.gradle'), 'utf8'))?.[1]
    return Number(target) < OLDEST_TARGET
  },

  create(folder) {
    capacitor('add', 'android')
    const main = join(folder, 'app/src/main')
    edit(
      join(main, 'AndroidManifest.xml'),
      [/<manifest /, '$&xmlns:tools="http://schemas.android.com/tools" '],
      [
        /android:allowBackup="true"/,
        'android:allowBackup="false"\n        android:dataExtractionRules="@xml/data_extraction_rules"',
      ],
      [/android:launchMode="singleTask"/, '$&\n            android:screenOrientation="portrait"'],
      [/ *<\/activity>/, `${links}$&`],
      [/ *<\/application>/, `${pushIcon}${upright}$&`],
      [/<\/manifest>/, `${needs}$&`],
    )
    edit(join(main, 'java', ...config.appId!.split('.'), 'MainActivity.java'), [
      /import [^]*/,
      readFileSync('build/phones/MainActivity.java', 'utf8'),
    ])
    write(join(main, 'res/xml/data_extraction_rules.xml'), lines(0, ...TRANSFER_RULES))
    edit(join(main, 'res/values/ic_launcher_background.xml'), [/#FFFFFF/, GROUND])
    // The template's theme makes the phone's bars dark at night, under the app's dark letters.
    edit(join(main, 'res/values/styles.xml'), [
      /Theme\.AppCompat\.DayNight\.NoActionBar/,
      'Theme.AppCompat.Light.NoActionBar',
    ])
    for (const path of readdirSync(join(main, 'res'), { recursive: true, encoding: 'utf8' })) {
      const file = join(main, 'res', path)
      const look = PICTURES[basename(path) as keyof typeof PICTURES]
      if (look) write(file, iconLike(file, look))
    }
    write(join(main, `res/drawable-xxxhdpi/${STATUS_ICON}.png`), icon('status', 96))
  },

  refresh(folder, { version, build }) {
    edit(
      join(folder, 'app/build.gradle'),
      [/versionCode \d+/, `versionCode ${build}`],
      [/versionName ".*"/, `versionName "${version}"`],
    )
    if (existsSync(PUSH_ACCOUNT)) copyFileSync(PUSH_ACCOUNT, join(folder, 'app', PUSH_ACCOUNT))
    else console.warn(`No ${PUSH_ACCOUNT} here: the Android app gets no push messages.`)
  },
}
