import { happen } from '../standIn'
import { ask, say } from './dialog'

/** Shows that the app has ended. Resolves when the person opens it again. */
export async function showClosed(): Promise<void> {
  happen({ background: true })
  await ask({
    title: say('Quvano 已關閉', 'Quvano is closed'),
    choices: { open: say('再次開啟', 'Open again') },
    isOpaque: true,
  })
}
