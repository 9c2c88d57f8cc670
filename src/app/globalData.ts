import { reactive } from 'vue'
import type {
  DealerUser,
  DiscountMaterial,
  Factory,
  MsgUser,
  SalesmanContact,
  ShippingStation,
  UserProfile,
} from '@/app/types'
import type { ImConversation } from '@/platform/messaging'
import { settings } from '@/settings'

/** What belongs to the signed-in dealer. It goes back to these values when he signs out. */
export const dealerDefaults = () => ({
  dealerUser: {} as DealerUser,
  openIdCode: '',
  /** The factory that the dealer works with now. The login sets one that sells by monthly plans, if he has any. */
  factory: null as Factory | null,
  isFactoryChosen: false,
  factoryList: [] as Factory[],
  userInfo: {} as UserProfile,
  msgUser: {} as MsgUser,
  /** The conversation with the dealer's salesman. */
  salesmanChat: {} as Partial<ImConversation>,
  /** The dealer's unread chat messages have been counted. */
  areChatsCounted: false,
  /** The dealer's salesman has a messaging account: pages offer a chat with him. */
  hasSalesmanChat: false,
  isTestAccount: false,
  /**
   * The dealer's push alias, set when he taps a push on an iPhone. When the app goes to the background, the server
   * clears the number on the app's icon for this alias.
   */
  pushAlias: '',
  wasPushTapped: false,
  /** The code of the order whose page was opened last. */
  lastOpenedOrder: '',
  fetchesByTricycle: false,
  /** False while the server is still preparing the dealer's data. He can't order yet, and reads `preparingText`. */
  isDataReady: undefined as boolean | undefined,
  preparingText: '',
  salesmanInfo: null as SalesmanContact | null,
})

/** The state that all pages share. It lives as long as the app runs. */
export const globalData = reactive({
  ...dealerDefaults(),

  /** The step-by-step trace of the login, for the trouble report. */
  loginLog: '',
  testCode: settings.testCode,

  system: '',
  phoneModel: '',
  windowWidth: 600,
  windowHeight: 700,
  statusBarHeight: 30,
  barsHeight: 44,
  titleBarHeight: 68,

  rebateMaterialMap: {} as Record<string, DiscountMaterial>,
  seaStations: [] as ShippingStation[],
  /** Share of an order's money that can't be paid with rebates. */
  orderMinPay: 0.5,

  posterTips:
    '热卖、满赠、抢购、满减类型的宣传图生成后宣传图上会带有此商品的二维码，客户扫码后可直接向您预定，预定信息可以在我的-》门店助手-》门店订单中查看，请注意客户的货款仍需线下支付给您',
  /** The home tab loads its goods anew when it shows again. */
  isHomeOutdated: false,
  /**
   * Where the dealer has dragged the round buttons of `EdgeBalls`: to which side, and how many px above the page's
   * foot.
   */
  ballPlace: { isLeft: true, bottom: 0 },
})

export const isSignedIn = () => Boolean(globalData.dealerUser.code)

/**
 * Gives a function that tells whether the same dealer is still signed in. Call this before a request, and the function
 * when the answer has come.
 */
export function thisDealerOnly() {
  const { dealerUser } = globalData
  return () => globalData.dealerUser === dealerUser
}

export const isIos = () => globalData.system === 'ios' || /iPhone|iPad/.test(globalData.phoneModel)
