/*
 * Answers the requests about factory tours from one list of trips in memory: open days and slots,
 * booking, changing, cancelling, registered people and the meeting point. Booking and editing
 * parse the same kind of plan and pass it to `store`, which merges the vehicles, checks the room
 * left in the slot and only then writes to the trip. That room is not stored but counted from the
 * other trips at each request, so a change of status, day or vehicles shows at once. `sampleTrips`
 * supplies the list that the world begins with.
 */
import type { Context, Hono } from 'hono'
import { addDays, dayText, parseDay } from '@/app/dates'
import type { Trip, TripRegistrant, TripVehicle } from '@/features/tours/tours'
import type { TimeSlot } from '@/features/tours/tripPlan'
import { formOf, ok, pageOf, refuse } from './answers'
import { diningAreas } from './tours'
import type { World } from './world'

const inDays = (days: number) => dayText(addDays(parseDay(), days))

const slots = [
  { id: 1, from: '08:30', to: '10:30' },
  { id: 2, from: '10:30', to: '12:30' },
  { id: 3, from: '14:00', to: '16:00' },
]
/** How many vehicles the maker receives in a time slot. */
const VEHICLES_PER_SLOT = 3
/** The maker receives no visitors on the day that lies this many days ahead. */
const DAYS_TO_CLOSED_DAY = 3

/**
 * One counter serves registrants, vehicles and newly booked trips. The first id is 5001, so the
 * codes of new trips can't clash with the sample codes `trip-1` to `trip-7`. It belongs to the
 * module, so a second sample world in the same process continues the count.
 */
let lastId = 5000
const nextId = () => ++lastId

const registrants = (states: number[]): TripRegistrant[] =>
  states.map((state, at) => ({
    id: nextId(),
    reportName: ['王五粮油店', '鸿运便民超市', '丰收粮行', '城东面粉批发部'][at % 4],
    reportTel: `1381234567${at}`,
    taxNum: at + 1,
    signNum: at,
    state,
  }))

const own = (car_name: string, people_num: number): TripVehicle => ({
  car_name,
  people_num,
  price: '200',
  detail_id: nextId(),
})

const vehicleSent = (): TripVehicle => ({
  car_name: '',
  people_num: 18,
  price: '',
  detail_id: nextId(),
  driver_name: '赵师傅',
  driver_phone: '13613211234',
})

/**
 * `id` must be in `slots`, otherwise the destructuring throws. For id 1 the arrival is the date
 * with 08:30, while `leave_time` is the bare 10:30. `time` holds a single entry, and `slotsOf`
 * reads just the first one.
 */
const atSlot = (date: string, id: number) => {
  const { from, to } = slots.find((slot) => slot.id === id)!
  return { date, time: [{ time_id: id }], reach_time: `${date} ${from}`, leave_time: to }
}

const dining = (areas = diningAreas, chosen: string[] = []) =>
  areas.map(({ area_code, area_name }) => ({
    area_code,
    name: area_name,
    is_choose: chosen.includes(area_code) ? '1' : '0',
  }))

/** Trips in every state: some with the dealer's own vehicles, some with the maker's, some without vehicles. */
export function sampleTrips(): Trip[] {
  // The lists of signed and unsigned people below are slices of this array and share its objects.
  // A new state set on a registrant through `report_list` therefore shows in those lists, too.
  const people = registrants([0, 2, 3, 0])
  const gathering = { signDate: `${inDays(5)} 07:30:00`, signAddress: '长安区粮食市场南门' }
  // Overnight trips carry an arrival time and bed numbers but no `time`, so they use up no slot in
  // `slotsOf`.
  const overnight = (day: number) => ({
    product_code: 'tour-3',
    product_name: '麦田与磨坊两日游',
    is_live: 1,
    date: inDays(day),
    reach_time: `${inDays(day)} 15:30`,
    male_bed_num: 3,
    female_bed_num: 2,
  })
  const trips: Partial<Trip>[] = [
    {
      ...atSlot(inDays(8), 1),
      status: 0,
      plan_detail: [own('冀A12345', 4), own('冀A67890', 5)],
      remark: '主推1000g挂面，买十箱送一箱',
    },
    {
      ...atSlot(inDays(5), 2),
      status: 1,
      is_car: 1,
      plan_detail: [vehicleSent()],
      dining_arr: dining(diningAreas, ['D1']),
      report_list: people,
      report_num: people.length,
      signreport_list: people.slice(0, 1),
      signreport_num: 1,
      unsignreport_list: people.slice(1),
      unsignreport_num: 3,
      tripgroupinfo: gathering,
    },
    { ...overnight(12), status: 0, plan_detail: [], remark: '' },
    { ...atSlot(inDays(9), 3), status: 0, is_car: 1, plan_detail: [vehicleSent()], dining_arr: [] },
    { ...overnight(-3), status: -1, isCancel: false, plan_detail: [own('冀A24680', 5)] },
    { ...atSlot(inDays(-9), 1), status: -2, plan_detail: [own('冀A13579', 3)] },
    { ...atSlot(inDays(-20), 2), status: -3, plan_detail: [] },
  ]
  // The defaults come first and `...trip` last, so a field named in an entry above wins, for
  // example `status: -3` over 0.
  return trips.map((trip, at) => ({
    tripplan_code: `trip-${at + 1}`,
    product_code: 'tour-1',
    product_name: '挂面工厂一日游',
    area_code: 'area-1',
    status: 0,
    isCancel: true,
    is_live: 0,
    is_car: 0,
    is_allow_del_car: true,
    phone: '13912345678',
    dining_arr: dining(),
    scenic_num: 3,
    scenic_headimg: `/sample/images/content/post${at % 6}.png`,
    senic_name: '智能磨粉车间',
    scenic_desc:
      '从小麦进仓到成品出库，全程参观通道，隔着玻璃看清每一道工序，还能亲手做一碗刚出锅的手擀面带回家。',
    report_list: [],
    ...trip,
  }))
}

