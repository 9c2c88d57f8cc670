import { jsonType, mainServer } from '@/app/servers'
import { openStockReport } from '@/features/logistics/stockReport'
import { openPage } from '@/platform/pages'

/** One of the maker's services. */
export interface ServiceEntry {
  /** 1 is the daily stock report, 2 the factory's certificates. */
  serveCode: number | string
  serveName: string
  imgurl?: string
}

export const askForServices = () => mainServer.get('/miniprogram/v1/inventory/getServe', undefined, jsonType)

export function openService({ serveCode, serveName }: ServiceEntry) {
  if (Number(serveCode) === 1) openStockReport(serveName)
  if (Number(serveCode) === 2) void openPage('firstPages/my/mylicence/mylicence')
}
