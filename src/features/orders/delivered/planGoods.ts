import { globalData } from '@/app/globalData'
import { mainServer } from '@/app/servers'
import type { Factory } from '@/app/types'

/** Asks for goods that the dealer may want for a plan. They all come in one answer. */
export const askForPlanGoods = (path: string, { code: factoryCode, saleType }: Factory, pageSize: number) =>
  mainServer.postJson(path, {
    customerCode: globalData.dealerUser.code,
    pageNo: 1,
    pageSize,
    factoryCode,
    saleType,
  })
