import { appendFileSync, existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import plist from 'plist'
import { PNG } from 'pngjs'
import { APP, startAndroid } from './android'
import { signInBySms } from './passenger'
import {
  DEAL,
  FOLDER,
  PLAYED,
  REAL_SETTINGS,
  SANDBOX_SETTINGS,
  filesWith,
  fromInternet,
  isUnavailable,
  npmRun,
  openOver,
  packAgain,
  shareDeal,
  tryWhatNeedsThePlugin,
} from './release'
import { expect, listed, pressButton, test } from './sandbox'
import { button, onTop, openAsApp, waveAwayPopups } from './screen'

const ANDROID = `${FOLDER}/android`
const IOS = `${FOLDER}/ios/App`
const YELLOW = [0xff, 0xd1, 0x02]

const read = (file: string) => readFileSync(file, 'utf8')
const { version } = JSON.parse(read('package.json'))
const picture = (file: string) => PNG.sync.read(readFileSync(file))

// The tests of this file share one worker, so that the app is built once.
test.describe.configure({ mode: 'default' })

test.beforeAll(() => {
  test.setTimeout(400_000)
  for (const name of ['phone', 'android', 'ios']) rmSync(`${FOLDER}/${name}`, { recursive: true, force: true })
  const refused = npmRun('build:phone', { ...REAL_SETTINGS, VITE_PUSH_URL: SANDBOX_SETTINGS.VITE_PUSH_URL! })
  expect(refused.status).toBe(1)
  expect(refused.said).toContain("real settings:\n  VITE_PUSH_URL is still the sandbox's: /sandbox/push\nSet them")
  expect(existsSync(ANDROID)).toBe(false)
  expect(npmRun('build:phone', REAL_SETTINGS)).toMatchObject({ status: 0 })
})

test('the Android project asks for all that the app needs', async ({ page }) => {
  const main = `${ANDROID}/app/src/main`
  const namesIn = (selector: string, attribute = 'android:name') =>
    page.evaluate(
      ([xml, selector, attribute]) =>
        [...new DOMParser().parseFromString(xml, 'text/xml').querySelectorAll(selector)].map((element) =>
          element.getAttribute(attribute),
        ),
      [read(`${main}/AndroidManifest.xml`), selector, attribute] as const,
    )
  expect(await namesIn('parsererror')).toEqual([])
  const needed = [
    'INTERNET',
    'ACCESS_FINE_LOCATION',
    'ACCESS_COARSE_LOCATION',
    'CAMERA',
    'READ_CONTACTS',
    'POST_NOTIFICATIONS',
    'CALL_PHONE',
  ]
  expect(await namesIn('manifest > uses-permission')).toEqual(
    expect.arrayContaining(needed.map((name) => `android.permission.${name}`)),
  )
  expect(await namesIn('activity > intent-filter:has(data) > *')).toContain('android.intent.category.BROWSABLE')
  expect(await namesIn('activity > intent-filter > data', 'android:scheme')).toContain('quvano')
  // The sign-in stays out of backups and of moves to a new phone.
  expect(await namesIn('application', 'android:allowBackup')).toEqual(['false'])
  const [rules] = await namesIn('application', 'android:dataExtractionRules')
  expect(read(`${main}/res/${rules!.slice(1)}.xml`)).toMatch(/<device-transfer>[^]*domain="sharedpref"/)

  const mapApps = [...read('src/common/phone/mapApps.ts').matchAll(/androidName: '(com\..+?)'/g)].map(
    (match) => match[1],
  )
  expect(await namesIn('manifest > queries > package')).toEqual(['com.tencent.mm', ...mapApps])

  expect(read(`${main}/res/values/strings.xml`)).toContain('"app_name">Quvano<')
  expect(read(`${ANDROID}/app/build.gradle`)).toContain(`versionName "${version}"`)
  // Google Play has refused lower numbers since August 2026.
  expect(Number(/targetSdkVersion = (\d+)/.exec(read(`${ANDROID}/variables.gradle`))![1])).toBeGreaterThanOrEqual(36)
  const icon = picture(`${main}/res/mipmap-xxxhdpi/ic_launcher.png`)
  const leftEdge = (icon.width * (icon.height / 2) + 4) * 4
  expect([...icon.data.subarray(leftEdge, leftEdge + 3)]).toEqual(YELLOW)
  const { smallIcon } = JSON.parse(read(`${main}/assets/capacitor.config.json`)).plugins.LocalNotifications
  expect(await namesIn('application > meta-data', 'android:resource')).toEqual([`@drawable/${smallIcon}`])
  expect(existsSync(`${main}/res/drawable-xxxhdpi/${smallIcon}.png`)).toBe(true)
  // If only one of the two is there, the app ends at its first call.
  expect(read(`${main}/assets/capacitor.plugins.json`).includes('PushNotifications')).toBe(
    existsSync(`${ANDROID}/app/google-services.json`),
  )
  expect(filesWith(`${main}/assets/public`, PLAYED)).toEqual([])
})

test('the iOS project explains its permissions in three languages, knows its links and swipes back', () => {
  const info = plist.parse(read(`${IOS}/App/Info.plist`)) as Record<string, unknown>
  const project = read(`${IOS}/App.xcodeproj/project.pbxproj`)
  const mapApps = [...read('src/common/phone/mapApps.ts').matchAll(/iosName: '(\w+):/g)].map((match) => match[1])
  expect(info).toMatchObject({
    CFBundleDisplayName: 'Quvano',
    CFBundleURLTypes: [{ CFBundleURLSchemes: expect.arrayContaining(['quvano']) }],
    LSApplicationQueriesSchemes: expect.arrayContaining(['weixin', ...mapApps]),
  })
  const reasons = [
    'LocationWhenInUse',
    'LocationAlwaysAndWhenInUse',
    'Camera',
    'PhotoLibrary',
    'PhotoLibraryAdd',
    'Contacts',
  ]
  for (const [language, words] of Object.entries({ 'zh-Hant': '用於', 'zh-Hans': '用于', en: 'you' })) {
    expect(project).toContain(`path = "${language}.lproj/InfoPlist.strings"`)
    for (const key of reasons.map((reason) => `NS${reason}UsageDescription`)) {
      expect(info[key]).toBeTruthy()
      expect(read(`${IOS}/App/${language}.lproj/InfoPlist.strings`)).toMatch(
        new RegExp(`^"${key}" = ".*${words}.*";$`, 'm'),
      )
    }
  }
  const group = /(\w+) = \{isa = PBXVariantGroup; .*InfoPlist\.strings/.exec(project)![1]
  const packed = new RegExp(`(\\w+) = \\{isa = PBXBuildFile; fileRef = ${group};`).exec(project)![1]!
  expect(/isa = PBXResourcesBuildPhase;[^}]+/.exec(project)![0]).toContain(packed)
  expect(project).toContain('PRODUCT_BUNDLE_IDENTIFIER = com.quvano.passenger;')
  expect([...new Set(project.match(/(?<=IPHONEOS_DEPLOYMENT_TARGET = )[\d.]+/g))]).toEqual(['16.4'])
  expect(project).toContain(`MARKETING_VERSION = ${version};`)

  // With a storyboard iOS would start a second, invisible app.
  expect(read(`${IOS}/App/Info.plist`)).not.toContain('StoryboardFile')
  const controller = /rootViewController = (\w+)\(\)/.exec(read(`${IOS}/App/SceneDelegate.swift`))![1]
  expect(read(`${IOS}/App/AppDelegate.swift`).split(`class ${controller}:`)[1]).toContain(
    'allowsBackForwardNavigationGestures = true',
  )
  const icon = picture(`${IOS}/App/Assets.xcassets/AppIcon.appiconset/AppIcon-512@2x.png`)
  expect([icon.width, icon.alpha, ...icon.data.subarray(0, 3)]).toEqual([1024, false, ...YELLOW])
  expect(JSON.parse(read(`${IOS}/App/capacitor.config.json`)).plugins.CapacitorHttp.enabled).toBe(true)
  expect(read(`${IOS}/CapApp-SPM/Package.swift`)).toContain('CapacitorGeolocation')
  expect(existsSync(`${IOS}/App/public/index.html`)).toBe(true)
})

async function signedInPhone(page: Page) {
  const phone = await startAndroid(page, ANDROID)
  const { data } = await (await page.request.post('/sandbox/sign-in', { data: {} })).json()
  phone.storage.set('token', JSON.stringify(data.token)).set('userInfo', JSON.stringify(data.user))
  return phone
}

test('a feedback is still there when Android has ended the app, as it may while the camera is open', async ({
  page,
}) => {
  await signedInPhone(page)
  const text = page.getByRole('textbox')
  const openForm = async () => {
    await page.goto(APP)
    await onTop(page, '/pages/travel/index')
    await openOver(page, '/pages/personal/feedback/feedback')
  }
  await openForm()
  await text.fill('司機繞路')
  // Only the phone's own storage outlasts the end of the app.
  await page.evaluate(() => sessionStorage.clear())
  await page.goto('about:blank')
  await openForm()
  await expect(text).toHaveValue('司機繞路')
})

test('signs in and uploads a picture at back ends that know nothing of CORS', async ({ page }) => {
  const phone = await startAndroid(page, ANDROID)
  await page.goto(`${APP}/#/pages/login/index`)
  await signInBySms(page)
  await onTop(page, '/pages/travel/index')
  await expect(page.locator('.pickup-name b')).not.toBeEmpty()

  // A photo that is small enough to be sent unchanged.
  const photo = await page.screenshot({ scale: 'css' })
  phone.picked = `${APP}/_capacitor_file_/photo.png`
  await page.route(phone.picked, (route) => route.fulfill({ body: photo, contentType: 'image/png' }))
  await openOver(page, '/pages/personal/editUser/index')
  await button(page, /頭像/).click()
  await button(page, '从相册选择').click()
  const avatar = button(page, /頭像/).locator('img')
  await expect(avatar).toHaveAttribute('src', /file\/download/)
  const stored = await fromInternet(page, await avatar.evaluate((image: HTMLImageElement) => image.src))
  expect((await stored.body()).equals(photo)).toBe(true)
  expect(phone.blocked).toEqual([])
})

test('on a tablet that lies on its side, the app is as wide as a phone', async ({ page }) => {
  await page.setViewportSize({ width: 1180, height: 820 })
  await signedInPhone(page)
  await waveAwayPopups(page)
  await page.goto(APP)
  await onTop(page, '/pages/travel/index')
  await openAsApp(page, await pressButton(page, 'payment.taxi'))
  await expect(page.getByRole('radio', { checked: true })).toBeInViewport({ ratio: 1 })
})

test('the puzzle of the sign-in stays whole when a tablet is turned', async ({ page }) => {
  await page.setViewportSize({ width: 1180, height: 820 })
  await startAndroid(page, ANDROID)
  await page.goto(`${APP}/#/pages/login/index`)
  await page.getByPlaceholder('請輸入手機號碼').fill('66881234')
  await page.getByLabel('我已閱讀並同意').check()
  await button(page, '下一步').click()
  const picture = page.locator('.picture-verificat-ground')
  await expect(picture).toBeInViewport({ ratio: 1 })
  await page.setViewportSize({ width: 820, height: 1180 })
  await expect(picture).toBeInViewport({ ratio: 1 })
})

test('without the plugin web pages show in a frame, and what needs it says so', async ({ page }) => {
  test.slow()
  const phone = await signedInPhone(page)
  await tryWhatNeedsThePlugin(page, APP)
  expect(await listed(page, 'payment.requests')).toEqual([])

  // The link comes from a page in a frame: the app stays in front.
  await phone.tell('appUrlOpen', { url: `quvano://goodDetails?${DEAL.split('?')[1]}` })
  await shareDeal(page)
  await isUnavailable(page, '使用微信')

  await openOver(page, '/pages/travel/confirmCar/vicariousCall')
  await expect(button(page, '確認')).toBeVisible()
  await expect(page.locator('.rider-contacts')).toBeHidden()

  await openOver(page, await pressButton(page, 'payment.deal'))
  await page.getByRole('radio', { name: '工銀澳門' }).click()
  await button(page, '確認支付').click()
  await expect.poll(() => phone.opened).toEqual([expect.stringMatching(/^http/)])
})

test('a second packing brings the new app and leaves what the operator has changed', () => {
  test.setTimeout(200_000)
  const manifest = `${ANDROID}/app/src/main/AndroidManifest.xml`
  appendFileSync(manifest, '<!-- by the operator -->')
  const before = [read(manifest), read(`${IOS}/App/AppDelegate.swift`)]
  appendFileSync(`${FOLDER}/phone/index.html`, '<!-- newer -->')
  expect(packAgain({ VITE_BOOTH_APP_SCHEMES: 'bakery://' })).toMatchObject({ status: 0 })
  expect([read(manifest), read(`${IOS}/App/AppDelegate.swift`)]).toEqual(before)
  expect(read(`${IOS}/App/Info.plist`)).toContain('<string>bakery</string>')
  for (const app of [`${ANDROID}/app/src/main/assets/public`, `${IOS}/App/public`])
    expect(filesWith(app, /<!-- newer -->/)).not.toEqual([])
})

test('projects that the stores refuse by now stop the build, which names them', () => {
  const [versions, scenes] = [`${ANDROID}/variables.gradle`, `${IOS}/App/SceneDelegate.swift`]
  const made = [versions, scenes].map((file) => [file, read(file)] as const)
  writeFileSync(versions, read(versions).replace(/targetSdkVersion = \d+/, 'targetSdkVersion = 35'))
  rmSync(scenes)
  const { status, said } = packAgain({})
  for (const [file, content] of made) writeFileSync(file, content)
  expect(status).toBe(1)
  for (const folder of [ANDROID, `${FOLDER}/ios`]) expect(said).toContain(`\n  ${folder}\n`)
})
