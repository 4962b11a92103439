import { readdirSync } from 'node:fs'
import { createTypeScriptImportResolver } from 'eslint-import-resolver-typescript'
import importX from 'eslint-plugin-import-x'
import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'
import vueParser from 'vue-eslint-parser'
import { lateOpening } from './build/lateOpening.js'

/** The layers of `src/`, the lowest first. Each may import from the layers below it, never from those above. */
const layers = [
  ['platform'],
  ['locale'],
  ['shell'],
  ['common'],
  ['store', 'map'],
  ['features'],
  ['components'],
  ['pages', 'pagesMall', 'pagesPublic', 'pagesStatic', 'pagesTravel', 'pagesOrder'],
]
const zones = layers.flatMap((folders, layer) => {
  const above = layers.slice(layer + 1).flat()
  return above.length === 0
    ? []
    : folders.map((folder) => ({
        target: `./src/${folder}`,
        from: above.map((name) => `./src/${name}`),
        message: 'Imports point downwards only.',
      }))
})

/**
 * The folders of `src/features/` that others build on, the lowest first. Each may import from those before it. A folder
 * that isn't named here may import from all of these, and from no other.
 */
const sharedFeatures = [
  'placing',
  'payment',
  'account',
  'pictures',
  'share',
  'trust',
  'coach',
  'ride',
  'messages',
  'campaigns',
  'travel',
  'order',
  'bridge',
]
const featureZones = readdirSync('src/features').map((folder) => {
  const place = sharedFeatures.indexOf(folder)
  const below = place < 0 ? sharedFeatures : sharedFeatures.slice(0, place)
  return {
    target: `./src/features/${folder}`,
    from: './src/features',
    except: [folder, ...below].map((name) => `./${name}`),
    message: 'The list in eslint.config.js says which features build on which.',
  }
})

/** The types know these, but the oldest phones that the app runs on don't. */
const tooYoung = [
  ['URL', 'canParse'],
  ['URL', 'parse'],
  ['AbortSignal', 'any'],
  ['Promise', 'withResolvers'],
  ['Object', 'groupBy'],
  ['Map', 'groupBy'],
]

export default ts.config(
  {
    ignores: ['dist', 'node_modules', '.sandbox', 'test-results', 'playwright-report', 'release', '**/*.local'],
  },
  ...ts.configs.recommended,
  ...vue.configs['flat/recommended'],
  {
    files: ['**/*.{ts,vue,js,mjs}'],
    plugins: { 'import-x': importX },
    languageOptions: {
      parser: vueParser,
      parserOptions: { parser: ts.parser, extraFileExtensions: ['.vue'], sourceType: 'module' },
    },
    settings: {
      'import-x/resolver-next': [createTypeScriptImportResolver({ alwaysTryTypes: true })],
      'import-x/parsers': { '@typescript-eslint/parser': ['.ts'], 'vue-eslint-parser': ['.vue'] },
    },
    rules: {
      'import-x/no-restricted-paths': ['error', { zones: [...zones, ...featureZones] }],
      'import-x/no-cycle': 'error',
      'import-x/order': [
        'error',
        {
          groups: ['builtin', 'external', 'internal', 'parent', 'sibling', 'index'],
          pathGroups: [{ pattern: '@/**', group: 'internal' }],
          pathGroupsExcludedImportTypes: ['builtin'],
          alphabetize: { order: 'asc', caseInsensitive: true },
          'newlines-between': 'never',
        },
      ],
      '@typescript-eslint/no-explicit-any': 'error',
      'no-restricted-imports': [
        'error',
        { name: 'vue', importNames: ['defineAsyncComponent'], message: 'lateComponent tries a lost file again.' },
      ],
      'max-depth': ['error', 3],
      'vue/v-bind-style': ['error', 'shorthand', { sameNameShorthand: 'always' }],
      // Line breaks and tag names are a matter of taste; the qv- components are named after their tags.
      'vue/multi-word-component-names': 'off',
      'vue/max-attributes-per-line': 'off',
      'vue/singleline-html-element-content-newline': 'off',
      'vue/html-self-closing': 'off',
      'vue/html-closing-bracket-newline': 'off',
      'vue/html-indent': 'off',
      'vue/first-attribute-linebreak': 'off',
      'vue/multiline-html-element-content-newline': 'off',
      'vue/require-default-prop': 'off',
      'vue/attributes-order': 'off',
      'vue/component-definition-name-casing': 'off',
    },
  },
  {
    files: ['src/**/*.{ts,vue}'],
    plugins: { quvano: { rules: { 'late-opening': lateOpening } } },
    rules: {
      'quvano/late-opening': 'error',
      'no-restricted-syntax': [
        'error',
        {
          selector:
            "CallExpression[callee.name='onShow'] > :matches([name=/^(re)?load$/], [property.name=/^(re)?load$/])",
          message: 'onShowOrChange also loads after a change that ends late.',
        },
      ],
      'no-restricted-properties': [
        'error',
        ...tooYoung.map(([object, property]) => ({ object, property, message: 'iOS 16.4 or Chrome 111 lacks it.' })),
      ],
    },
  },
)
