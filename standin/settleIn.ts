/*
 * Plays the part of the cloud where a dealer's company registers and asks for services, with its
 * state in `world.cloud`. Registering fills in the company's id, which a later request to open
 * services must repeat. Most routes answer in the cloud's own form through `done` and `refused`,
 * while two use the main server's `ok`. The regions are turned into a tree of provinces, cities
 * and districts.
 */
import type { Context, Hono } from 'hono'
import type { RegionNode, SettleInService } from '@/features/team/settleIn'
import { formOf, ok } from './answers'
import { regionsBelow } from './regions'
import type { World } from './world'

/** The cloud 拓枢云: whether the dealer's company is registered there, and the services that the company can ask for. */
export interface Cloud {
  /** Empty until the company is registered. */
  companyId: string
  /**
   * The registration form as it was sent, stored together with `companyId`.
   */
  company?: Record<string, string>
  services: SettleInService[]
}

/**
 * `state` is spread last, so it can replace `isBrandOpen`. A service given no state has no
 * `approveState` until a request to open it sets one.
 */
const service = (serverId: string, appName: string, state: Partial<SettleInService> = {}) => ({
  serverId,
  appName,
  logoUrl: '/sample/images/logo.png',
  isBrandOpen: '0',
  ...state,
})

export const sampleCloud = (): Cloud => ({
  companyId: '',
  services: [
    service('server-1', '进销存', { isBrandOpen: '1', approveState: '1' }),
    service('server-2', '门店商城', { approveState: '0' }),
    service('server-3', '车辆调度', {
      approveState: '2',
      approveOpinion: '营业执照已过期，请更新后重新申请',
    }),
    service('server-4', '电子合同'),
  ],
})

/** The cloud's answers have other names for payload and message than the main server's. */
const done = (context: Context, data?: unknown) => context.json({ code: 0, message: '', data })
/**
 * The refusal shows only in `code`; the HTTP status stays 200.
 */
const refused = (context: Context, message: string) => context.json({ code: 1, message })

/**
 * Starts at '~', the parent of the provinces, and ends by itself where a region has none below it,
 * which leaves an empty `children`.
 */
const treeBelow = (key: string | number): RegionNode[] =>
  regionsBelow(key).map(({ pkRegion, regionName }) => ({
    value: pkRegion,
    label: regionName,
    children: treeBelow(pkRegion),
  }))

/** Puts all districts of a municipality into a single city, since the cloud's list has cities in every province. */
function cityTree(province: RegionNode): RegionNode {
  const { children = [] } = province
  // A province stays as it is when one of its children has children, so is a city, or when it has
  // none at all. 北京市 has only districts, which move into a city with the value `11-city`.
  if (children.some((city) => city.children?.length) || !children.length) return province
  return { ...province, children: [{ value: `${province.value}-city`, label: '市辖区', children }] }
}

export function settleInRoutes(main: Hono, world: World) {
  const { cloud } = world
  const base = '/orderAssistant/v1'
  const isDealer = ({ pkCustomer }: Record<string, string>) => pkCustomer === world.dealer.pkCustomer

  main.post(`${base}/judgeInsertByCustPK`, async (context) =>
    isDealer(await formOf(context)) ? done(context, cloud.companyId) : refused(context, '客户不存在'),
  )
  main.post(`${base}/getOpenServerByCustPK`, async (context) =>
    isDealer(await formOf(context)) ? done(context, cloud.services) : refused(context, '客户不存在'),
  )
  main.get(`${base}/getQmwServer`, (context) =>
    ok(
      context,
      cloud.services.map(({ serverId, appName, logoUrl }) => ({ serverId, appName, logoUrl })),
    ),
  )
  main.get(`${base}/getcustomerCenterAreaInfo`, (context) => done(context, treeBelow('~').map(cityTree)))
  main.get(`${base}/getAddressAndVjob`, (context) =>
    ok(context, {
      vjob2: { name: '王裕丰', tel: '13912345678' },
      defaultAddress: {
        address: '河北省石家庄市长安区粮食市场12号',
        vsectionName: '河北省石家庄市长安区',
        provinceName: '河北省',
        cityName: '河北省石家庄市',
      },
    }),
  )

  main.post(`${base}/insertCustomerCenter`, async (context) => {
    // A second registration is refused before anything is written, so it can't replace the stored
    // company.
    if (cloud.companyId) return refused(context, '该企业已入驻')
    cloud.company = await context.req.json()
    cloud.companyId = 'company-1'
    return done(context, cloud.companyId)
  })
  main.post(`${base}/openServerCustomerCenter`, async (context) => {
    const openings: { cc_id: string; server_id: string }[] = await context.req.json()
    // All entries are checked before the first service changes, so a refused request leaves every
    // service as it was.
    if (openings.some(({ cc_id }) => cc_id !== cloud.companyId)) return refused(context, '企业不存在')
    for (const { server_id } of openings) {
      const service = cloud.services.find(({ serverId }) => serverId === server_id)
      // An open service keeps its state, and an unknown id is passed over. A rejected one can be
      // asked for again: server-3 goes from '2' back to '0'.
      if (service?.isBrandOpen === '0') service.approveState = '0'
    }
    return done(context)
  })
  main.post(`${base}/sendMsgToYWZS`, (context) => done(context))
}
