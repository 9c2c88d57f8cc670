/*
 * Serves the form and approval steps for price policies, and keeps the applications in
 * `world.policies`. An application is first saved, which stores it without a state unless the
 * request carries one, and then submitted by its id, which sets its state and date. Submitting
 * therefore needs an earlier save. The query routes read the same list, so they show each change
 * at once.
 */
import type { ApprovalNode, PolicyApplication, PolicyFormElement } from '@/features/finance/policies'
import { dayText } from '@/app/dates'
import { today } from '@/platform/clock'
import { ok, pageOf, refuse } from './answers'
import type { Servers } from './servers'
import type { World } from './world'

/**
 * `more` is spread last, so it can replace the default type 'word' as well as add fields.
 */
const cell = (name: string, title: string, more: PolicyFormElement = {}): PolicyFormElement => ({
  name,
  title,
  type: 'word',
  ...more,
})
/**
 * Mind the value: required elements carry 0 here, while `visitTime`, which does not spread this,
 * carries 1.
 */
const required = { nonempty: 0 }

/** The form of an application for a price policy, with elements of every type. */
const template: PolicyFormElement[] = [
  { type: 'title', title: '基本信息' },
  cell('source', '来源', { type: 'hidden', value: 'app' }),
  cell('areaName', '所属区域', { value: '石家庄市' }),
  cell('contactTel', '联系电话', { type: 'input', mode: 'number', ...required }),
  cell('visitTime', '方便联系的时间', { type: 'picker', mode: 'time', nonempty: 1 }),
  {
    name: 'oldList',
    title: '原有政策',
    list: [
      [
        cell('goodsName', '产品名称', { type: 'search' }),
        cell('goodsCode', '产品编码', { type: 'hidden', value: '' }),
        cell('normalPrice', '挂牌价'),
        cell('policyPrice', '现政策价'),
      ],
    ],
  },
  {
    name: 'newList',
    title: '申请政策',
    list: [
      [
        cell('goodsName', '产品名称', { type: 'search', ...required }),
        cell('goodsCode', '产品编码', { type: 'hidden', value: '', ...required }),
        cell('normalPrice', '挂牌价'),
        cell('policyPrice', '申请价', { type: 'input', mode: 'digit', ...required }),
        cell('beginDate', '开始日期', { type: 'picker', mode: 'date', ...required }),
      ],
    ],
  },
  cell('reason', '申请原因', { type: 'textarea', style: 'margin-top: 8px', ...required }),
]

/** Who approves an application. The app fills in the first two people, and drops the empty person of later steps. */
const approval: ApprovalNode[] = [
  { nodeName: '经销商', peoList: [{ name: '', id: '' }], tagList: null, utype: 1 },
  { nodeName: '业务员', peoList: [{ name: '', id: '' }], tagList: null, utype: 2 },
  { nodeName: '大区经理', peoList: [{ name: '周经理', id: '60100' }, {}], tagList: ['大区经理'], utype: 3 },
  { nodeName: '财务', peoList: [{ name: '吴会计', id: '60200' }, {}], utype: 5 },
]

/**
 * Each pair in `goods` is a name and the price applied for. Goods codes count up from 31000 by
 * position, so the second row gets '31001'. The old list is a single blank row.
 */
const application = (id: number, state: string, applyTime: string, goods: [string, string][]) => ({
  ncPolicy: {
    id: String(id),
    state,
    applyTime,
    customerCode: '0881230300',
    customerName: '石家庄裕丰粮油商行',
    areaName: '石家庄市',
    contactTel: '13912345678',
    visitTime: '09:30',
    reason: '周边超市同类产品降价，申请支持。',
  },
  oldList: [{ goodsName: '', goodsCode: '' }],
  newList: goods.map(([goodsName, policyPrice], at) => ({
    goodsName,
    goodsCode: String(31000 + at),
    normalPrice: '3.28',
    policyPrice,
    beginDate: '2026-03-01',
  })),
})

/**
 * Builds new objects on each call, because saving and submitting change stored applications in
 * place and a shared constant would carry those changes along. The newest comes first, as
 * `savePolicy` also puts new ones at the front.
 */
