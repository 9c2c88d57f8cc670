import { globalData } from '@/app/globalData'
import { listOf, textsOf } from '@/app/records'
import { showFailure, type Answer } from '@/app/servers'
import { settings } from '@/settings'

/** A dining place of a factory area. In a booked trip its name is in `name`, and `is_choose` is "1" if it is chosen. */
export interface DiningArea {
  area_code: string
  area_name?: string
  name?: string
  is_choose?: string | number
}

export const isChosen = ({ is_choose }: DiningArea) => String(is_choose) === '1'

export interface TourComment {
  user_name?: string
  user_photo?: string
  comment?: string
}

interface Sight {
  name?: string
  headimg_url?: string
  brief?: string
}

/** A place of a tour's programme. */
interface TourAttraction {
  name?: string
  /** In hours. */
  stay_time?: number | string
  headimg?: string
  desc?: string
  scenic_spot?: Sight[]
}

/** A visit to one of the maker's factories. Dealers can book it. */
export interface TourProduct {
  product_code: string
  product_name: string
  product_img_url?: string[]
  desc?: string
  like_list?: string[]
  like_num?: number
  islike?: boolean
  comments_list?: TourComment[]
  comments_num?: number
  share_num?: number | string
  product_detail?: TourAttraction[]
  /** 1: an overnight trip with beds, 0: a day trip in a reception slot. */
  is_live?: number
  reception_area_code?: string
  dining_arr?: DiningArea[]
}

/** Reads a tour from an answer. Its pictures, places and sights become lists, even if the server left them out. */
export const readTour = (raw: Record<string, unknown>): TourProduct => ({
  ...(raw as unknown as TourProduct),
  product_img_url: textsOf(raw.product_img_url),
  product_detail: listOf<TourAttraction>(raw.product_detail).map((place) => ({
    ...place,
    scenic_spot: listOf<Sight>(place.scenic_spot),
  })),
})

/** A vehicle of a trip. If the maker sends the vehicles, the trip has only one entry, without a plate. */
export interface TripVehicle {
  car_name: string
  people_num: number | string
  price?: string
  /** Missing until the server has stored the vehicle. */
  detail_id?: number | string
  driver_name?: string
  driver_phone?: string
}

export interface TripRegistrant {
  id: number | string
  reportName?: string
  reportTel?: string
  wxPhoto?: string
  taxNum?: number
  signNum?: number
  /** 2: passed, 3: rejected. */
  state?: number
}

/** A trip that the dealer has booked. */
export interface Trip {
  tripplan_code: string
  product_code: string
  product_name: string
  date?: string
  /** The reception slot of a day trip: only the first entry counts. */
  time?: { time_id: number | string }[]
  /** When the group arrives. For an overnight trip this is the day, a blank and the time. */
  reach_time?: string
  leave_time?: string
  area_code?: string
  /** 0: under audit, 1: approved, -1: over, -2 and -3: cancelled. */
  status: number
  isCancel?: boolean
  is_live?: number
  /** 1: the maker sends the vehicles. */
  is_car?: number | string
  is_allow_del_car?: boolean
  plan_detail?: TripVehicle[]
  male_bed_num?: number | string
  female_bed_num?: number | string
  phone?: string
  remark?: string
  dining_arr?: DiningArea[]
  scenic_num?: number
  scenic_headimg?: string
  senic_name?: string
  scenic_desc?: string
  report_list?: TripRegistrant[]
  report_num?: number
  signreport_list?: TripRegistrant[]
  signreport_num?: number
  unsignreport_list?: TripRegistrant[]
  unsignreport_num?: number
  /** Where and when the group meets. */
  tripgroupinfo?: { signDate?: string; signAddress?: string }
}

/** Reads a trip from an answer. Some servers send an empty text instead of an empty list. */
export const readTrip = (trip: Trip): Trip => ({
  ...trip,
  plan_detail: listOf(trip.plan_detail),
  dining_arr: listOf(trip.dining_arr),
})

/**
 * Reads the trips from an answer. A trip that is `known` already keeps its record, which is brought up to date. The
 * reason: a dialog may be open that works on this record.
 */
export function readTrips(value: unknown = [], known: Trip[]) {
  if (!Array.isArray(value)) return undefined
  const rows = listOf<Trip>(value).map((given) => {
    const trip = readTrip(given)
    const same = known.find(({ tripplan_code }) => tripplan_code === trip.tripplan_code)
    if (!same) return trip
    const gone = Object.keys(same).filter((name) => !(name in trip))
    return Object.assign(same, Object.fromEntries(gone.map((name) => [name, undefined])), trip)
  })
  return { rows }
}

export const isOvernight = (trip: Pick<Trip, 'is_live'>) => Number(trip.is_live) === 1
/** The maker sends the vehicles. */
export const isDispatched = (trip: Pick<Trip, 'is_car'>) => Number(trip.is_car) === 1

/** The dealer as the leader of the group. Almost every request about tours sends these fields. */
export function tourLeader() {
  const { name, pkCustomer, loginUserName, staffUser } = globalData.dealerUser
  return { name, customerPk: pkCustomer, leaderName: loginUserName, leaderPhone: staffUser }
}

/** The user who likes, comments or shares. These fields go with each such request. */
export function tourActor() {
  const { name, code, pkCustomer, loginUserName, staffUser } = globalData.dealerUser
  return {
    userId: staffUser,
    userType: '1',
    userName: loginUserName,
    userPhoto: globalData.userInfo.avatarUrl,
    organizationPk: pkCustomer,
    organizationCode: code,
    organizationName: name,
  }
}

export const showTourFailure = (answer: Answer<unknown>, ms = 1500) =>
  showFailure(answer, '请求出错', { ms, lost: '请求超时,请稍后重试' })

/** The card that the phone's own share button sends from the pages about tours. */
export const tourShareCard = (path: string) => ({
  title: '工业旅游',
  path,
  imageUrl: `${settings.imgUrlPrefix}shareimg.jpg`,
})
export const tourShareTexts = { sent: '分享成功', failed: '分享失败' }
