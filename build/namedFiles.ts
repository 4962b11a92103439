import type { Plugin } from 'vite'

/** The name of a file in `assets/`, as programs, stylesheets and pages write it. */
const NAME = /(?:\.|["'`(/]assets)\/([\w.-]+\.[a-z]\w+)/g

/** Stops a build in which a file names another one that isn't there. Each open app would ask for it again and again. */
export const namedFiles = (): Plugin => ({
  name: 'named-files',
  apply: 'build',
  enforce: 'post',
  generateBundle: {
    order: 'post',
    handler(_, bundle) {
      for (const file of Object.values(bundle)) {
        if (!/\.(js|css|html)$/.test(file.fileName)) continue
        const content = String(file.type === 'chunk' ? file.code : file.source)
        for (const [, name] of content.matchAll(NAME))
          if (!(`assets/${name}` in bundle)) this.error(`${file.fileName} names assets/${name}, which isn't there`)
      }
    },
  },
})
