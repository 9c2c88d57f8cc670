import { computed, onBeforeUnmount, onMounted, reactive, toRefs } from 'vue'
import { commentOnce } from '@/app/commentOnce'
import { copy } from '@/app/copy'
import { globalData } from '@/app/globalData'
import { isRecord } from '@/app/records'
import { usePageLog } from '@/app/remoteLog'
import { nothing, showFailure, wenqueServer, type Answer } from '@/app/servers'
import { useSubmit } from '@/app/submit'
import {
  isExample,
  readReactions,
  type PatrolComment,
  type PatrolFeed,
  type PatrolRecord,
} from '@/features/team/patrol'
import { toast } from '@/platform/feedback'

/** Stands in the empty comment field. Some pages have a text of their own until the first comment is sent. */
const USUAL_PLACEHOLDER = '说点什么...'

/**
 * Lets the dealer like patrol records, and write, answer and delete comments on them. The record gets the new likes and
 * comments from the server's answer. Sample records change only on the page. `onAnswer` is called with each record that
 * the server has answered for.
 */
export function usePatrolReactions(feed: PatrolFeed, onAnswer: (record: PatrolRecord) => void = () => {}) {
  const log = usePageLog(feed.label)
  // On every page, taps on comments are logged under the name of the page 工作圈.
  const logComment = usePageLog('工作圈')

  const state = reactive({
    /** The text that the dealer writes: a comment on the record `commented`, or an answer to the comment `answered`. */
    text: '',
    isWriting: false,
    commentPlaceholder: feed.placeholder ?? USUAL_PLACEHOLDER,
    commented: undefined as PatrolRecord | undefined,
    answered: undefined as PatrolComment | undefined,
    /** The record whose small menu is open. */
    menu: undefined as PatrolRecord | undefined,
    pressed: undefined as { record: PatrolRecord; comment: PatrolComment } | undefined,
  })
  const placeholder = computed(() =>
    state.answered ? `回复 ${state.answered.userName ?? ''}:` : state.commentPlaceholder,
  )

  const closeMenu = () => (state.menu = undefined)
  // The listener isn't on `document`: there an iPhone sends no click for a tap on plain text.
  const app = document.getElementById('app')!
  onMounted(() => app.addEventListener('click', closeMenu))
  onBeforeUnmount(() => app.removeEventListener('click', closeMenu))

  const who = () => {
    const { staffUser, loginUserName, code } = globalData.dealerUser
    return { user_phone: staffUser, user_name: loginUserName, cj_code: code }
  }

  /** Puts the server's answer into the record, and returns whether the request has succeeded. */
  function take(record: PatrolRecord, answer: Answer<unknown>): boolean {
    if (answer.ok || answer.why !== 'network') onAnswer(record)
    if (answer.ok && isRecord(answer.res)) Object.assign(record, readReactions(answer.res))
    return answer.ok
  }

  /** Loads the likes and comments of a record, and returns the comments, even if the answer has a code of failure. */
  async function update(record: PatrolRecord): Promise<Answer<PatrolComment[]>> {
    const query = { content_id: record.id, user_phone: who().user_phone }
    const answer = await wenqueServer.get('/select/comments/like', query)
    const body = answer.ok || answer.why === 'refused' ? answer.body : undefined
    const data = isRecord(body) ? body.data : undefined
    if (!isRecord(data)) return answer.ok ? { ...answer, ok: false, why: 'refused', code: '' } : answer
    Object.assign(record, readReactions(data))
    return { ...nothing, res: record.comments_list }
  }

  async function read(record?: PatrolRecord) {
    log(feed.reread)
    if (record) await update(record)
  }

  /** The records whose likes are on their way to the server. */
  const out = new Set<PatrolRecord>()

  async function like(record: PatrolRecord) {
    if (out.has(record)) return
    log(feed.like)
    const { user_phone, user_name, cj_code } = who()
    const isLiked = record.not_or_like
    if (isExample(record)) {
      const likers = record.users_like_comments_list
      record.users_like_comments_list = isLiked ? likers.slice(0, -1) : [...likers, { userName: user_name }]
      record.not_or_like = !isLiked
      return
    }
    out.add(record)
    const content_id = record.id
    const answer = isLiked
      ? await wenqueServer.get('/delete/giveLike', { content_id, user_phone }, feed.unlike)
      : await wenqueServer.postJson('/giveLike', { content_id, user_phone, user_name, cj_code })
    out.delete(record)
    if (take(record, answer)) return
    if (!answer.ok && answer.why !== 'refused') showFailure(answer)
    await read(record)
  }

  function write(record: PatrolRecord, answered?: PatrolComment) {
    const isSame = state.commented === record && state.answered === answered
    if (!isSame) state.text = ''
    Object.assign(state, { commented: record, answered, isWriting: true })
  }

  const sendComment = commentOnce<PatrolComment>()
  const isOwn = ({ userPhone }: PatrolComment) => String(userPhone) === who().user_phone

  const { submit: send, isBusy: isSending } = useSubmit(async () => {
    log(feed.comment)
    const { text, answered } = state
    const record = state.commented!
    if (!text.trim()) return toast('您还没有填写评论')
    const { user_phone, user_name, cj_code } = who()
    const toUserName = answered?.userName ?? ''
    if (isExample(record)) {
      record.comments_list.push({ userName: user_name, userPhone: user_phone, toUserName, remark: text })
    } else {
      const answer = await sendComment({
        key: [record.id, answered?.id, text],
        shown: record.comments_list,
        read: () => update(record),
        isSame: (comment) =>
          isOwn(comment) && comment.remark === text && (comment.toUserName ?? '') === toUserName,
        post: () =>
          wenqueServer.postJson('/comment', {
            cj_code,
            to_user_id: answered?.userId ?? '',
            to_user_name: toUserName,
            content_id: record.id,
            remark: text,
            user_name,
            user_phone,
          }),
      })
      if (!take(record, answer)) return showFailure(answer, '请求出错', { ms: 2500 })
    }
    state.commentPlaceholder = USUAL_PLACEHOLDER
    // The dealer may be writing another comment by now.
    if (state.commented === record && state.text === text) {
      Object.assign(state, { text: '', isWriting: false, answered: undefined })
    }
  })

  /** A tap on somebody's comment answers it. A tap on the dealer's own comment offers to copy or delete it. */
  function tapComment(record: PatrolRecord, comment: PatrolComment) {
    logComment('评论-操作删除/复制')
    if (!isOwn(comment)) return write(record, comment)
    state.pressed = { record, comment }
  }

  async function copyComment({ remark }: PatrolComment) {
    logComment('评论-复制')
    state.pressed = undefined
    await copy(remark ?? '')
  }

  /** Whether a comment is gone. Its deletion may have succeeded, now or earlier, though the answer got lost. */
  async function isGone(record: PatrolRecord, { id }: PatrolComment) {
    const now = await update(record)
    return now.ok && !now.res?.some((comment) => String(comment.id) === String(id))
  }

  async function remove(record: PatrolRecord, comment: PatrolComment) {
    state.pressed = undefined
    logComment('评论-删除')
    if (isExample(record)) {
      record.comments_list = record.comments_list.filter((one) => one !== comment)
      return
    }
    const query = { user_phone: comment.userPhone, comment_id: comment.id }
    const answer = await wenqueServer.get('/delete/comment', query)
    const isDeleted = take(record, answer) || (await isGone(record, comment))
    if (isDeleted) toast('删除成功', { icon: 'success' })
    else showFailure(answer, '删除失败')
  }

  const actions = computed(() => {
    if (!state.pressed) return []
    const { record, comment } = state.pressed
    return [
      { label: '复制', run: () => copyComment(comment) },
      { label: '删除', run: () => remove(record, comment) },
    ]
  })

  return reactive({
    ...toRefs(state),
    feed,
    log,
    placeholder,
    isSending,
    isOwn,
    actions,
    like,
    read,
    write,
    send,
    tapComment,
    release: () => (state.pressed = undefined),
    toggleMenu: (record: PatrolRecord) => (state.menu = state.menu === record ? undefined : record),
    closeMenu,
  })
}

export type PatrolActions = ReturnType<typeof usePatrolReactions>
