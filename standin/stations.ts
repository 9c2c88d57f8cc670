/*
 * Builds a large directory of railway stations by letter, and keeps the dealer's own stations with
 * their approval state. The directory is made once when the module loads and is only read
 * afterwards. The dealer's stations live in `world.stations`, which the handlers change in place.
 * Stations that are added or changed pass through `storedStation`, which renames the posted lists
 * and sets the status to 0.
 */
import type { Hono } from 'hono'
import type { CustomerStation } from '@/features/logistics/stations'
import { formOf, ok, refuse } from './answers'
import { railwayStations } from './planData'
import type { World } from './world'

export interface StationWorld {
  /** The dealer's railway stations. Plan orders can only go to stations that the maker has approved. */
  stations: CustomerStation[]
}

/** The first characters of invented station names, by their pinyin letter. `middles` and `ends` complete the names. */
const beginnings = Object.entries({
  A: '安鞍',
  B: '宝保北滨博',
  C: '长成常沧承',
  D: '大东丹德定',
  E: '鄂恩',
  F: '福抚阜丰',
  G: '广贵桂赣高',
  H: '哈海邯汉衡',
  J: '济吉金荆晋',
  K: '昆开',
  L: '兰洛临柳龙',
  M: '马绵牡',
  N: '南宁内',
  P: '平萍莆',
  Q: '青秦齐泉',
  R: '日荣',
  S: '石沈上绍商',
  T: '天太唐泰通',
  W: '武温乌潍',
  X: '西襄徐新邢',
  Y: '银烟宜运阳',
  Z: '郑张株枣漳',
})
/**
 * Spreading the text gives 15 single characters. With the five `ends`, each first character yields
 * 75 names.
 */
const middles = [...'州城阳山河口江原川林泉桥庄关店']
const ends = ['', '东', '西', '南', '北']

/**
 * These keep the ids of the plan data and come first in their letter group. One whose first
 * character is not in `beginnings` would appear in no group.
 */
const known = railwayStations.map(({ siteId, siteName }) => ({ id: siteId, name: siteName }))

/** Several thousand railway stations, grouped by their first letter. */
const letterGroups = beginnings.map(([letter, firsts]) => ({
  letter,
  contacts: [
    ...known.filter(({ name }) => firsts.includes(name[0])),
    ...[...firsts].flatMap((first) =>
      middles.flatMap((middle) =>
        ends.map((end) => {
          const name = `${first}${middle}${end}站`
          // The id is made from the name, so it stays the same each time the program starts.
          return { id: `site-${name}`, name }
        }),
      ),
    ),
  ],
}))

const receiver = { consigneeName: '王裕丰', consigneeTel: '13912345678' }
const mail = {
  mailAddress: '石家庄市长安区粮食市场12号',
  recipientName: '赵会计',
  recipientTel: '13512345678',
}

export function sampleStations(): CustomerStation[] {
  const station = (
    id: number,
    { id: siteId, name: siteName }: { id: string; name: string },
    approve_status: number,
    lists: Partial<CustomerStation> = {},
  ): CustomerStation => ({
    id,
    siteId,
    siteName,
    approve_status,
    receiverList: [receiver],
    addresseeList: [{ mailAddress: '', recipientName: '', recipientTel: '' }],
    companyList: [],
    specialLineList: [],
    ...lists,
  })
  // Takes one station from each of the seven groups F to M, with ids 704 to 710 below. Index 7 is
  // the second middle with the third end, such as 福城西站, if no known station stands before it in
  // the group.
  const others = letterGroups.slice(5, 12).map(({ contacts }) => contacts[7])
  return [
    station(701, known[0], 1, {
      receiverList: [receiver, { consigneeName: '李建国', consigneeTel: '13612345678' }],
      addresseeList: [mail],
      companyList: [{ logisticsCompany: '石家庄顺达物流有限公司' }],
      specialLineList: [{ zhuanyongName: '石家庄粮食储备库专用线' }],
    }),
    station(702, known[1], 1, { addresseeList: [mail] }),
    station(703, known[2], 1),
    ...others.map((one, at) => station(704 + at, one, at % 3 ? 0 : 2)),
  ]
}

/** The dealer's railway stations, and the list of all stations, from which he can add more. */
export function stationRoutes(main: Hono, world: World) {
  main.get('/customersite/v1/basesite/list', (context) => ok(context, letterGroups))

  main.get('/customersite/v1/railwaysite/list', (context) => {
    const { approveStatus, detailType, pageNo = '1', pageSize } = context.req.query()
    const asked = world.stations.filter(
      (one) => !approveStatus || String(one.approve_status) === approveStatus,
    )
    // Pages count from 1: page 2 with size 10 covers indexes 10 to 19. Without `pageSize` both
    // bounds are NaN, which `slice` reads as 0, so the answer is empty.
    const start = (Number(pageNo) - 1) * Number(pageSize)
    const rows = asked.slice(start, start + Number(pageSize))
    const heads = rows.map(({ id, siteId, siteName, approve_status }) => ({
      id,
      siteId,
      siteName,
      approve_status,
    }))
    return ok(context, detailType === '0' ? heads : rows)
  })

  main.post('/customersite/v1/site/save/1', async (context) => {
    const body = await context.req.json()
    if (world.stations.some(({ siteId }) => siteId === body.siteId)) return refuse(context, '该站点已存在', 6)
    // The 700 gives an empty list a starting point, so its first station gets 701. With 710 as the
    // highest id the next is 711.
    const id = Math.max(700, ...world.stations.map((one) => Number(one.id))) + 1
    world.stations.unshift({ ...storedStation(body), id })
    return ok(context)
  })
  main.post('/customersite/v1/site/modify/1', async (context) => {
    const body = await context.req.json()
    const old = world.stations.find(({ id }) => id === body.id)
    if (!old) return refuse(context, '该站点不存在', 6)
    // Replaces all the lists, and an approved station falls back to status 0. From then on it can
    // also be deleted.
    Object.assign(old, storedStation(body))
    return ok(context)
  })
  main.post('/customersite/v1/site/del', async (context) => {
    const { wlCustomerSiteId } = await formOf(context)
    const old = world.stations.find(({ id }) => String(id) === wlCustomerSiteId)
    // Form values are text, so the id is compared as text above, while `modify` needs a number.
    // Approved stations stay.
    if (!old || old.approve_status === 1) return refuse(context, '该站点不能删除')
    world.stations.splice(world.stations.indexOf(old), 1)
    return ok(context)
  })
}

/** A station that the dealer adds or changes waits for the maker's approval. */
const storedStation = ({
  siteId,
  siteName,
  consignneeList,
  mailList,
  companyList,
  specialLineList,
}: PostedStation) => ({
  siteId,
  siteName,
  approve_status: 0,
  receiverList: consignneeList,
  addresseeList: mailList,
  companyList,
  specialLineList,
})

type Rows = CustomerStation['receiverList']
interface PostedStation extends Pick<
  CustomerStation,
  'siteId' | 'siteName' | 'companyList' | 'specialLineList'
> {
  /**
   * Saved as `receiverList`, and `mailList` as `addresseeList`. The spelling is part of the
   * request format.
   */
  consignneeList: Rows
  mailList: Rows
}
