import { createApp } from 'vue'
import { toast } from '@/platform/feedback'

let isOpen = false

/** Shows pictures over the whole app, beginning with the one at `start`: to swipe through and to zoom. */
export async function previewPictures(urls: string[], start = 0) {
  if (isOpen || !urls.length) return
  isOpen = true
  try {
    const { default: PicturePreview } = await import('@/components/PicturePreview.vue')
    const host = document.createElement('div')
    document.getElementById('app')!.append(host)
    const preview = createApp(PicturePreview, {
      urls,
      start,
      onClosed() {
        preview.unmount()
        host.remove()
        isOpen = false
      },
    })
    preview.mount(host)
  } catch (error) {
    console.error(error)
    isOpen = false
    toast('图片加载失败')
  }
}
