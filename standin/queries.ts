/*
 * Puts together the query for each page from one sample world, so that most codes, ids and records
 * in the queries belong to data that exists there. One factory is picked first, then a goods item
 * and an order of that same factory. Fragments built from these are shared by pages that take the
 * same input, so a change to a fragment reaches each page that uses it. All of it runs once, when
 * the module is loaded: a sample list that turns out empty can fail the import, and the planned
 * day stays as worked out then.
 */
import type { PageQuery } from '@/platform/pages'
import { nextMonth } from '@/features/orders/delivered/deliveryDays'
import { diningAreas } from './tours'
import { sampleTrips } from './trips'
import { sampleWorld } from './world'

/**
 * The queries below take several of these lists by position, such as `quality.requests[2]` or
 * `patrols[1]`. Reordering the samples therefore changes what a page is opened with.
 */
const {
  content,
  goods,
  orders,
  gifts,
  dealer,
  book,
  invoicingUnits,
  bankCards,
  policies,
  vehicles,
  quality,
  retail,
  patrols,
} = sampleWorld()
/**
 * The dealer's first factory decides which goods item and which order are picked below. The
 * exclamation mark only quiets the type checker; without a list of factories this line throws.
 */
const [factory] = dealer.factoryAndSale!
/**
 * The goods item has to come from the chosen factory, because the order confirmation gets both in
 * one query. If the factory had no goods, `material` would be undefined and reading its code below
 * would throw.
 */
const [material] = goods.filter(({ factoryCode }) => factoryCode === factory.code)
/**
 * The first order of the same factory. It is taken apart at once, so at least one order must have
 * this factory's code.
 */
const [{ id, order, items }] = orders.filter((one) => one.factory === factory.code)

/**
 * Some contents may have no path, and both video pages are opened with this item, one of them by
 * its `contentPath`. The first item that has one is taken.
 */
const video = content.items.find(({ contentPath }) => contentPath)!

/**
 * The count and amounts are fixed and aren't worked out from the goods item, so they stay the same
 * when the samples or their prices change.
 */
const goodslist = [
  { material, materialCode: material.code, count: 2, totalMeasRate: '2000.000', money: '6560.00' },
]
/**
 * The keys are written in lower case here, while the page that confirms an order gets
 * `factoryCode` and `factoryName`. The two spellings can't be swapped without changing the pages
 * that read them.
 */
const storedOrder = { id, factorycode: factory.code, factoryname: factory.name }
/**
 * Both the gift pages and the pages for goods new to the dealer get the order in this shape, so
 * they all work on the same order and items.
 */
const orderJson = { order, items }
/**
 * The gifts are spread first, so the order, the empty list of rebates and the factory win over
 * fields of the same name. The page that edits gifts adds the order's id to this.
 */
const giftsToChoose = { ...gifts, orderJson, rebateList: [], seller: factory }
/**
 * The month and the billing unit that the rebate pages have in common. Each page's entry adds its
 * own field, such as `pageTypeName`, where it needs one.
 */
const billing = { selectDate: book.months[0], customer: invoicingUnits[0] }
/**
 * Of the gifts only `showGifts` is passed on here, not the whole record as in `giftsToChoose`.
 */
const newToDealer = { orderJson, showGifts: gifts.showGifts, seller: factory }

/**
 * The third day of next month, though the field is called `month`. The pattern is tied to the end
 * of the text so that only the day changes: 2027-01-01 becomes 2027-01-03. Without the `$` the
 * first match would be the month, giving 2027-03-01.
 */
const plannedDay = {
  month: nextMonth().start.replace(/01$/, '03'),
  customerCode: dealer.pkCustomer,
  customerName: dealer.name,
  seller: factory,
}

