import { onScopeDispose, shallowReactive, watch } from 'vue'

interface Layer {
  /** Called by the back key. Without `close` the layer stays open, and the back key does nothing meanwhile. */
  close?: () => void
}

/** The layers that lie over one page, or over the whole app, the topmost last. */
export class Layers {
  private readonly open = shallowReactive<Layer[]>([])

  get top(): Layer | undefined {
    return this.open[this.open.length - 1]
  }

  add(layer: Layer): () => void {
    this.open.push(layer)
    return () => {
      const at = this.open.indexOf(layer)
      if (at >= 0) this.open.splice(at, 1)
    }
  }

  /** Closes the topmost layer if it can be closed. If there was any layer, the answer is true. */
  closeTop(): boolean {
    const { top } = this
    top?.close?.()
    return top !== undefined
  }
}

export const appLayers = new Layers()

/** Adds a layer to `layers` for as long as `isOpen` gives true. */
export function watchLayer(layers: Layers, isOpen: () => boolean, close?: () => void) {
  let remove: (() => void) | undefined
  const drop = () => {
    remove?.()
    remove = undefined
  }
  watch(
    isOpen,
    (open) => {
      drop()
      if (open) remove = layers.add({ close })
    },
    { immediate: true, flush: 'sync' },
  )
  onScopeDispose(drop)
}
