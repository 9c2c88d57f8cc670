import { createApp } from 'vue'
import { toast } from '@/platform/feedback'
import { topPage } from '@/platform/pages'

let isOpen = false

/** Shows pictures over the whole app, beginning with the one at `start`: to swipe through and to zoom. */
export const previewPictures = (urls: string[], start = 0) => preview(urls, start)

/**
 * Shows pictures that the app has made, if they are still wanted by then: the dealer can keep them or send them on. They
 * are let go of afterwards.
 */
export const previewMadePictures = (urls: string[], isWanted: () => boolean) =>
  preview(urls, 0, true, isWanted)

async function preview(urls: string[], start: number, isMade = false, isWanted = () => true) {
  if (isOpen || !urls.length) return
  isOpen = true
  const page = topPage.value
  let uncover: (() => void) | undefined
  const letGo = () => {
    isOpen = false
    uncover?.()
    if (isMade) urls.forEach((url) => URL.revokeObjectURL(url))
  }
  try {
    const { default: PicturePreview } = await import('@/components/PicturePreview.vue')
    // Over the next page nobody asked for them.
    if (topPage.value !== page || !isWanted()) return letGo()
    uncover = page?.cover()
    const host = document.createElement('div')
    document.getElementById('app')!.append(host)
    const preview = createApp(PicturePreview, {
      urls,
      start,
      isMade,
      onClosed() {
        preview.unmount()
        host.remove()
        letGo()
      },
    })
    preview.mount(host)
  } catch (error) {
    console.error(error)
    letGo()
    toast('图片加载失败')
  }
}
