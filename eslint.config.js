/*
 * Lints the project, and turns the order of the source folders into import bans. `layers` names
 * for each group of folders the import paths that stand above it, `imports` makes the options of
 * `no-restricted-imports` from such a list, and the exported config adds one entry per layer.
 * Further entries keep code outside `src/platform` from browser globals such as `fetch`. Entries
 * are applied from top to bottom, and a later one overrides an earlier one for the same rule and
 * file.
 */
import vue from 'eslint-plugin-vue'
import tseslint from 'typescript-eslint'

/**
 * Features and screens get exactly this list, so a screen can't import another screen through `@/`
 * either.
 */
const screens = ['@/pages/*', '@/firstPages/*', '@/secondPages/*']

// Imports point one way: platform <- app, settings <- components <- features <- screens.
const layers = [
  {
    files: ['src/platform/**'],
    above: ['@/app/*', '@/settings', '@/settings/*', '@/components/*', '@/features/*', ...screens],
  },
  { files: ['src/app/**', 'src/settings/**'], above: ['@/components/*', '@/features/*', ...screens] },
  { files: ['src/components/**'], above: ['@/features/*', ...screens] },
  { files: ['src/features/**', 'src/pages/**', 'src/firstPages/**', 'src/secondPages/**'], above: screens },
]

const imports = (above) => [
  'error',
  {
    patterns: [
      { group: ['../*'], message: 'Name the folder: "@/…".' },
      { group: ['@standin/*'], message: 'The stand-in server is no part of the app.' },
      { group: above, message: 'Imports point one way; see docs/architecture.md.' },
    ],
    paths: [
      {
        name: 'vant',
        importNames: ['showToast', 'showLoadingToast', 'showDialog', 'showConfirmDialog', 'showNotify'],
        message: 'Use platform/feedback.ts.',
      },
      {
        name: 'vant',
        importNames: ['Popup', 'ActionSheet', 'Dialog', 'Overlay', 'Toast', 'List', 'PullRefresh', 'NavBar'],
        message: 'The app has its own in components/: SheetDialog, PickerSheet, PagedList, TitleBar.',
      },
    ],
  },
]

/**
 * The two promise rules need type information, so they stand in the entry that sets
 * `projectService`. The exception for `RichText.vue` must stay below the entry that forbids
 * `v-html`, or it has no effect.
 */
export default tseslint.config(
  { ignores: ['dist', 'dist-bench'] },
  ...tseslint.configs.recommended,
  ...vue.configs['flat/essential'],
  {
    files: ['src/**/*.ts', 'src/**/*.vue'],
    languageOptions: {
      parserOptions: { parser: tseslint.parser, projectService: true, extraFileExtensions: ['.vue'] },
    },
    rules: {
      // A question to the dealer is a promise: in a condition without `await` it would always count as a yes.
      '@typescript-eslint/no-misused-promises': ['error', { checksVoidReturn: false }],
      '@typescript-eslint/no-floating-promises': 'error',
    },
  },
  {
    rules: {
      'no-undef': 'off',
      'vue/multi-word-component-names': 'off',
      'vue/no-v-html': 'error',
      '@typescript-eslint/no-unused-vars': 'off',
    },
  },
  ...layers.map(({ files, above }) => ({ files, rules: { 'no-restricted-imports': imports(above) } })),
  {
    files: ['src/**'],
    ignores: ['src/platform/**'],
    rules: {
      'no-restricted-globals': [
        'error',
        ...[
          'fetch',
          'XMLHttpRequest',
          'localStorage',
          'sessionStorage',
          'alert',
          'confirm',
          'history',
          'setTimeout',
          'setInterval',
        ].map((name) => ({
          name,
          message: 'The phone, the network and the clock are reached through platform/.',
        })),
      ],
      'no-restricted-properties': [
        'error',
        ...['toISOString', 'toJSON', 'getUTCDate'].map((property) => ({
          property,
          message: "The app's day is the local one: use app/dates.ts.",
        })),
        ...['setTimeout', 'setInterval'].map((property) => ({
          object: 'window',
          property,
          message: 'Use platform/clock.ts.',
        })),
      ],
    },
  },
  { files: ['src/components/RichText.vue'], rules: { 'vue/no-v-html': 'off' } },
)
