import { globalData } from '@/app/globalData'
import { listOf } from '@/app/records'
import { mainServer } from '@/app/servers'
import type { BankCard } from '@/features/finance/bankCards'

export const askForBankCards = (pageNum: number, pageSize: number) =>
  mainServer.postJson('/ocr/getAppcustomerBankCards', {
    pkCUstomer: globalData.dealerUser.pkCustomer,
    pageNum,
    pageSize,
  })

/** Finds the account with this number that the maker hasn't reviewed yet, if there is one. */
export async function askForNewCard(accnum?: string) {
  const answer = await askForBankCards(1, 100)
  if (!answer.ok) return answer
  const isNew = (card: BankCard) => String(card.accnum) === String(accnum) && String(card.status) === '0'
  return { ...answer, res: listOf<BankCard>(answer.res).find(isNew) }
}
