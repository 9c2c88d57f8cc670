import { globalData, thisDealerOnly } from '@/app/globalData'
import { isRecord } from '@/app/records'
import { mainServer } from '@/app/servers'

/**
 * Loads whether the dealer's level lets him report his stock, and how. If the request fails, the values from the login
 * stay.
 */
export async function loadReportLevel() {
  const { dealerUser } = globalData
  const path = '/orderAssistant/v1/jumpHtmlByCustLevel'
  const answer = await mainServer.postForm(path, { custLevel: dealerUser.custLevel })
  if (!answer.ok || !isRecord(answer.res)) return
  const { isAbleHtml, showHtml } = answer.res
  Object.assign(dealerUser, { isAbleHtml, showHtml })
}

/** Loads whether the dealer may fetch goods by tricycle. The answer has no `res`: its whole body is true or false. */
export async function loadTricycleRight() {
  const isSameDealer = thisDealerOnly()
  const { pkCustomer } = globalData.dealerUser
  const answer = await mainServer.get('/certificate/judgeSanLunCar', { customerPk: pkCustomer })
  if (!isSameDealer() || (!answer.ok && answer.why === 'status')) return
  const told = String(answer.body)
  if (['true', '1', 'false', '0'].includes(told)) globalData.fetchesByTricycle = ['true', '1'].includes(told)
}
