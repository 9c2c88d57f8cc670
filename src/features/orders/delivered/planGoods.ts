import { globalData } from '@/app/globalData'
import { mainServer } from '@/app/servers'
import type { Factory } from '@/app/types'

/** Goods for a plan of the company: a plain list. */
export const askForPlanGoods = (path: string, { code: factoryCode, saleType }: Factory, pageSize: number) =>
  mainServer.postJson(path, {
    customerCode: globalData.dealerUser.code,
    pageNo: 1,
    pageSize,
    factoryCode,
    saleType,
  })
