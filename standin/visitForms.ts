/*
 * Lets the dealer list, open and sign the visit forms held in `world.visitForms`, and supplies the
 * sample forms and the drawn photo of a handwritten one. The list is chosen by customer and date
 * range and cut into pages, while opening and signing look a form up by its number. Signing
 * changes the stored form itself, so later requests see the new state.
 */
import type { VisitForm } from '@/features/team/visitForms'
import { addDays, dayText } from '@/app/dates'
import { today } from '@/platform/clock'
import { formOf, ok, refuse } from './answers'
import { dark, pen, svg, words } from './drawing'
import type { Servers } from './servers'
import type { World } from './world'

/** The form that a salesman fills in when he visits the dealer, with the code of the visited billing unit. */
export type StoredVisitForm = VisitForm & { customerCode: string }

/**
 * `btoa` throws on characters above code 255, so this drawing must contain no Chinese text.
 */
const signature = `data:image/svg+xml;base64,${btoa(
  svg(
    280,
    160,
    `<path ${pen('#000', 5)} d="M30 60h60M60 30v95M110 50q40 60 0 70M150 60q60-30 50 10t-60 50M190 90l50 35"/>`,
  ),
)}`

const details = {
  agentBrand: '青麦湾、麦香村',
  salesTerritory: '石家庄市长安区、正定县',
  teamSize: 12,
  carNum: 5,
  channels: '商超、流通',
  population: '120万',
  noodlesMonthCapacity: 60,
  sflourMonthCapacity: 45,
  bflourMonthCapacity: 110,
  capitaSales: 0.5,
  noodlesMonthQuota: 12,
  monthReportPlan: 15,
  actualInventory: 6.5,
  inventoryBacklog: 0.3,
  otherPromotion: '竞品鸡蛋挂面买十赠一，活动到月底',
  bshopPromotion: '原味挂面动销良好，荞麦挂面新上架20家',
  kashopPromotion: '春节前在30家门店做堆头',
  custCommitment: '本月完成挂面15吨',
  factCommitment: '提供堆头物料和两名促销员',
  noSolved: '否',
  circulationPromotion: '希望增加小包装规格',
}

/** Forms in each state, and older forms for a second page. One form is only a photo. */
export function sampleVisitForms(): StoredVisitForm[] {
  // `number` sets both the order number and the age: 3 gives BF2004, created 6 days ago. `special`
  // is spread last and overrides the values before it.
  const form = (number: number, special: Partial<StoredVisitForm>): StoredVisitForm => ({
    orderNo: `BF${2001 + number}`,
    customerCode: '0881230300',
    customerName: '石家庄裕丰粮油商行',
    createTime: dayText(addDays(today(), -2 * number)),
    orderStatus: 3,
    sign: '',
    signPhone: '13912345678',
    signImage: signature,
    pictureUrl: '',
    ...details,
    ...special,
  })
  // The first customer gets 12 forms, numbers 0 to 11. The last entry belongs to another customer
  // and names its own `orderNo`, since number 1 would repeat BF2002 and a search by number returns
  // just the first match.
  return [
    form(0, { orderStatus: 2, sign: '1', signImage: '' }),
    form(1, { orderStatus: 1, signImage: null }),
    form(2, {
      orderStatus: 2,
      signPhone: '13900000000',
      signImage: '',
      pictureUrl: '/sample/images/visit/form.png',
    }),
    ...Array.from({ length: 9 }, (_, at) => form(at + 3, {})),
    form(1, {
      orderNo: 'BF2101',
      customerCode: '0881230302',
      customerName: '正定县裕丰粮油门市部',
      orderStatus: 2,
      signImage: '',
      signPhone: '13900000000',
    }),
  ]
}

/**
 * Nine writing lines, from y = 330 to 330 + 8 * 110 = 1210. The handwriting at 310, 420 and 530
 * sits 20 above the first three.
 */
const lines = Array.from(
  { length: 9 },
  (_, at) => `<path ${pen('#9aa5b4', 2)} d="M80 ${330 + at * 110}h840"/>`,
)

/** The photo of a form that was filled in by hand. */
export const visitPictures: Record<string, string> = {
  'visit/form.png': svg(
    1000,
    1500,
    `<path fill="#e9e3d5" d="M0 0h1000v1500H0z"/><path fill="#fffdf6" d="M40 40h920v1420H40z"/>
    ${words('客户拜访单', 500, 170, 64, dark, 'middle')}${lines.join('')}
    ${words('客户：石家庄裕丰粮油商行', 90, 310, 38, '#2b4a8b')}${words('挂面本月15吨', 90, 420, 38, '#2b4a8b')}
    ${words('春节前30家门店做堆头', 90, 530, 38, '#2b4a8b')}`,
  ),
}

const salesman = '/dev/my/data/v1/merchant/wechat/salesman'

/** The forms that salesmen fill in when they visit the dealer. He reads and signs them. */
export function visitFormRoutes({ visit }: Servers, world: World) {
  const find = (orderNo: string) => world.visitForms.find((one) => one.orderNo === orderNo)

  visit.post(`${salesman}/getCustVisitOrderList`, async (context) => {
    const { customerCode, startDate, endDate, pageNo, pageSize } = await context.req.json()
    // The days are compared as text with both ends included, so the request must use the format of
    // `dayText`.
    const forms = world.visitForms.filter(
      ({ createTime = '', ...form }) =>
        form.customerCode === customerCode && createTime >= startDate && createTime <= endDate,
    )
    // Pages count from 0: page 1 with size 10 gives `slice(10, 20)`, which holds the last 2 of the
    // 12 sample forms if the date range covers them all.
    return ok(context, forms.slice(pageNo * pageSize, (pageNo + 1) * pageSize))
  })
  visit.post(`${salesman}/getVisitOrder`, async (context) => {
    const form = find((await formOf(context)).orderNo)
    return form ? ok(context, form) : refuse(context, '拜访单不存在')
  })
  visit.post(`${salesman}/custSignAgree`, async (context) => {
    const { orderNo, sign } = await formOf(context)
    const form = find(orderNo)
    if (!form || !sign) return refuse(context, '签字失败')
    Object.assign(form, { orderStatus: 3, sign: '', signImage: sign })
    return ok(context)
  })
}
