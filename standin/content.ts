/*
 * Serves the feed from one list of stored items in `world.content`, which the routes filter to
 * read and change in place to write. Likes, comments, signatures and new posts therefore show in
 * the next answer. Lists and single items leave through `answerOf`, which works out the counts and
 * the dealer's own like from the stored people and comments. Whatever belongs to the dealer is
 * recognised by his `staffUser`.
 */
import type { Context, Hono } from 'hono'
import { absolute, formOf, ok, pageOf, refuse } from './answers'
import { newPost, type StoredItem } from './contentData'
import { keep, shownAt } from './uploads'
import type { World } from './world'

/**
 * The button id that marks an item as a policy. It has to match the `chips` of the sample
 * policies.
 */
const POLICIES = 12
const SHARE = 4

/** The content feed: its items with their likes, comments, shares and signatures. */
export function contentRoutes(main: Hono, world: World) {
  const { content, dealer } = world
  // Ids are compared as text, because one sample notice has the number 1002 as its id while a
  // query always brings text.
  const find = (id: unknown) => content.items.find((one) => String(one.id) === String(id))
  // Fits items and likers alike, since both carry a `userId`.
  const isHis = (one: { userId?: string }) => one.userId === dealer.staffUser

  // Takes the likers, comments and read mark out of the item, so that they leave only in the form
  // the app expects. Counts are never stored, so they can't drift from the lists.
  const answerOf = (context: Context, { likers, comments, isRead, ...item }: StoredItem) => ({
    ...item,
    fileUrl: item.fileUrl && absolute(context, item.fileUrl),
    read: isRead ? '1' : '0',
    islike: likers.some(isHis) ? 1 : 0,
    likeCounts: likers.length,
    commentsCounts: comments.length,
    praisePeople: likers,
  })

  function list(context: Context, items: StoredItem[]) {
    const { rows, ...page } = pageOf(items, context.req.query())
    return ok(context, { rows: rows.map((row) => answerOf(context, row)), ...page })
  }

  /** Answers with an item, and marks it as read. */
  function open(context: Context) {
    const item = find(context.req.query('id'))
    if (!item) return refuse(context, '内容不存在')
    // The unseen count has to be lowered before the mark is set, so that only the first opening
    // counts. It stops at 0.
    if (!item.isRead) world.unseenContent = Math.max(0, world.unseenContent - 1)
    item.isRead = true
    return ok(context, answerOf(context, item))
  }

  async function recordBrowsing(context: Context) {
    const { contentId } = await context.req.json()
    const item = find(contentId)
    if (item) item.lookCounts++
    return ok(context)
  }

  main.get('/content/show/contents', (context) => {
    const { tag, contentTag = '' } = context.req.query()
    const chip = Number(tag)
    // Button 1 takes each published item that isn't a policy, and other buttons only items that
    // list their id. Posts with a status of 0 or 2 stay out, and without a `tag` nothing matches,
    // as the number is NaN. `contentTag` is text to look for in the title.
    const shown = content.items.filter(
      ({ chips, contentTotal = '', status }) =>
        Number(status) === 1 &&
        !chips.includes(POLICIES) &&
        (chip === 1 || chips.includes(chip)) &&
        contentTotal.includes(contentTag),
    )
    return list(context, shown)
  })
  main.get('/system/acs/app/contents', (context) => {
    const { contentTitle = '' } = context.req.query()
    return list(
      context,
      content.items.filter(
        ({ chips, contentTotal = '' }) => chips.includes(POLICIES) && contentTotal.includes(contentTitle),
      ),
    )
  })
  // The status isn't checked here, so the dealer also sees his posts that the feed holds back.
  main.get('/content/myContents', (context) => list(context, content.items.filter(isHis)))
  main.get('/content/likeContents', (context) =>
    list(
      context,
      content.items.filter(({ likers }) => likers.some(isHis)),
    ),
  )

  main.get('/content/myLablePath', (context) => ok(context, 'label/expert.png'))
  main.get('/content/likeCount', (context) =>
    ok(
      context,
      content.items.filter(isHis).reduce((sum, { likers }) => sum + likers.length, 0),
    ),
  )
  main.get('/content/browseCount', (context) =>
    ok(
      context,
      content.items.filter(isHis).reduce((sum, { lookCounts }) => sum + lookCounts, 0),
    ),
  )

  // Policies have paths of their own but lie in the same list, so both pairs of routes share their
  // handlers.
  main.get('/content/info', open)
  main.get('/system/acs/info', open)
  main.post('/content/insertbrowserecords', recordBrowsing)
  main.post('/system/acs/insertbrowserecords', recordBrowsing)
  main.get('/content/classify', (context) =>
    ok(context, [
      { id: 1, classify: '推荐' },
      { id: 2, classify: '经验' },
      { id: 3, classify: '新品' },
      { id: 9, classify: '反馈' },
      { id: 10, classify: '共创' },
      { id: POLICIES, classify: '政策' },
    ]),
  )
  main.get('/content/search', (context) =>
    ok(
      context,
      content.searches.map((text) => ({ content: text })),
    ),
  )
  // Suggests titles that contain the typed text. The sample titles repeat, so the set removes
  // doubles, and items without a title are dropped.
  main.get('/content/total', (context) => {
    const { contentTotal = '' } = context.req.query()
    const titles = content.items.map((item) => item.contentTotal ?? '')
    const found = [...new Set(titles)].filter((title) => title && title.includes(contentTotal))
    return ok(
      context,
      found.slice(0, 20).map((text) => ({ content: text })),
    )
  })

  // Works as a switch: a second call takes the like back. That case is answered through `refuse`
  // with 2, which lets the caller tell it from a new like.
  main.post('/content/insertlike', async (context) => {
    const { contentId, userName } = await context.req.json()
    const item = find(contentId)
    if (!item) return refuse(context, '内容不存在')
    const wasLiked = item.likers.some(isHis)
    item.likers = wasLiked
      ? item.likers.filter((one) => !isHis(one))
      : [{ id: `like-${contentId}`, userId: dealer.staffUser, userName }, ...item.likers]
    return wasLiked ? refuse(context, '已取消点赞', 2) : ok(context)
  })
  main.get('/content/praises', (context) => ok(context, find(context.req.query('contentId'))?.likers ?? []))

  main.get('/content/comments', (context) => {
    const item = find(context.req.query('contentId'))
    return ok(context, pageOf(item?.comments ?? [], context.req.query()).rows)
  })
  main.post('/content/insertcomments', async (context) => {
    const { contentId, fromUserId, comment, userName, userPhoto, toUserName, fatherCommentId } =
      await context.req.json()
    const item = find(contentId)
    if (!item) return refuse(context, '内容不存在')
    if (/加微信/.test(comment)) return refuse(context, '评论中含有不允许的内容')
    const id = `${contentId}-new-${Date.now()}`
    const written = { id, userName, avatar: userPhoto, comment, fatherCommentId, toUserName }
    // New comments go to the front. The writer's number is stored as a number, and the deletion
    // below turns it back into text to compare it.
    item.comments.unshift({
      ...written,
      fromUserId: Number(fromUserId),
      labelPath: null,
      createTime: '刚刚',
    })
    return ok(context)
  })
  main.post('/content/delComments', async (context) => {
    const { id, contentId } = await formOf(context)
    const item = find(contentId)
    const comment = item?.comments.find((one) => one.id === id)
    // An unknown item, an unknown comment and someone else's comment all end here, since a missing
    // writer becomes the text 'undefined'.
    if (!item || String(comment?.fromUserId) !== dealer.staffUser) return refuse(context, '不能删除此评论')
    item.comments = item.comments.filter((one) => one !== comment)
    return ok(context)
  })

  main.post('/content/reportContent', (context) => ok(context))
  main.post('/content/insertshare', (context) => ok(context))
  main.post('/content/addcount', async (context) => {
    const { id, contentType } = await formOf(context)
    const item = find(id)
    // Other types are accepted too, but change no count.
    if (item && Number(contentType) === SHARE) item.shareCounts++
    return ok(context)
  })

  main.post('/content/notice/sign', async (context) => {
    const { file, contentsId } = await context.req.parseBody()
    const item = find(contentsId)
    if (!item || !(file instanceof File)) return refuse(context, '签字失败')
    item.signUrl = shownAt(keep(world, file))
    // The notice in `world` has its own `signUrl`, so it is signed along with the item of the same
    // id.
    if (world.notice?.id === item.id) world.notice.signUrl = item.signUrl
    return ok(context)
  })

  // Puts the post at the front with status 0 from `newPost`, so it shows among the dealer's own
  // posts but not in the feed. The id comes from the length of the list, which only grows here:
  // with the 41 sample items, the first is 'own-41'.
  function publish(post: Record<string, string>, media: Partial<StoredItem>) {
    const { userId, userType, userName, userPhoto, contentTotal, contentDesc, contentType } = post
    const author = { userId, userType, userName, avatar: userPhoto }
    const id = `own-${content.items.length}`
    content.items.unshift(
      newPost(id, { ...author, contentTotal, contentDesc, contentType: Number(contentType), ...media }),
    )
  }
  main.post('/content/insertfacsimile', async (context) => {
    const post = await context.req.json()
    if (/加微信/.test(post.contentTotal)) return refuse(context, '包含非法信息')
    // `contentPath` is a list with commas. Splitting an empty text gives one empty entry, which
    // the filter removes.
    publish(post, { contentPaths: (post.contentPath ?? '').split(',').filter(Boolean) })
    return ok(context)
  })
  main.post('/content/insertcontents', async (context) => {
    const { file, ...post } = await context.req.parseBody<Record<string, string>>()
    const url = shownAt(keep(world, file as unknown as File))
    // Without this mark the call only stores the file and answers with its address.
    if (post.isInsertion === '1') publish(post, { contentPath: url })
    return ok(context, url)
  })

  main.get('/product/v1/getVedioShopInfo', (context) => {
    // Without a code the answer is an empty list, not all goods.
    const code = context.req.query('goodsCode')
    return ok(
      context,
      world.goods.filter((one) => code && one.code === code),
    )
  })
}
