import { handBackEach } from '@/app/changes'
import {
  ARTICLE,
  changeOf,
  POST,
  VIDEO,
  type ContentChange,
  type ContentItem,
} from '@/features/content/content'
import { openPage } from '@/platform/pages'

type OnChange = (change: ContentChange) => void

const articlePage = 'firstPages/content/imageText/imageText'
const postPage = 'firstPages/content/contentinfo/contentinfo'
const videoPage = 'firstPages/content/videoinfo/videoinfo'

/** Opens an item of a list on the page of its type. `onChange` gets the new counts whenever they change there. */
export function openItem(item: ContentItem, index: number, onChange: OnChange) {
  const type = Number(item.contentType)
  const query = { contentid: item.id, arrindex: index }
  const results = { change: onChange }
  if (type === VIDEO) void openPage(videoPage, { videoInfo: item, arrindex: index }, results)
  if (type === ARTICLE) void openPage(articlePage, query, results)
  if (type === POST) void openPage(postPage, { ...query, userId: item.userId }, results)
}

/** Opens a policy of the maker. It shows as a video with a watermark, even if its type says something else. */
export const openPolicy = (item: ContentItem, index: number, onChange: OnChange) =>
  openPage(videoPage, { videoInfo: item, arrindex: index, water: 'true' }, { change: onChange })

/** The page of an item calls this, to keep the item's row up to date in the list that opened the page. */
export const handBackChanges = (item: () => ContentItem | undefined) =>
  handBackEach('change', () => {
    const shown = item()
    return shown && changeOf(shown)
  })
