/*
 * Keeps one item's comments together with the text being written, the comment being answered and
 * the comment that was pressed. `load` fills the list for an item id, while the other steps read
 * the current item through `item()`, so the caller has to load again when that item changes.
 * Sending and deleting also change `commentsCounts` on the item's own record, which `heading`
 * reads.
 */
import { computed, reactive, toRefs } from 'vue'
import { commentOnce } from '@/app/commentOnce'
import { copy } from '@/app/copy'
import { isGone } from '@/app/deletion'
import { globalData, isIos } from '@/app/globalData'
import { usePagedList } from '@/app/pagedList'
import { eachOnce } from '@/app/records'
import { usePageLog } from '@/app/remoteLog'
import { mainServer, showFailure } from '@/app/servers'
import { useSubmit } from '@/app/submit'
import type { ContentComment, ContentItem } from '@/features/content/content'
import type { ContentPage } from '@/features/content/contentPages'
import { askToReport, sendReport } from '@/features/content/report'
import { contentUser, itemFields } from '@/features/content/useReactions'
import { toast } from '@/platform/feedback'
import { settings } from '@/settings'

/** The comments on an item: to read, answer, write, copy, delete and report. Call `load` for each item. */
export function useComments(item: () => ContentItem, page: ContentPage, place: () => unknown = () => '') {
  const log = usePageLog(page.label, page.logForm)

  const state = reactive({
    text: '',
    /** The comment that the dealer answers. If there is none, he writes to the author of the item. */
    answered: undefined as ContentComment | undefined,
    /** The comment that the dealer has pressed long. */
    pressed: undefined as ContentComment | undefined,
  })
  const placeholder = computed(() =>
    state.answered ? `回复 ${state.answered.userName ?? ''}:` : '说点什么...',
  )
  const heading = computed(() => {
    const { commentsCounts } = item()
    return commentsCounts > 0 ? `${commentsCounts}条评论` : '快来抢占沙发吧'
  })
  // Only the comment's id is turned into text, so `staffUser` has to be a string for this strict
  // comparison to match.
  const isOwn = (comment: ContentComment) => String(comment.fromUserId) === globalData.dealerUser.staffUser

  // Shared by the list and by the `read` step of sending, so both get first pages of the same
  // size.
  const askForPage = (pageNo: number, contentId: ContentItem['id']) =>
    mainServer.get('/content/comments', { contentId, pageNo, pageSize: settings.pageSize })

  const list = usePagedList<ContentComment, ContentItem['id']>(
    (pageNo, contentId) => {
      // The first page is logged at each request, later ones only where the page wants it. The
      // `read` step of sending calls `askForPage` directly and so leaves no log entry.
      if (pageNo === 1 || page.logsEveryCommentPage) log('获取评论')
      return askForPage(pageNo, contentId)
    },
    { endsBy: 'shortPage', once: eachOnce },
  )

  // The default is worked out at each call, so `load()` takes the item that is current at that
  // moment.
  function load(id = item().id) {
    state.answered = undefined
    return list.reload(id)
  }

  // Compares ids rather than objects, so the mark survives when a refresh brings new records.
  const isAnswered = ({ id }: ContentComment) => state.answered?.id === id

  /** Begins an answer to a comment, or ends it at a second tap on the comment. Returns whether an answer has begun. */
  function answer(comment: ContentComment): boolean {
    log(page.log.commentTapped)
    // A tap on the dealer's own comment leaves an answer to another comment as it was.
    if (isOwn(comment)) return false
    // Tapping comment 7 begins an answer to it, tapping 8 moves the answer to 8, and tapping 8
    // again ends it.
    state.answered = isAnswered(comment) ? undefined : comment
    return state.answered !== undefined
  }

  const sendComment = commentOnce<ContentComment>()

  const { submit: send, isBusy: isSending } = useSubmit(async () => {
    log(page.log.commentSent)
    // Both values are captured before the request, so that the checks after it can tell what the
    // dealer has changed meanwhile.
    const { text, answered } = state
    if (!text) return toast('您还没有填写评论')
    // Held in a constant because `item()` may return another item once the request is over. The
    // count must rise on the item that got the comment.
    const commented = item()
    const toUserName = answered?.userName ?? ''
    const sent = await sendComment({
      key: [commented.id, answered?.id, text],
      shown: list.rows.slice(0, settings.pageSize),
      read: () => askForPage(1, commented.id),
      // A missing `toUserName` equals the empty one of a comment to the item's author. The same
      // text sent as an answer to a named user therefore doesn't match.
      isSame: (comment) =>
        isOwn(comment) && comment.comment === text && (comment.toUserName ?? '') === toUserName,
      post: () =>
        mainServer.postJson('/content/insertcomments', {
          toUserId: answered ? answered.fromUserId : commented.userId,
          contentId: commented.id,
          fromUserId: globalData.dealerUser.staffUser,
          comment: text,
          ...contentUser(),
          toUserName,
          fatherCommentId: answered?.id ?? '',
          ...itemFields(commented, page),
          arrIndex: place(),
          userId: commented.userId,
        }),
    })
    // Returning here keeps the text and the answered comment, so the dealer can send again.
    if (!sent.ok) return showFailure(sent, '请求出错', { ms: 2500 })
    commented.commentsCounts++
    // If the dealer has typed on while the comment was being sent, his text stays in the field as the next comment.
    if (state.text === text) state.text = ''
    // If the dealer has picked another comment to answer during the request, that choice stays.
    if (state.answered === answered) state.answered = undefined
    await list.refresh()
  })

  function press(comment: ContentComment) {
    log(page.log.commentPressed)
    state.pressed = comment
  }

  async function copyComment(comment: ContentComment) {
    log('评论-复制')
    state.pressed = undefined
    await copy(comment.comment ?? '')
  }

  async function remove(comment: ContentComment) {
    log('评论-删除')
    state.pressed = undefined
    const commented = item()
    // Lowered before the server answers and raised again on failure: 3 becomes 2, then 3 again.
    commented.commentsCounts--
    const answer = await mainServer.postForm('/content/delComments', {
      id: comment.id,
      contentId: commented.id,
    })
    // `isGone` runs only after a failed answer. The item is compared after that wait, since the
    // list may belong to another item by then.
    const isDeleted =
      answer.ok || ((await isGone(list, ({ id }) => id === comment.id)) && item() === commented)
    if (isDeleted) {
      toast('删除成功', { icon: 'success' })
      state.answered = undefined
    } else {
      commented.commentsCounts++
      showFailure(answer, '删除失败')
    }
    if (answer.ok) await list.refresh()
  }

  async function report(comment: ContentComment) {
    // On other pages the comment stays pressed until the dealer confirms, and remains so if he
    // declines.
    if (page.commentMenu === 'closes') state.pressed = undefined
    if (!(await askToReport())) return
    state.pressed = undefined
    log('评论-举报')
    await sendReport('comment', comment.id)
  }

  /** What can be done with the comment that was pressed. */
  const actions = computed(() => {
    // Each `run` keeps this comment, so it still works after `state.pressed` has been cleared.
    const { pressed } = state
    if (!pressed) return []
    return [
      { label: '复制', run: () => copyComment(pressed) },
      ...(isOwn(pressed) ? [{ label: '删除', run: () => remove(pressed) }] : []),
      ...(isIos() ? [{ label: '举报', run: () => report(pressed) }] : []),
    ]
  })

  function open() {
    log(page.log.commentsOpened)
    return load()
  }

  function close() {
    log(page.log.commentsClosed)
    // A comment being sent isn't affected, since it uses the answered comment captured at its
    // start.
    state.answered = undefined
    // A comment that is being sent stays in the field, since the sending may fail.
    if (page.closingClearsComment && !isSending.value) state.text = ''
  }

  // `toRefs` keeps these members tied to `state`, and the outer `reactive` unwraps them, so
  // callers need no `.value`.
  return reactive({
    ...toRefs(state),
    heading,
    placeholder,
    list,
    isSending,
    actions,
    canPress: Boolean(page.commentMenu),
    reachBottom: () => log(page.log.bottomReached),
    load,
    open,
    close,
    isAnswered,
    answer,
    type: (text: string) => void (state.text = text),
    send,
    press,
    release: () => (state.pressed = undefined),
  })
}

export type Comments = ReturnType<typeof useComments>