/** The queries with which pages can be opened, by the path of the page. Pages that aren't listed need no query. */
export const queries: Record<string, PageQuery> = {
  'pages/goods/goodsdetail/goodsdetail': { goodsCode: material.code },
  'pages/goods/goodslist/goodslist': { keyword: '面' },
  'pages/bindphone/bindphone': { openId: dealer.openId },

  'pages/order/confirmorder/confirmorder': {
    goodslist,
    factoryCode: factory.code,
    factoryName: factory.name,
  },
  'pages/order/orderdetail/orderdetail': { orderCode: `DD${id}`, orderState: '3', yh: 1 },
  'pages/order/copyorderlocal/copyorderlocal': storedOrder,
  'pages/order/modifyorderlocal/modifyorderlocal': storedOrder,
  'secondPages/order/editorderlocal/editorderlocal': storedOrder,
  'pages/order/nonlocalconfirm/nonlocalconfirm': { goodslist },
  'pages/order/copyorder/copyorder': { id: '100001' },
  'secondPages/order/editorder/editorder': { id: '100001', code: 'DD100001' },
  'pages/order/freegift/freegift': giftsToChoose,
  'pages/order/editfreegift/editfreegift': { ...giftsToChoose, orderId: id },
  'pages/order/newgoods/newgoods': newToDealer,
  'pages/order/editnewgoods/editnewgoods': { ...newToDealer, orderid: id },
  'pages/order/fuconfirm/fuconfirm': { id: '300005', factory: factory.code, ordercode: 'DD300005' },
  'secondPages/fuProductReport/fuCopyOrder': { id: '300001', seller: factory },
  'secondPages/fuProductReport/reportList': plannedDay,
  'secondPages/fuProductReport/addReport': plannedDay,
  'pages/order/myaddress/myaddress': {
    addressInfo: [{ name: '王裕丰', tel: '13912345678', address: '石家庄市长安区粮食市场12号' }],
  },

  'firstPages/evaluation/evaluation': {
    code: {
      ...{
        orderCode: 'DD200101',
        price: 86.5,
        totalPrice: 1.2,
        driverName: '赵师傅',
        driverTel: '13613211234',
      },
      ...{ carNo: '冀A88F21', leaveTime: '2027-01-04 07:40:00' },
    },
  },

  'firstPages/messageinfo/messageinfo': { code: 'message-1', text: '10000', name: '系统消息' },
  'firstPages/my/mycheck/mycheck': {
    month: book.months[1],
    cusCode: invoicingUnits[0].code,
    corpCode: '99999',
  },
  'pages/tabMessage/chatpage/chatpage': {
    info: { key: 'chat-60021', type: 3, username: '60021', nickName: '李业务' },
  },
  'firstPages/my/policy/policydetail/policydetail': { policyId: policies[0].ncPolicy.id },
  'firstPages/my/policy/confirmpolicy/confirmpolicy': {
    formData: policies[0],
    elementList: [{ name: 'reason', title: '申请原因', type: 'textarea', value: '同类产品降价' }],
  },

  'secondPages/deliveryAddress/addressDetail': {
    id: '501',
    pkaddress: 'pk-address-501',
    pkcustomer: dealer.pkCustomer,
    status: 1,
  },

  'secondPages/rebatePages/myNewRebate/noodleSalesRebate': billing,
  'secondPages/rebatePages/myNewRebate/flourSalesRebate': { ...billing, pageTypeName: '面粉' },
  'secondPages/rebatePages/myNewRebate/flourFundRebate': { ...billing, pageTypeName: '挂面' },
  'secondPages/rebatePages/myNewRebate/fundRebateDetail': { ...billing, page: '1' },
  'secondPages/rebatePages/rebatetypedetail/rebatetypedetail': {
    selectDate: book.months[0],
    data: {
      customerCode: dealer.code,
      result: [
        { title: '类别', dataList: [{ value: '奖励金额' }] },
        { title: '原味类', dataList: [{ value: '44.00' }] },
      ],
    },
  },
  'firstPages/my/carnoManage/carnoDetail/carnoDetail': { carNo: vehicles[0].vehicleNo },
  'secondPages/goodsLicence/report': { goods: quality.requests[0] },
  'secondPages/goodsLicence/reportInfo': { id: quality.requests[1].id },
  'secondPages/goodsLicence/detail': { list: quality.requests[2].certImgList },
  'secondPages/goodsQuality/report': { goodslist: quality.objections.slice(0, 2) },
  'secondPages/goodsQuality/detail': { info: quality.objections[2] },

  'firstPages/my/mybargain/mybargain': { userId: retail.shops[0].id, titleName: '成交率', type: 4 },
  'firstPages/content/videoinfo/videoinfo': { videoInfo: video, arrindex: 0 },
  'firstPages/my/videoinfo/videoinfo': { contentPath: video.contentPath, contentDesc: video.contentTotal },

  'secondPages/bankCard/addCard': { ismodify: 'true', data: bankCards[0] },
  'firstPages/service/reportinventory/reportinventory': { serveName: '库存上报' },

  'firstPages/content/imageText/imageText': { contentid: 'content-2' },
  'firstPages/content/contentinfo/contentinfo': { contentid: 'content-3' },
  'secondPages/contentTogether/joinTogether': { id: 'survey-1', title: '新品口味大调查', index: 0 },
  'secondPages/contentTogether/joinDetail': { id: 'survey-3', title: '春季活动您来定' },
  'firstPages/energize/registered/saleman/saleman': { sharename: dealer.loginUserName },
  'firstPages/energize/registered/toprogram/toprogram': { sharename: dealer.loginUserName },
  'firstPages/energize/registered/downloadapp/downloadapp': { isBack: '1' },
  'firstPages/energize/registered/wenque/wenque': { sharename: dealer.loginUserName },
  'secondPages/workcircle/storecircle/storecircle': { customerId: 'shop-1', customerName: '惠民粮油店' },
  'secondPages/workcircle/personalwork/personalwork': { userId: 'salesman-1', name: '周小宁' },
  'secondPages/workcircle/recorddetail/recorddetail': { record: patrols[1], isfake: 'false' },
  'firstPages/my/industrialTour/touristAttractions/touristAttractions': { productcode: 'tour-1' },
  'firstPages/content/praisepeo/praisepeo': { praiseList: [{ userName: '王五粮油' }] },

  'firstPages/my/dealertaskdetail/taskNoodlesDetail': { start: book.months[0], end: book.months[0] },
  'firstPages/my/inspire/rankdetail/rankdetail': { userid: 'sales-1' },
  'firstPages/visitorder/visitordertocust/visitordertocust': { orderNo: 'BF2001' },
  'firstPages/my/industrialTour/setTour/setTour': {
    productcode: 'tour-1',
    islive: 0,
    areacode: 'area-1',
    diningarr: diningAreas,
  },
  'firstPages/my/industrialTour/morePerson/morePerson': { flag: 'true', list: sampleTrips()[1].report_list },
}
