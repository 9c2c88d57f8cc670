/*
 * Answers the requests of the home tab from the shared `world`. Handlers look up its fields at
 * each request, so a change made through other routes shows in the next answer. Only signing off a
 * notice writes here.
 */
import type { Hono } from 'hono'
import { ok, refuse } from './answers'
import type { World } from './world'

/** What the home tab asks for beside its goods: banners, the notice that is due, unread counts, the dealer's level. */
export function homeRoutes(main: Hono, world: World) {
  main.get('/orderAssistant/v1/insert/slideshow', (context) => ok(context, world.banners))
  main.post('/orderAssistant/v1/jumpHtmlByCustLevel', (context) => {
    const { isAbleHtml, showHtml } = world.dealer
    return ok(context, { isAbleHtml, showHtml })
  })
  main.get('/certificate/judgeSanLunCar', (context) => context.json(world.hasTricycle))

  main.get('/content/notice', (context) =>
    world.notice ? ok(context, world.notice) : refuse(context, '没有需要签字的公告'),
  )
  main.post('/content/notice/signNotNeed', async (context) => {
    const { contentsId } = await context.req.json()
    // The due notice and the content list are both searched, since either may hold the id. All
    // matches change, so the two places stay in step.
    const notices = [world.notice, ...world.content.items].filter((one) => one?.id === contentsId)
    if (!notices.length) return refuse(context, '公告不存在')
    for (const notice of notices) notice!.signUrl = '否'
    return ok(context)
  })
  main.get('/content/nonLookCount', (context) => ok(context, world.unseenContent))
  main.get('/msg/getContentNow', (context) => {
    const unread = world.threads.filter(({ countNum }) => countNum > 0)
    // Without unread threads the first thread is sent, so the list is empty only if there are no
    // threads.
    return ok(context, unread.length ? unread : world.threads.slice(0, 1))
  })
}