/**
 * The content of the form field `tripJsonStr`. `plan_detail`, `delete_detail` and `dining_area`
 * are JSON texts within that JSON and need a second parse.
 */
interface Plan {
  tripplan_code?: string
  product_code: string
  arrive_date: string
  /**
   * For a day tour this is the id of a slot, such as '2'. For an overnight tour it is a clock
   * time, such as '15:30'.
   */
  arrive_time: string
  plan_detail: string
  delete_detail?: string
  dining_area: string
  phone: string
  is_car: number
  remark: string
  male_bed_num?: number | string
  female_bed_num?: number | string
}

/** The vehicles of a changed trip. Those without an id are new. Stored vehicles stay unless the dealer deletes them. */
function storedVehicles(before: TripVehicle[], { plan_detail, delete_detail = '[]' }: Plan) {
  // Say 11 and 12 are stored, 12 is deleted, and the dealer sends 11 with `people_num` 3 and one
  // vehicle without an id. The result is 11 with 3 people and its other fields kept, then the new
  // one under a fresh id. A stored vehicle that isn't sent stays as it was, and a sent id that
  // isn't stored is ignored.
  const sent: TripVehicle[] = JSON.parse(plan_detail)
  const deleted: unknown[] = JSON.parse(delete_detail)
  const kept = before.filter(({ detail_id }) => !deleted.includes(detail_id))
  return [
    ...kept.map((one) => ({ ...one, ...sent.find(({ detail_id }) => detail_id === one.detail_id) })),
    ...sent.filter(({ detail_id }) => !detail_id).map((one) => ({ ...one, detail_id: nextId() })),
  ]
}

