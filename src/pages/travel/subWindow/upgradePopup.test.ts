import { expect, test } from 'vitest'
import { createApp, h, nextTick } from 'vue'
import { emitAppEvent } from '@/shell/events'
import { Page, pageKey, windowKey } from '@/shell/page'
import { findRoute, homePath } from '@/shell/routes'
import { surfaceKey } from '@/shell/surface'
import { type PopupHandle, useWindow } from '@/shell/windows'
import UpgradePopup from './upgradePopup.vue'

async function openUpdate(isMustUpdate: number): Promise<PopupHandle> {
  const page = new Page(homePath, findRoute(homePath)!)
  const window = page.windows.find(({ record }) => record.id === 'upgradePopup')!
  window.component.value = UpgradePopup
  let handle!: PopupHandle
  const app = createApp({
    setup() {
      handle = useWindow()
      return () => h(UpgradePopup)
    },
  })
  app.provide(pageKey, page).provide(windowKey, window).provide(surfaceKey, window).mount(document.createElement('div'))
  window.arrive()
  await handle.show()
  emitAppEvent('upgrade-popup', { update: { appUrl: 'a', isMustUpdate } })
  await nextTick()
  return handle
}

test.each([
  [1, true],
  [0, false],
])('an update that must be done (%i) comes back when it is hidden: %s', async (isMustUpdate, isBack) => {
  const window = await openUpdate(isMustUpdate)
  window.hide()
  await nextTick()
  expect(window.isVisible).toBe(isBack)
})