export const samplePolicies = (): PolicyApplication[] => [
  application(7004, '5', '2026-02-20', [
    ['青麦湾特一粉', '3.05'],
    ['青麦湾荞麦挂面', '6.40'],
  ]),
  application(7003, '3', '2026-02-11', [['青麦湾馒头专用粉', '2.95']]),
  application(7002, '2', '2026-01-08', [['青麦湾龙须挂面', '5.80']]),
  application(7001, '1', '2025-12-19', [['青麦湾饺子专用粉', '3.10']]),
]

const base = '/dev/my/data/v1/merchant/wechat/policy'
/** Some of the requests have two slashes in their path. */
const otherBase = '/dev/my/data/v1/merchant//wechat/policy'

/** Applications for price policies. An application has no state until the dealer submits it. */
export function policyRoutes({ main, visit }: Servers, world: World) {
  // Ids are compared as text, so 7004 and '7004' are the same application.
  const find = (id?: unknown) => world.policies.find(({ ncPolicy }) => String(ncPolicy.id) === String(id))

  // Both values are JSON text inside the answer, so the receiver has to parse each of them once
  // more.
  visit.get(`${base}/inquireDataPolicy`, (context) =>
    ok(context, { data: JSON.stringify(template), approval: JSON.stringify(approval) }),
  )
  // Finds the first application without a state, which is the draft. The fallback keeps the
  // `ncPolicy` key, so the answer has the same shape when there is no draft.
  visit.get(`${otherBase}/inquirePolicy`, (context) =>
    ok(context, world.policies.find(({ ncPolicy }) => !ncPolicy.state) ?? { ncPolicy: null }),
  )
  visit.get(`${base}/inquireSinglePolicy`, (context) => {
    const policy = find(context.req.query('policyId'))
    return policy ? ok(context, policy) : refuse(context, '申请不存在')
  })
  visit.post(`${base}/inquireListPolicyNew`, async (context) => {
    const { state } = await context.req.parseBody<{ state: string }>()
    // `state` may list several values: '3,5' picks the samples 7003 and 7004. A missing state
    // turns into the text 'undefined', so a draft is not found by such numbers.
    const isAsked = ({ ncPolicy }: PolicyApplication) => state.split(',').includes(String(ncPolicy.state))
    return ok(context, world.policies.filter(isAsked))
  })

  visit.post(`${otherBase}/savePolicy`, async (context) => {
    const { ncPolicy, ...lists }: PolicyApplication = await context.req.json()
    const stored = find(ncPolicy.id)
    // Posted lists replace the stored ones whole, but `ncPolicy` is merged field by field, so a
    // field that the request omits, such as the state, keeps its stored value.
    if (stored) Object.assign(stored, lists, { ncPolicy: { ...stored.ncPolicy, ...ncPolicy } })
    // With the four samples stored, the first new id is 7005 and the next 7006. This counts on
    // applications never being removed, or an id would be given twice.
    const id = ncPolicy.id || String(7001 + world.policies.length)
    if (!stored) world.policies.unshift({ ...lists, ncPolicy: { ...ncPolicy, id } })
    return ok(context, id)
  })
  visit.get(`${base}/inquireSubmitPolicy`, (context) => {
    const { id, auditList } = context.req.query()
    const chain: ApprovalNode[] = JSON.parse(auditList)
    const policy = find(id)
    // Just the first two steps are checked, since `approval` sends them out with blank ids for the
    // app to fill in. A blank id is falsy and leads to the refusal.
    if (!policy || !chain.slice(0, 2).every(({ peoList }) => peoList?.[0]?.id))
      return refuse(context, '提交失败')
    // Changes the stored object itself. Once the state is set, `inquirePolicy` no longer treats
    // the application as a draft.
    Object.assign(policy.ncPolicy, { state: '3', applyTime: dayText(today()) })
    return ok(context)
  })

  main.post('/salesman/goods/list', async (context) => {
    // Filtering comes before paging, so the pages are cut from this factory's goods alone.
    const goods = world.goods.filter(({ factoryCode }) => factoryCode === '99999')
    return ok(context, pageOf(goods, await context.req.json()))
  })
}
