/*
 * Serves two separate lists that live in `world`: addresses for goods and addresses for mail. The
 * handlers change these lists directly, so the next request sees the change. Clients know an
 * address for goods by two names: its plain id, which the route for the default takes, and a key
 * built from that id, which the routes for reading, saving and deleting take. Regions are stored
 * as numeric keys and turned into names for display. After an address is stored as the default, a
 * helper takes the mark from the others.
 */
import type { Hono } from 'hono'
import { formOf, ok, refuse } from './answers'
import { regionKeys, regionName, regionsBelow } from './regions'
import type { World } from './world'

interface Place {
  name: string
  /**
   * A number, so the handlers that save an address convert the posted value with `Number`.
   */
  tel: number
  /** The keys of the three regions in which the address lies. `vsection` is the district. */
  province: number
  city: number
  vsection: number
  detail: string
  isDefault: boolean
}

/** An address for goods. `address` is the text by which order forms show it. */
interface StoredAddress extends Place {
  id: string
  /**
   * Derived from the regions and `detail`, so it must be built anew when one of them changes.
   * Saving does this through `stored`.
   */
  address: string
}

/** An address to which tax receipts are mailed. */
export interface MailingAddress {
  id: string
  customerPk: string
  name: string
  tel: number
  province: number
  city: number
  vsection: number
  addressDetail: string
  /**
   * Here the default is 1 or 0, and the list is sent as it is stored. Addresses for goods keep a
   * boolean and send "Y" or "N".
   */
  defaultFlag: 0 | 1
}

export interface AddressWorld {
  addresses: StoredAddress[]
  mailingAddresses: MailingAddress[]
}

/**
 * The set drops a repeated name and keeps the order. 北京市, 北京市 and 大兴区 become 北京市大兴区, since a
 * municipality is both province and city.
 */
const regionNames = (keys: number[]) => [...new Set(keys.map(regionName))].join('')

/**
 * Leaves out the province: the address 501 reads 石家庄市长安区粮食市场12号.
 */
const stored = (id: string, place: Place): StoredAddress => ({
  ...place,
  id,
  address: regionNames([place.city, place.vsection]) + place.detail,
})

/**
 * The names must run from province to district, because the keys are taken by position.
 */
function placeIn(regions: string[]) {
  const [province, city, vsection] = regionKeys(...regions)
  return { province, city, vsection }
}

/**
 * Each call builds new objects, so changes in one world don't reach another. The ids must be
 * numerals, because `newId` counts on from them.
 */
export const sampleAddressWorld = (customerPk: string): AddressWorld => ({
  addresses: [
    stored('501', {
      name: '王裕丰',
      tel: 13912345678,
      ...placeIn(['河北省', '石家庄市', '长安区']),
      detail: '粮食市场12号',
      isDefault: true,
    }),
    stored('502', {
      name: '正定门市部',
      tel: 13712345678,
      ...placeIn(['河北省', '石家庄市', '正定县']),
      detail: '燕赵南大街206号 裕丰粮油',
      isDefault: false,
    }),
    stored('503', {
      name: '李建国',
      tel: 13612345678,
      ...placeIn(['北京市', '北京市', '大兴区']),
      detail: '黄村镇京开路88号 粮油批发市场3排7号',
      isDefault: false,
    }),
  ],
  mailingAddresses: [
    {
      id: '31',
      customerPk,
      name: '王裕丰',
      tel: 13912345678,
      ...placeIn(['河北省', '石家庄市', '长安区']),
      addressDetail: '粮食市场12号',
      defaultFlag: 1,
    },
    {
      id: '32',
      customerPk,
      name: '赵会计',
      tel: 13512345678,
      ...placeIn(['天津市', '天津市', '武清区']),
      addressDetail: '杨村街道泉州路6号 2单元501',
      defaultFlag: 0,
    },
  ],
})

