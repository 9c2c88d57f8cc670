/**
 * The signed-in dealer, as the server describes him after the login. An empty `code` means that nobody is signed in.
 */
export interface DealerUser {
  code?: string
  name?: string
  /**
   * The phone number with which the dealer signs in. It is also his push alias, and his messaging account if `msgUser`
   * has none.
   */
  staffUser?: string
  loginUserName?: string
  openId?: string
  wechatId?: string
  pkCustomer?: string
  corpCode?: string
  custFlag?: string
  custLevel?: string
  vjob?: string
  deptType?: string
  /** With "1" the dealer sees prices. */
  isShowPrice?: string
  isAbleHtml?: unknown
  showHtml?: string
  tel1?: string
  userId?: string
  utype?: string
  /** The user id of the dealer's salesman, where the sign-in gives it. */
  contractor?: string
  transportType?: string
  isCanPolicy?: string
  /** The dealer's account of the messaging service, where the server gives one. */
  msgUser?: MsgUser
  factoryAndSale?: Factory[]
}

export interface Factory {
  code: string | number
  name: string
  /** 1: the dealer fetches the goods at the factory; 0 and 2: they are delivered. */
  saleType: string | number
  pkOrg?: string
  /** The ways in which the factory sells. The cart uses the first one. */
  saleInfo?: { saleType: string | number }[]
}

/** The dealer's account of the messaging service. */
export interface MsgUser {
  name?: string
  password?: string
}

/** The chat platform's profile of the user, with all members that the platform gives. */
export interface UserProfile {
  nickName?: string
  avatarUrl?: string
  [field: string]: unknown
}

export interface ShippingStation {
  defdocId: string
  name: string
}

export interface DiscountMaterial {
  pkMaterial: string
  code: string
  name: string
}

export interface SalesmanContact {
  salesmanCode?: string
  salesmanName?: string
  salesmanPhone?: string | number
}

/** One of the dealer's companies to which an order is invoiced. */
export interface SubCustomer {
  code: string
  name: string
  pkCustomer: string
}

/** Where a delivered order goes. */
export interface DeliveryAddress {
  id?: number | string
  /** The key that stands for the address in requests. */
  pkAddress?: string
  /** The customer to whom the address belongs. */
  pkCustomer?: string
  name?: string
  tel?: string | number
  address?: string
  /** "Y" for the dealer's default address. */
  isDefault?: string
}
