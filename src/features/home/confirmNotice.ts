import { globalData } from '@/app/globalData'
import { mainServer } from '@/app/servers'

/** The fields of a request that tell who signs or confirms which notice. */
export function noticeSigner(contentsId: string | number) {
  const { pkCustomer, staffUser } = globalData.dealerUser
  return { contentsId, customerPk: pkCustomer, signTel: staffUser }
}

/** Confirms a notice that wants no signature. */
export const confirmNotice = (id: string | number) =>
  mainServer.postJson('/content/notice/signNotNeed', noticeSigner(id))
