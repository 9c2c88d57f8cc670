/*
 * Invents factory tours and serves them with their likes, comments and shares. The handlers find a
 * tour by its code and change that object in `tours` directly, so later requests show the new
 * figures. Each list of likes or comments has a separate number beside it, and the two must change
 * together.
 */
import type { Hono } from 'hono'
import type { DiningArea, TourComment, TourProduct } from '@/features/tours/tours'
import { ok, refuse } from './answers'
import type { World } from './world'

const names = ['挂面工厂一日游', '面粉工厂深度参观', '麦田与磨坊两日游', '新品研发中心开放日', '物流基地参观']

export const diningAreas: DiningArea[] = [
  { area_code: 'D1', area_name: '一号餐厅' },
  { area_code: 'D2', area_name: '面食体验馆' },
]

/**
 * The remainder keeps the number within the six pictures 0 to 5, so callers may add up indexes
 * freely.
 */
const picture = (number: number) => `/sample/images/content/post${number % 6}.png`

const commentsOf = (count: number): TourComment[] =>
  Array.from({ length: count }, (_, at) => ({
    user_name: ['王五粮油', '鸿运商行', '丰收粮行'][at % 3],
    user_photo: '',
    comment: ['车间特别干净，带客户来看很有说服力', '孩子们玩得很开心', '讲解很细，收获不小'][at % 3],
  }))

/**
 * Gives one to three places, and each further place has one part less to see. For `at` 1 there are
 * two places, with three and two parts.
 */
const places = (at: number) =>
  ['智能磨粉车间', '挂面生产线', '面食文化馆'].slice(0, (at % 3) + 1).map((name, number) => ({
    name,
    stay_time: number + 1,
    headimg: picture(at + number),
    desc: '从小麦进仓到成品出库，全程参观通道，隔着玻璃看清每一道工序。',
    scenic_spot: ['清理', '研磨', '包装'].slice(0, 3 - number).map((spot, one) => ({
      name: `${spot}工序`,
      headimg_url: picture(at + number + one + 1),
      brief: '自动化设备，每小时处理二十吨。',
    })),
  }))

/** Day tours and one overnight tour, with up to four pictures and up to six comments. */
export const sampleTours = (): TourProduct[] =>
  names.map((product_name, at) => ({
    product_code: `tour-${at + 1}`,
    product_name,
    product_img_url: Array.from({ length: [3, 1, 4, 0, 2][at] }, (_, one) => picture(at + one)),
    desc: '适合带着客户一起来：看生产、尝新品、谈合作，一天时间刚刚好。',
    like_list: at ? [] : ['王五粮油', '鸿运商行'],
    like_num: at ? 0 : 2,
    comments_list: commentsOf([6, 1, 0, 2, 0][at]),
    comments_num: [6, 1, 0, 2, 0][at],
    share_num: at === 1 ? '7' : 3,
    product_detail: places(at),
    is_live: at === 2 ? 1 : 0,
    reception_area_code: `area-${(at % 2) + 1}`,
    dining_arr: at === 3 ? [] : diningAreas,
  }))

/**
 * The five sample tours fill one page of three and one of two.
 */
const PAGE_SIZE = 3

/** Tours of the maker's factories, with their likes, comments and shares. */
export function tourRoutes(main: Hono, { tours }: World) {
  const find = (code: unknown) => tours.find(({ product_code }) => product_code === code)

  main.get('/tourism/v1/product/list', (context) => {
    // Without `pageNo` this is NaN, and the slice is empty.
    const pageNo = Number(context.req.query('pageNo'))
    const shown = tours.slice((pageNo - 1) * PAGE_SIZE, pageNo * PAGE_SIZE)
    return ok(
      context,
      shown.map(({ product_detail: _, ...tour }) => tour),
    )
  })
  main.get('/tourism/v1/product/detail', (context) => {
    const tour = find(context.req.query('productCode'))
    return tour ? ok(context, tour) : refuse(context, '该景点已下架')
  })
  main.get('/tourism/v1/product/comment/list', (context) =>
    ok(context, find(context.req.query('productCode'))?.comments_list ?? []),
  )
  main.post('/tourism/v1/product/like', async (context) => {
    const { productCode, userName } = await context.req.json()
    const tour = find(productCode)
    if (!tour) return refuse(context, '该景点已下架')
    tour.islike = true
    // A user name counts once: a repeated like succeeds but changes neither the list nor the
    // number. `islike` belongs to the tour, not to a user.
    if (!tour.like_list!.includes(userName)) {
      tour.like_list!.push(userName)
      tour.like_num!++
    }
    return ok(context)
  })
  main.post('/tourism/v1/product/comment', async (context) => {
    const { productCode, userName, userPhoto, comment } = await context.req.json()
    const tour = find(productCode)
    if (!tour) return refuse(context, '该景点已下架')
    // The newest comment goes first.
    tour.comments_list!.unshift({ user_name: userName, user_photo: userPhoto, comment })
    tour.comments_num!++
    return ok(context)
  })
  main.post('/tourism/v1/product/share', async (context) => {
    const { productCode } = await context.req.parseBody()
    const tour = find(productCode)
    // The count may be text, as in the second sample tour. `Number` turns '7' into 7, so the
    // result is 8 and not '71'. An unknown tour is ignored and still answered with success.
    if (tour) tour.share_num = Number(tour.share_num) + 1
    return ok(context)
  })
  // Known tours share one poster, and an unknown code gives an empty text instead of a refusal.
  main.get('/tourism/v1/product/imgUrl', (context) =>
    ok(context, find(context.req.query('productCode')) ? '/sample/images/tour/poster.jpg' : ''),
  )
}
