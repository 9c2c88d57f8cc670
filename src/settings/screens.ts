import type { Component } from 'vue'

/** The code of every page but the home tab's, by its file. */
export const screens = import.meta.glob<{ default: Component }>([
  '/src/{pages,firstPages,secondPages}/**/*.vue',
  '/src/components/check-update/upgrade-popup.vue',
  '!/src/pages/indexproduct/indexproduct.vue',
])
