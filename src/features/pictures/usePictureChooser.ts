import { readonly, ref } from 'vue'
import { useDelay } from '@/common/use/useDelay'
import { judgeAppCamera } from '@/common/util/device'
import { t } from '@/locale'
import { isInstalled, isWeb } from '@/platform/host'
import { openAppSettings } from '@/platform/permissions'
import { type PictureFile, type PictureSource, choosePictures } from '@/platform/pictures'
import { systemInfo } from '@/platform/system'
import { showActionSheet } from '@/shell/actionSheet'
import { showDialog } from '@/shell/dialog'

export type ChooserWords = { camera: string; album: string; cancel: string; refusedTitle: string; refused: string }
type ChooserOptions = {
  /** The page's own words for the source sheet and for the dialog about a refused camera. */
  words?: () => Partial<ChooserWords>
  sources?: PictureSource[]
}

const USUAL_WORDS: ChooserWords = {
  camera: '拍摄',
  album: '从相册选择',
  cancel: '取消',
  refusedTitle: '提示',
  refused: '是否前往開啟相機權限？',
}
/** A phone that has nothing to ask opens its chooser sooner, and the notice would only flicker. */
const NOTICE_AFTER = 500

/** For a page that asks in the app's language. */
export const translatedWords = (): Partial<ChooserWords> => ({
  camera: t('common.authorize.shoot'),
  album: t('common.authorize.camera'),
  refusedTitle: t('common.authorize.tip'),
  refused: t('common.authorize.tipContent'),
})

/**
 * Lets the passenger take or pick pictures. Android wants the source asked first, and the use of camera and storage
 * explained while the system asks: show `PermissionNotice` while `isExplaining`.
 *
 *     const { choose, isExplaining } = usePictureChooser()
 *     const [picture] = await choose()
 */
export function usePictureChooser({ words, sources = ['camera', 'album'] }: ChooserOptions = {}) {
  const delay = useDelay()
  const isExplaining = ref(false)
  /** The first time the question is the system's to ask. */
  let hasChosenCamera = false
  let running: object | undefined

  const wordOf = (name: keyof ChooserWords) => words?.()[name] ?? USUAL_WORDS[name]

  async function offerSettings() {
    const { confirm } = await showDialog({ title: wordOf('refusedTitle'), content: wordOf('refused') })
    if (confirm) void openAppSettings()
    return []
  }

  function open(source: PictureSource, count: number) {
    if (source === 'camera' && hasChosenCamera && judgeAppCamera() === 'denied') return offerSettings()
    hasChosenCamera ||= source === 'camera'
    return choosePictures({ count, source: [source] })
  }

  async function chooseOnAndroid(count: number) {
    const source = sources[await showActionSheet({ items: sources.map(wordOf), cancelText: wordOf('cancel') })]
    if (!source) return []
    const mine = (running = {})
    void delay(NOTICE_AFTER).then(() => running === mine && (isExplaining.value = true))
    try {
      return await open(source, count)
    } finally {
      running = undefined
      isExplaining.value = false
    }
  }

  /** Stands for the phone's own question, which it doesn't put when several pictures may be chosen. */
  async function chooseDirectly(count: number) {
    if (!isInstalled || sources.length < 2) return choosePictures({ count, source: sources })
    const names = translatedWords()
    const source =
      sources[
        await showActionSheet({ items: sources.map((name) => names[name]!), cancelText: t('common.button.cancel') })
      ]
    return source ? choosePictures({ count, source: [source] }) : []
  }

  /** At most `count` pictures; none when the passenger gives up or the phone fails. `isDirect` leaves all to the phone. */
  function choose(count = 1, { isDirect = false } = {}): Promise<PictureFile[]> {
    const isAsked = !isDirect && !isWeb && systemInfo().platform === 'android'
    return (isAsked ? chooseOnAndroid(count) : chooseDirectly(count)).catch(() => [])
  }

  return { choose, isExplaining: readonly(isExplaining) }
}
