import { toast, whileDownloading } from '@/platform/feedback'
import { download } from '@/platform/http'
import { topPage } from '@/platform/pages'
import { phone } from '@/platform/phone'

const kinds = ['pdf', 'doc', 'docx', 'xls', 'xlsx', 'ppt', 'pptx']

/** The ending of the file name in an address, in small letters. */
export const endingOf = (url: string) => /\.(\w+)(?:[?#]|$)/.exec(url)?.[1].toLowerCase() ?? ''

/** Whether the phone has a viewer for the file at this address. */
export const isDocument = (url: string) => kinds.includes(endingOf(url))

/** The phone keeps the file under this name. Only the ending is taken from the address. */
const nameOf = (url: string) =>
  `document.${[...kinds, 'jpg', 'jpeg', 'png'].includes(endingOf(url)) ? endingOf(url) : 'pdf'}`

/** Downloads a document and shows it in the system's viewer, unless the dealer has left the page by then. */
export async function openDocument(url: string) {
  const page = topPage.value
  const isShown = await whileDownloading(async () => {
    if (!/^https?:\/\//i.test(url)) return false
    const file = await download(url)
    if (file.lost || file.statusCode !== 200) return false
    if (topPage.value !== page) return true
    return phone.openDocument(file.path, nameOf(url)).then(
      () => true,
      () => false,
    )
  })
  if (!isShown) toast('文件加载失败')
}
