import type { Plugin } from 'vite'

const LENGTH = /(?<![\w.-])(-?\d*\.?\d+)rpx\b/g

/** 710rpx becomes calc(var(--rpx) * 710), in styles, templates and scripts alike. */
function convertRpx(code: string): string {
  return code.replace(LENGTH, 'calc(var(--rpx) * $1)')
}

export function rpx(): Plugin {
  return {
    name: 'rpx',
    enforce: 'pre',
    transform(code, id) {
      const file = id.split('?')[0] ?? ''
      if (file.includes('/node_modules/') || !/\.(vue|css|ts)$/.test(file) || !code.includes('rpx')) return null
      return { code: convertRpx(code), map: null }
    },
  }
}
