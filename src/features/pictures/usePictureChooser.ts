import { readonly, ref } from 'vue'
import { useIndicator } from '@/common/sending/useIndicator'
import { alert } from '@/common/showing/toast'
import { useDelay } from '@/common/time/useDelay'
import { t } from '@/locale'
import { isInstalled, isWeb } from '@/platform/host'
import { openAppSettings } from '@/platform/phoneSettings'
import {
  type PictureFile,
  type PictureKind,
  type PictureSource,
  SourceRefused,
  choosePictures,
  fileToSend,
} from '@/platform/pictures'
import { systemInfo } from '@/platform/system'
import { showActionSheet } from '@/shell/actionSheet'
import { showDialog } from '@/shell/dialog'

type SheetWords = Record<PictureSource | 'cancel', string>
type RefusalWords = { refusedTitle: string; refused: string }
export type ChooserWords = SheetWords &
  RefusalWords & {
    /** The message that says how many pictures fit. */
    limit: string
  }
type ChooserOptions = {
  /** The page's own words for the sheet of sources, the dialog about a refused camera, and surplus pictures. */
  words?: () => Partial<ChooserWords>
  sources?: PictureSource[]
  /** The kinds of files that may be sent. If both may, the smaller one is. */
  kinds?: PictureKind[]
}

const USUAL_WORDS: ChooserWords = {
  camera: '拍摄',
  album: '从相册选择',
  cancel: '取消',
  refusedTitle: '提示',
  refused: '是否前往開啟相機權限？',
  limit: '',
}

async function offerSettings(source: PictureSource, { refusedTitle: title, refused }: RefusalWords): Promise<void> {
  const content = source === 'album' ? t('kit.albumRefused') : refused
  const { confirm } = await showDialog({ title, content })
  if (confirm) void openAppSettings()
}

/**
 * Milliseconds before the notice shows. On a phone that asks nothing the chooser opens sooner, and the notice would
 * only flicker.
 */
const NOTICE_AFTER = 500

/** The words in the app's language. */
export const translatedWords = () => ({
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
export function usePictureChooser({
  words,
  sources = ['camera', 'album'],
  kinds = ['original', 'compressed'],
}: ChooserOptions = {}) {
  const delay = useDelay()
  const withIndicator = useIndicator()
  const isExplaining = ref(false)
  let running: object | undefined

  const ownWords = (): ChooserWords => ({ ...USUAL_WORDS, ...words?.() })

  async function askSource({ cancel, ...names }: SheetWords): Promise<PictureSource | undefined> {
    return sources[await showActionSheet({ items: sources.map((source) => names[source]), cancelText: cancel })]
  }

  async function chooseOnAndroid(count: number) {
    const source = await askSource(ownWords())
    if (!source) return []
    const mine = (running = {})
    void delay(NOTICE_AFTER).then(() => running === mine && (isExplaining.value = true))
    try {
      return await choosePictures({ count, source: [source] })
    } finally {
      running = undefined
      isExplaining.value = false
    }
  }

  /**
   * Opens the phone's own chooser. The app asks for the source itself, because the phone doesn't when several pictures
   * may be chosen.
   */
  async function chooseDirectly(count: number) {
    if (!isInstalled || sources.length < 2) return choosePictures({ count, source: sources })
    const source = await askSource({ ...translatedWords(), cancel: t('common.button.cancel') })
    return source ? choosePictures({ count, source: [source] }) : []
  }

  /** Prepares the pictures one after another, since a phone has no memory for nine large photos at once. */
  async function filesOf(paths: string[]) {
    const files: PictureFile[] = []
    for (const path of paths) files.push(await fileToSend(path, kinds))
    return files
  }

  /**
   * Gives at most `count` pictures, and none if the passenger gives up or the phone fails. With `isDirect` the phone
   * asks for everything itself.
   */
  async function choose(count = 1, { isDirect = false } = {}): Promise<PictureFile[]> {
    const isAsked = !isDirect && !isWeb && systemInfo().platform === 'android'
    const paths = await (isAsked ? chooseOnAndroid(count) : chooseDirectly(count)).catch(async (failure) => {
      if (failure instanceof SourceRefused)
        await offerSettings(failure.source, isAsked ? ownWords() : translatedWords())
      return []
    })
    if (paths.length === 0) return []
    const files = await withIndicator(() => filesOf(paths.slice(0, count))).catch(() => [])
    if (paths.length > count) alert(ownWords().limit)
    return files
  }

  return { choose, isExplaining: readonly(isExplaining) }
}
