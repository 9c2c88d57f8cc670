import vue from 'eslint-plugin-vue'
import tseslint from 'typescript-eslint'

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
    ],
  },
]

export default tseslint.config(
  { ignores: ['dist', 'dist-bench'] },
  ...tseslint.configs.recommended,
  ...vue.configs['flat/essential'],
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: tseslint.parser } },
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
        ...['fetch', 'XMLHttpRequest', 'localStorage', 'sessionStorage', 'alert', 'confirm', 'history'].map(
          (name) => ({
            name,
            message: 'The phone and the network are reached through platform/.',
          }),
        ),
      ],
    },
  },
  { files: ['src/components/RichText.vue'], rules: { 'vue/no-v-html': 'off' } },
)
