import { computed, ref } from 'vue'
import { globalData, thisDealerOnly } from '@/app/globalData'
import { latestOnly } from '@/app/latestOnly'
import { mainServer } from '@/app/servers'
import { confirmNotice } from '@/features/home/confirmNotice'
import { noticeHtml } from '@/features/home/noticeHtml'
import { toast } from '@/platform/feedback'
import { openPage } from '@/platform/pages'

/** A notice of the maker that the dealer must confirm or sign. */
export interface Notice {
  id: string | number
  /** 2: a rich-text article, 3: a picture post. */
  contentType: number | string
  contentDesc?: string
  /** "否" when a confirmation is enough. */
  signflag?: string
  /** Empty until the notice is signed or confirmed. */
  signUrl?: string
  userId?: string
}

const RICH_TEXT = 2
const PICTURES = 3

/**
 * The notice that the dealer has to sign or confirm, if any. A tap on one of its buttons closes it until the next
 * check, even if the request then fails: a notice must not keep the dealer from his orders.
 */
export function useNotice() {
  const noticeContent = ref<Notice>()
  const isNoticeOpen = ref(false)
  const richText = computed(() =>
    Number(noticeContent.value?.contentType) === RICH_TEXT
      ? noticeHtml(noticeContent.value?.contentDesc)
      : '',
  )
  const requests = latestOnly()

  async function checkNotice() {
    const isCurrent = requests.begin()
    const { code, vjob, staffUser } = globalData.dealerUser
    const answer = await mainServer.get<Notice | null>('/content/notice', {
      customerCode: code,
      vjob,
      tel: staffUser,
    })
    if (!isCurrent() || (!answer.ok && answer.why === 'network')) return
    const notice = answer.ok && answer.res?.id && !answer.res.signUrl ? answer.res : undefined
    if (notice) noticeContent.value = notice
    isNoticeOpen.value = Boolean(notice)
  }

  /** Closes the notice. A check that is still under way is dropped: its answer would open the notice again. */
  function close() {
    requests.drop()
    isNoticeOpen.value = false
    return noticeContent.value!
  }

  function toNoticeDetail() {
    const { id, contentType, userId } = close()
    if (Number(contentType) === RICH_TEXT)
      void openPage('firstPages/content/imageText/imageText', { contentid: id })
    if (Number(contentType) === PICTURES) {
      void openPage('firstPages/content/contentinfo/contentinfo', { contentid: id, userId })
    }
  }

  async function confirmRead() {
    const { id } = close()
    const isSameDealer = thisDealerOnly()
    const answer = await confirmNotice(id)
    if (isSameDealer()) toast(answer.ok ? '确认成功' : '确认失败')
  }

  return { isNoticeOpen, noticeContent, richText, checkNotice, toNoticeDetail, confirmRead }
}
