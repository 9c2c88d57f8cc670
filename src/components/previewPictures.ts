import { createApp } from 'vue'
import { toast } from '@/platform/feedback'
import { topPage } from '@/platform/pages'

let isOpen = false

/** Shows pictures over the whole app, beginning with the one at `start`. The dealer can swipe through them and zoom. */
export const previewPictures = (urls: string[], start = 0) => preview(urls, start)

/**
 * Shows pictures that the app has made, so that the dealer can save them or send them on. The preview opens only if
 * `isWanted` still gives true once its code has loaded. The addresses of the pictures are released afterwards.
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
    // The dealer may have gone to another page meanwhile. He doesn't want the pictures there.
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
