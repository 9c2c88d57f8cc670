/*
 * Keeps the dealer's vehicle data and answers whether a plate is on file, which plates were used
 * before, and what a licence photo says. An uploaded photo is remembered as base64 for the vehicle
 * that is added next, and adding and updating both go through `save`. Two lists work together:
 * `vehicles` holds the data, and `deletedPlates` hides plates from the history. Both are replaced
 * by new arrays here, so they must be read through `world` each time.
 */
import type { Context, Hono } from 'hono'
import type { VehicleLicence } from '@/features/logistics/vehicles'
import { ok, refuse } from './answers'
import { licencePhoto } from './licencePhoto'
import type { World } from './world'

export const noVehicleData = '没有查询到该车辆的环保资料'

const sample = (vehicleNo: string, fuelType: string, capacity: string, more = {}): VehicleLicence => ({
  vehicleNo,
  engineNo: 'CA6DK1-22E6',
  useType: '货运',
  vehicleType: '重型仓栅式货车',
  registDate: '20190416',
  issueDate: '20190418',
  vinNo: 'LFNAHUKM9K1E12345',
  brand: '解放牌CA5180CCYPK62',
  owner: '石家庄裕丰粮油商行',
  address: '河北省石家庄市长安区粮食市场12号',
  fuelType,
  capacity,
  registAddr: '河北省石家庄市',
  base64Image: licencePhoto,
  ...more,
})

/** The last vehicle is an old record: its fuel and its emission standard can't be chosen any more. */
export const sampleVehicles = (): VehicleLicence[] => [
  sample('冀A12345', '柴油', '国六'),
  sample('冀AD67890', '新能源', '国六', { vehicleType: '纯电动厢式运输车', base64Image: '' }),
  sample('冀E5T678', '燃油', '国4', { registDate: '20120308', registAddr: '河北省邢台市' }),
]

const recognised = {
  vehicleNo: '冀E7K520',
  engineNo: 'YC6J220-52',
  useType: '货运',
  vehicleType: '重型普通货车',
  registDate: '20180925',
  issueDate: '20180927',
  vinNo: 'LZGJLGR48JX098765',
  brand: '陕汽牌SX1189GP5',
  owner: '王裕丰',
  address: '河北省邢台市信都区钢铁北路88号',
  registAddr: '',
}

/**
 * `btoa` takes only characters up to code 255, so each byte becomes one character. `Array.from`
 * with a mapper is needed because `map` on a `Uint8Array` would turn the characters back into
 * numbers.
 */
async function base64Of(file: Blob): Promise<string> {
  const bytes = new Uint8Array(await file.arrayBuffer())
  return btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''))
}

/** The dealer's vehicles, and which of them the factories let in. */
export function vehicleRoutes(main: Hono, world: World) {
  const fileOf = (plate: string) => world.vehicles.find(({ vehicleNo }) => vehicleNo === plate)
  /** The licence photo that was uploaded last. The app saves the vehicle without the photo, so the server adds it. */
  let base64Image = ''

  main.post('/driver/restrictions', async (context) => {
    const { type } = await context.req.parseBody()
    return ok(context, type === '2' ? { capacity: '国四,国五,国六' } : world.vehicleRule)
  })
  main.get('/miniprogram/v1/local/checkCarNo', (context) => {
    const file = fileOf(context.req.query('carNo') ?? '')
    return file ? ok(context, file) : refuse(context, noVehicleData)
  })
  main.get('/driver/carno/detection', (context) => {
    const { carNo } = context.req.query()
    // If a vehicle has no plate, the app sends the driver's phone number instead.
    return fileOf(carNo) || /1\d{10}$/.test(carNo) ? ok(context) : refuse(context, noVehicleData)
  })
  main.get('/certificate/querySanLunCarListFromApp', (context) => ok(context, world.threeWheelers))

  main.get('/miniprogram/v1/local/getHistoryCar', (context) => {
    const { factoryCode, carPre = '' } = context.req.query()
    // With a factory code, only the plates from that factory's orders count. Without one, the
    // stored vehicles come first, then the plates of all orders. The set below drops duplicates
    // and keeps the first position.
    const filed = factoryCode ? [] : world.vehicles.map(({ vehicleNo }) => vehicleNo)
    const ordered = world.orders
      .filter(({ factory }) => !factoryCode || factory === factoryCode)
      .flatMap(({ order: { carNo } }) => carNo ?? [])
    const plates = [...new Set([...filed, ...ordered])]
    return ok(
      context,
      plates.filter((plate) => plate.startsWith(carPre) && !world.deletedPlates.includes(plate)),
    )
  })
  main.get('/miniprogram/v1/local/delHistoryCar', (context) => {
    const { carNo } = context.req.query()
    // Removing the data isn't enough: orders may still name the plate, and this entry is what
    // keeps it out of the history.
    world.deletedPlates.push(carNo)
    world.vehicles = world.vehicles.filter(({ vehicleNo }) => vehicleNo !== carNo)
    return ok(context)
  })

  main.post('/driver/check/certificates', async (context) => {
    const { file } = await context.req.parseBody()
    base64Image = await base64Of(file as File)
    // The answer is the same for each photo. Only the remembered image depends on the upload.
    return ok(context, recognised)
  })

  /** Stores the data of a vehicle. They replace the data of the vehicle with the number `plate`, if there is one. */
  function save(context: Context, licence: VehicleLicence, plate = '') {
    const { vehicleNo } = licence
    // Adding passes no `plate`, so a number that is already on file is refused. An update that
    // keeps its number skips the check, and one that changes it must not hit another vehicle.
    if (vehicleNo !== plate && fileOf(vehicleNo)) return refuse(context, '该车牌号已有档案')
    // Renaming A to B hides A from the history, shows B again if it was deleted, and puts B's data
    // at the front in place of A's.
    if (plate && plate !== vehicleNo) world.deletedPlates.push(plate)
    world.deletedPlates = world.deletedPlates.filter((deleted) => deleted !== vehicleNo)
    world.vehicles = [licence, ...world.vehicles.filter((one) => one.vehicleNo !== plate)]
    return ok(context)
  }
  main.post('/miniprogram/v1/local/addCarNo', async (context) =>
    save(context, { ...(await context.req.json()), base64Image }),
  )
  main.post('/miniprogram/v1/local/updateCarNo', async (context) => {
    const { vehicleNo, vehicleNoNew, ...licence } = await context.req.json()
    return save(context, { ...licence, vehicleNo: vehicleNoNew }, vehicleNo)
  })
}
