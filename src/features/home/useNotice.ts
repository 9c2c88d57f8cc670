import { computed, ref } from 'vue'
import { globalData } from '@/app/globalData'
import { latestOnly } from '@/app/latestOnly'
import { mainServer } from '@/app/servers'
import { useSubmit } from '@/app/submit'
import { noticeHtml } from '@/features/home/noticeHtml'
import { toast } from '@/platform/feedback'
import { openPage } from '@/platform/pages'

/** A notice of the maker that the dealer must confirm or sign. */
export interface Notice {
  id: string
  /** 2: a rich-text article, 3: a picture post. */
  contentType: number | string
  contentDesc?: string
  /** "否" when a confirmation is enough. */
  signflag?: string
  /** Filled in once it is signed or confirmed. */
  signUrl?: string
  userId?: string
}

/** Notices are rare, and what cleans their HTML is large: the app starts without it. */
export const loadNoticeDialog = () => import('@/features/home/NoticeDialog.vue')

const RICH_TEXT = 2
const PICTURES = 3

/** The notice that is due, if any. It stays until it is confirmed here or found signed by a later check. */
export function useNotice() {
  const noticeContent = ref<Notice>()
  const isShowNotice = computed(() => Boolean(noticeContent.value && !noticeContent.value.signUrl))
  const richText = computed(() =>
    Number(noticeContent.value?.contentType) === RICH_TEXT
      ? noticeHtml(noticeContent.value?.contentDesc)
      : '',
  )
  const ask = latestOnly()

  async function selectNotice() {
    const isCurrent = ask()
    const { code, vjob, staffUser } = globalData.dealerUser
    const answer = await mainServer.get<Notice | null>('/content/notice', {
      customerCode: code,
      vjob,
      tel: staffUser,
    })
    if (!isCurrent() || (!answer.ok && answer.why === 'network')) return
    const notice = answer.ok && answer.res?.id ? answer.res : undefined
    // Without its dialog a notice would hold the tabs for ever.
    if (notice) await loadNoticeDialog()
    if (isCurrent()) noticeContent.value = notice
  }

  function toNoticeDetail() {
    const { id, contentType, userId } = noticeContent.value!
    if (Number(contentType) === RICH_TEXT)
      void openPage('firstPages/content/imageText/imageText', { contentid: id })
    if (Number(contentType) === PICTURES) {
      void openPage('firstPages/content/contentinfo/contentinfo', { contentid: id, userId })
    }
  }

  const { submit: confirmSign } = useSubmit(async () => {
    const notice = noticeContent.value!
    const { pkCustomer, staffUser } = globalData.dealerUser
    const answer = await mainServer.postJson('/content/notice/signNotNeed', {
      contentsId: notice.id,
      customerPk: pkCustomer,
      signTel: staffUser,
    })
    if (answer.ok) notice.signUrl = '否'
    if (answer.ok || answer.why !== 'network') toast(answer.ok ? '确认成功' : '确认失败')
  })

  return { isShowNotice, noticeContent, richText, selectNotice, toNoticeDetail, confirmSign }
}