/** The trips that the dealer has booked, the people who are registered for them, and where they meet. */
export function tripRoutes(main: Hono, { trips, tours }: World) {
  // Returns the stored object itself, so the handlers below change the list by changing the
  // result.
  const find = (code: unknown) => trips.find(({ tripplan_code }) => tripplan_code === code)

  /** The time slots of a factory area on a day, and how many more vehicles can come in each. */
  function slotsOf(area: string, date: string, except?: Trip): TimeSlot[] {
    if (date === inDays(DAYS_TO_CLOSED_DAY)) return []
    // Trips with status -2 or -3 give their places back, while -1 still counts. `except` leaves
    // out the trip that is being edited, whose old vehicles would otherwise count against its new
    // ones.
    const others = trips.filter(
      (trip) => trip !== except && trip.status > -2 && trip.area_code === area && trip.date === date,
    )
    return slots.map(({ id, from, to }) => {
      const taken = others.filter(({ time }) => String(time?.[0]?.time_id) === String(id))
      // Vehicles are counted, not trips. A slot with one trip of two vehicles has 3 - 2 = 1 place
      // left.
      const vehicles = taken.reduce((sum, { plan_detail = [] }) => sum + plan_detail.length, 0)
      return { id, time: `${from}-${to}`, num: Math.max(0, VEHICLES_PER_SLOT - vehicles) }
    })
  }

  /** Changes a trip to what `plan` says. If this can't be done, returns the reason. */
  function store(trip: Trip, plan: Plan): string | undefined {
    const vehicles = storedVehicles(trip.plan_detail ?? [], plan)
    const slot = slotsOf(trip.area_code!, plan.arrive_date, trip).find(
      ({ id }) => String(id) === plan.arrive_time,
    )
    // A slot that isn't found, as on the closed day, has room for 0 vehicles. Overnight tours skip
    // the check, since their `arrive_time` is no slot id. Nothing up to this line writes to the
    // trip, so a refusal leaves it as it was.
    if (!trip.is_live && (slot?.num ?? 0) < vehicles.length) return '该时间段已约满，请选择其他时间'
    const isChosen = JSON.parse(plan.dining_area)
    Object.assign(trip, {
      plan_detail: vehicles,
      is_car: plan.is_car,
      phone: plan.phone,
      remark: plan.remark,
      dining_arr: trip.dining_arr!.map((area) => ({
        ...area,
        is_choose: isChosen.includes(area.area_code) ? '1' : '0',
      })),
      ...(trip.is_live
        ? {
            date: plan.arrive_date,
            reach_time: `${plan.arrive_date} ${plan.arrive_time}`,
            male_bed_num: Number(plan.male_bed_num),
            female_bed_num: Number(plan.female_bed_num),
          }
        : atSlot(plan.arrive_date, Number(plan.arrive_time))),
    })
    return undefined
  }
  const planOf = async (context: Context): Promise<Plan> => JSON.parse((await formOf(context)).tripJsonStr)

  main.get('/tourism/v1/product/getOpenDate', (context) =>
    ok(context, { open_date: inDays(0), close_date: inDays(60) }),
  )
  main.get('/tourism/v1/product/getOpenDateTime', (context) => {
    const { area_code, date } = context.req.query()
    return ok(context, slotsOf(area_code, date))
  })
  main.get('/tourism/v1/product/eachDataBedsNum', (context) =>
    ok(context, [
      { room_name: '麦香楼101', num: 4 },
      { room_name: '麦香楼102', num: 0 },
    ]),
  )

  main.post('/tourism/v1/trip/save', async (context) => {
    const plan = await planOf(context)
    const tour = tours.find(({ product_code }) => product_code === plan.product_code)
    if (!tour) return refuse(context, '该景点已下架')
    const trip: Trip = {
      tripplan_code: `trip-${nextId()}`,
      product_code: tour.product_code,
      product_name: tour.product_name,
      area_code: tour.reception_area_code,
      is_live: tour.is_live,
      status: 0,
      isCancel: true,
      is_allow_del_car: true,
      dining_arr: dining(tour.dining_arr),
      scenic_num: tour.product_detail?.length,
      scenic_headimg: tour.product_detail?.[0]?.headimg,
      senic_name: tour.product_detail?.[0]?.name,
      scenic_desc: tour.product_detail?.[0]?.desc,
      report_list: [],
    }
    const refusal = store(trip, plan)
    if (refusal) return refuse(context, refusal)
    // The trip joins the list only after `store` has accepted the plan, so a refused booking adds
    // no entry.
    trips.unshift(trip)
    return ok(context, trip.tripplan_code)
  })
  main.post('/tourism/v1/trip/edit', async (context) => {
    const plan = await planOf(context)
    const trip = find(plan.tripplan_code)
    if (!trip || trip.status < 0) return refuse(context, '该行程不能修改')
    const refusal = store(trip, plan)
    return refusal ? refuse(context, refusal) : ok(context)
  })
  main.post('/tourism/v1/trip/canl', async (context) => {
    const trip = find((await formOf(context)).tripplan_code)
    if (!trip?.isCancel) return refuse(context, '该行程不能取消')
    // Clearing `isCancel` makes a second cancellation fail. Status -2 blocks later edits and frees
    // the places of the vehicles in `slotsOf`.
    Object.assign(trip, { status: -2, isCancel: false })
    return ok(context)
  })
  main.post('/tourism/v1/trip/list', async (context) => {
    const { page } = await formOf(context)
    return ok(context, pageOf(trips, { pageNo: page, pageSize: 4 }).rows)
  })
  main.get('/tourism/v1/trip/detail', (context) => {
    const trip = find(context.req.query('tripplan_code'))
    return trip ? ok(context, trip) : refuse(context, '该行程不存在')
  })

  main.post('/tourism/v1/storetripReports/updatestate', async (context) => {
    const { id, state } = await formOf(context)
    const people = trips.flatMap(({ report_list = [] }) => report_list)
    const registrant = people.find((one) => String(one.id) === id)
    if (!registrant) return refuse(context, '报名信息不存在')
    registrant.state = Number(state)
    return ok(context)
  })
  main.post('/tourism/v1/storetrip/set', async (context) => {
    const { tripCode, signDate, signAddress } = await context.req.json()
    const trip = find(tripCode)
    if (!trip) return refuse(context, '该行程不存在')
    trip.tripgroupinfo = { signDate, signAddress }
    return ok(context, tripCode)
  })
  // The query parameter `id` carries the trip's code. An unknown trip is answered with ok and no
  // data, not with a refusal.
  main.get('/tourism/v1/storetripset/detail', (context) =>
    ok(context, find(context.req.query('id'))?.tripgroupinfo),
  )
}
