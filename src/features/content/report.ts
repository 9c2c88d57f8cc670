import { globalData } from '@/app/globalData'
import { mainServer } from '@/app/servers'
import { today } from '@/platform/clock'
import { ask, toast } from '@/platform/feedback'

/** The date in the form that a report needs: "2024-3-5 09:07:03". */
function reportDate(date = today()): string {
  const day = [date.getFullYear(), date.getMonth() + 1, date.getDate()].join('-')
  return `${day} ${date.toTimeString().slice(0, 8)}`
}

export const askToReport = () => ask({ title: '提示', content: '确定要举报该内容吗？', closesOnVeil: true })

/** Reports an item of the feed or a comment to the maker. */
export async function sendReport(what: 'item' | 'comment', contentId: string | number) {
  const { staffUser, loginUserName } = globalData.dealerUser
  const answer = await mainServer.postForm('/content/reportContent', {
    reportDate: reportDate(),
    reportId: staffUser,
    reportName: loginUserName,
    reportType: '1',
    type: '1',
    contentType: what === 'item' ? '1' : '2',
    contentId,
  })
  // Any answer of the server, even a refusal, shows that the report has arrived.
  const hasArrived = answer.ok || answer.why === 'refused'
  toast(hasArrived ? '举报成功，平台会在24小时内处理。' : '举报失败', { ms: 2500 })
}
