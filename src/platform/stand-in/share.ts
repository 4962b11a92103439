import type { Card } from '../share'
import { ask, inOtherApp, say } from './dialog'
import { canOpen } from './otherApps'

const targets: Record<Card['target'], () => string> = {
  friends: () => say('微信 · 傳送給朋友', 'WeChat · Send to a friend'),
  moments: () => say('微信 · 分享到朋友圈', 'WeChat · Share to Moments'),
  miniProgram: () => say('微信 · 傳送小程序', 'WeChat · Send a mini program'),
  system: () => say('分享', 'Share'),
}

export async function shareCard({ target, title, summary, href, miniProgram }: Card): Promise<void> {
  if (target !== 'system' && !canOpen('weixin:')) throw new Error("WeChat isn't installed")
  const text = [title, summary, miniProgram?.path ?? href].filter(Boolean).join('\n')
  const choices = { send: say('傳送', 'Send'), cancel: say('取消', 'Cancel') }
  const { choice } = await inOtherApp(() => ask({ title: targets[target](), text, choices, cancel: 'cancel' }))
  if (choice === 'cancel') throw new Error('The person has cancelled')
}
