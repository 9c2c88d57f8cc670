/// <reference types="vite/client" />

declare module '*.vue' {
  import type { Component } from 'vue'
  // Plain TypeScript sees each `.vue` import as this general component type.
  const component: Component
  export default component
}
