/*
 * Lists the dealer's suggestions with the maker's answers, and saves new ones with or without
 * files. New entries go to the front of `world.suggestions`, so the latest stays first. A text
 * alone takes one request, while files come one per request, and each answer returns the address
 * that the sender must pass on in `imgUrls` with the last one.
 */
import type { Hono } from 'hono'
import type { FeedbackAnswer, FeedbackHistoryItem } from '@/features/suggestions/suggestions'
import { addDays, dayText, nowText } from '@/app/dates'
import { today } from '@/platform/clock'
import { ok, pageOf, refuse } from './answers'
import { keep, shownAt } from './uploads'
import type { World } from './world'

const texts = [
  '希望25公斤的袋子加一条拉线，现在不好拆封',
  '特一粉的到货时间能不能提前一天通知？',
  '挂面的外箱受潮后容易破，建议换厚一点的纸箱',
  '什么时候能有5公斤的饺子粉？',
]
const replies = [
  ['小麦', '您好，新包装正在试用，预计下个月发货。'],
  ['王工', '拉线的位置会在袋口左侧。'],
  ['小麦', '感谢您的建议，已为您申请样品。'],
]

/** More suggestions than one page shows. They have three answers, one or none. One suggestion has pictures. */
export const sampleSuggestions = (): FeedbackHistoryItem[] =>
  Array.from({ length: 10 }, (_, at) => {
    // `at` is the last digit of the seconds, so the times are valid for at most ten suggestions.
    // Suggestion 1 is 9 days old and its answer 8.
    const ago = (days: number) => `${dayText(addDays(today(), -days))} 09:12:3${at}`
    const answer = replies.slice(0, [3, 1, 0][at % 3]).map(([name, contentDesc]): FeedbackAnswer => ({
      name,
      contentDesc,
      userPhoto: '',
      time: ago(7 * at + 1),
    }))
    const pictures = ['goods/02010100.png', 'banner/flour.png'].map((path) => ({
      url: `/sample/images/${path}`,
      type: 'image' as const,
    }))
    return {
      time: ago(7 * at + 2),
      contentDesc: texts[at % texts.length],
      imgUrls: at === 2 ? pictures : undefined,
      answer,
    }
  })

/** The dealer's suggestions to the maker. Files are uploaded one by one, and the last upload saves the suggestion. */
export function suggestionRoutes(main: Hono, world: World) {
  main.get('/disclosed/getTeaseByPhone', (context) =>
    ok(context, pageOf(world.suggestions, context.req.query()).rows),
  )
  main.post('/disclosed/save', async (context) => {
    const { contentDesc } = await context.req.json()
    if (!contentDesc) return refuse(context, '内容为空')
    world.suggestions.unshift({ time: nowText(), contentDesc })
    return ok(context)
  })
  main.post('/disclosed/insertcontents', async (context) => {
    const form = await context.req.parseBody<Record<string, string>>()
    const url = shownAt(keep(world, form.file as unknown as File))
    const isVideo = form.contentType === '1'
    // A video saves the suggestion at once, whatever `isCanSave` says. Other uploads before the
    // last are just stored.
    if (isVideo || form.isCanSave === 'true') {
      // Splitting an empty text gives one empty entry, which the filter drops. With `a,b` in
      // `imgUrls`, a final picture makes three images, and a video makes two images followed by
      // the video.
      const pictures = [...form.imgUrls.split(',').filter(Boolean), ...(isVideo ? [] : [url])]
      const imgUrls: FeedbackHistoryItem['imgUrls'] = pictures.map((one) => ({ url: one, type: 'image' }))
      if (isVideo) imgUrls.push({ url, type: 'video' })
      world.suggestions.unshift({ time: nowText(), contentDesc: form.contentDesc, imgUrls })
    }
    return ok(context, url)
  })
}
