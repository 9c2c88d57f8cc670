import type { DealerUser } from '@/app/types'
import type { ShareCard, SharedLink } from '@/platform/phone'
import { settings } from '@/settings'

/** Escapes only the characters that have a meaning in a query. All others stay as they are. */
const escaped = (value = '') => value.replace(/[%&#+]/g, encodeURIComponent)

const query = (values: Record<string, string | undefined>) =>
  Object.entries(values)
    .map(([name, value]) => `${name}=${escaped(value)}`)
    .join('&')

const card = (title: string, page: string, values: string): ShareCard => ({
  title,
  path: `/${page}?${values}`,
  imageUrl: `${settings.imgUrlPrefix}shareteam.png`,
})

/** The query of an invitation: who invites, and when. The day in `time` has dashes, but the pages need slashes. */
const invitation = ({ code, loginUserName }: DealerUser, time?: string) =>
  query({
    dealercode: code,
    ...(time && { sharetime: time.replace(/-/g, '/') }),
    sharename: loginUserName,
  })

/** The card that invites a salesman to 闻雀. It opens a page of this app, while `salesmanLink` opens a web page. */
export const salesmanCard = (dealer: DealerUser, time: string) =>
  card('邀请我的业务员', 'firstPages/energize/registered/saleman/saleman', invitation(dealer, time))

export const salesmanLink = (dealer: DealerUser, time: string): SharedLink => ({
  url: `${settings.reqUrl}/addsalesman/saleman.html?${invitation(dealer, time)}`,
  title: '工作圈',
  summary: `${dealer.loginUserName ?? ''}邀请你为业务员，快来加入吧！!`,
  picture: `${settings.imgUrlPrefix}wenquelogo.png`,
})

/** The card that invites a stock keeper to 闻雀. `financeCard` invites finance staff to 禾账房. */
export const stockKeeperCard = (dealer: DealerUser) =>
  card('邀请我的库管', 'firstPages/energize/registered/downloadapp/downloadapp', invitation(dealer))

export const financeCard = (dealer: DealerUser) =>
  card('邀请我的财务', 'firstPages/energize/registered/toprogram/toprogram', invitation(dealer))