/** The dealer's addresses for goods and for tax receipts. Each of the two lists has one default. */
export function addressRoutes(main: Hono, world: World) {
  const pkAddress = ({ id }: StoredAddress) => `pk-address-${id}`
  // Gives undefined for an unknown or absent key. The route that saves takes this as a new
  // address.
  const find = (key: string) => world.addresses.find((one) => pkAddress(one) === key)
  // One more than the highest id: after 503 comes 504. The 0 serves an empty list, whose first id
  // is then 1.
  const newId = (list: { id: string }[]) => String(Math.max(0, ...list.map(({ id }) => Number(id))) + 1)

  // Sets the mark on every address, which leaves exactly one default if the id is in the list. An
  // unknown id would leave none, so callers make sure of the id first.
  function makeDefault(id: string) {
    for (const one of world.addresses) one.isDefault = one.id === id
  }
  function makeMailingDefault(id: string) {
    for (const one of world.mailingAddresses) one.defaultFlag = one.id === id ? 1 : 0
  }

  main.post('/orderAssistant/v1/getRegion', async (context) => {
    const { regionPk } = await formOf(context)
    return ok(context, regionsBelow(regionPk))
  })

  main.get('/orderAssistant/v1/addressLists', (context) =>
    ok(
      context,
      world.addresses.map((one) => ({
        id: one.id,
        pkAddress: pkAddress(one),
        pkCustomer: world.dealer.pkCustomer,
        name: one.name,
        tel: one.tel,
        address: one.address,
        isDefault: one.isDefault ? 'Y' : 'N',
      })),
    ),
  )
  main.get('/orderAssistant/v1//updateAddRess', (context) => {
    const id = context.req.query('id') ?? ''
    // This check must come before `makeDefault`, which would otherwise take the mark from all
    // addresses.
    if (!world.addresses.some((one) => one.id === id)) return refuse(context, '收货地址不存在')
    makeDefault(id)
    return ok(context)
  })
  main.post('/orderAssistant/v1/getCustomerAddressInfo', async (context) => {
    const { pkCustomerAddress } = await context.req.json()
    const found = find(pkCustomerAddress)
    if (!found) return refuse(context, '收货地址不存在')
    const keys = [found.province, found.city, found.vsection]
    // The three names go out one by one, repeats included. `detailInfo` joins them without repeats
    // and, unlike the stored `address`, begins with the province.
    const [province, city, vsection] = keys.map(regionName)
    return ok(context, {
      linkManName: found.name,
      linkManTel: found.tel,
      detailInfo: regionNames(keys) + found.detail,
      province,
      city,
      vsection,
      defaultFalg: found.isDefault ? 'Y' : 'N',
    })
  })
  // Both adds and edits. A `billId` that is found means an edit, whatever `operationFlag` says.
  // The flag 1 insists on an edit, so an unknown address is then refused instead of added.
  main.post('/orderAssistant/v1/addCustomerAddress', async (context) => {
    const {
      linkManName,
      linkManTel,
      province,
      city,
      vsection,
      detailInfo,
      billId,
      operationFlag,
      defaultFalg,
    } = await context.req.json()
    const old = find(billId)
    if (Number(operationFlag) === 1 && !old) return refuse(context, '收货地址不存在')
    const place = { province, city, vsection, detail: detailInfo, isDefault: defaultFalg === 'Y' }
    const changed = stored(old?.id ?? newId(world.addresses), {
      name: linkManName,
      tel: Number(linkManTel),
      ...place,
    })
    // Changes the object in place, so an edited address keeps its position in the list.
    if (old) Object.assign(old, changed)
    else world.addresses.push(changed)
    // Comes after the push, because `makeDefault` reaches only addresses that are already in the
    // list.
    if (changed.isDefault) makeDefault(changed.id)
    return ok(context)
  })
  main.post('/orderAssistant/v1/deleteCustomerAddress', async (context) => {
    const old = find((await context.req.json()).billId)
    if (!old) return refuse(context, '收货地址不存在')
    // The last address for goods can't be deleted. The list for mail has no such limit.
    if (world.addresses.length === 1) return refuse(context, '请至少保留一个收货地址')
    world.addresses.splice(world.addresses.indexOf(old), 1)
    return ok(context)
  })

  main.post('/orderAssistant/v1/getCustInvoiceAddressList', (context) => ok(context, world.mailingAddresses))
  main.post('/orderAssistant/v1/addCustInvoiceAddress', async (context) => {
    // The operator's name and number are required, but are taken out here so that they aren't
    // stored with the address.
    const { createrName, createrTel, tel, ...address } = await context.req.json()
    if (!createrName || !createrTel) return refuse(context, '操作人不能为空')
    const id = newId(world.mailingAddresses)
    world.mailingAddresses.push({ id, tel: Number(tel), ...address })
    if (address.defaultFlag === 1) makeMailingDefault(id)
    return ok(context)
  })
  main.post('/orderAssistant/v1/updateCustomerInvoiceAddress', async (context) => {
    const { updaterName, updaterTel, tel, ...address } = await context.req.json()
    const old = world.mailingAddresses.find(({ id }) => id === address.id)
    if (!old || !updaterName || !updaterTel) return refuse(context, '邮寄地址不存在')
    // Fields that the request leaves out keep their old values. `tel` is set apart from them
    // because it is converted.
    Object.assign(old, address, { tel: Number(tel) })
    if (address.defaultFlag === 1) makeMailingDefault(old.id)
    return ok(context)
  })
  main.post('/orderAssistant/v1/deleteCustInvoiceAddressById', async (context) => {
    const { id } = await formOf(context)
    // Puts a new array in place of the old one, so other code must read the list through `world`
    // and not hold on to it. An unknown id changes nothing and is still accepted.
    world.mailingAddresses = world.mailingAddresses.filter((one) => one.id !== id)
    return ok(context)
  })
}
