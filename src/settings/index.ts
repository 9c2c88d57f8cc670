// The settings of the app. Their defaults are for the stand-in server. A build for real servers takes each setting from
// an environment variable: RUVA_ and the name in capitals, such as RUVA_REQ_URL for `reqUrl`.
const standin = '/sample'

/** Made up for the stand-in server: no build for real servers may keep one of these. */
const madeUp = {
  /** The main server and the one that takes its place when it fails. */
  reqUrl: `${standin}/main`,
  reqUrlRight: `${standin}/fallback`,
  /**
   * The servers of 闻雀 (the salesmen's app), the dealer ERP, sales data, visits, finance, transport agreements and bank
   * pages, in this order.
   */
  reqWenQueUrl: `${standin}/wenque`,
  reqErpUrl: `${standin}/erp`,
  reqDataUrl: `${standin}/data`,
  visitUrl: `${standin}/visit`,
  financialBaseUrl: `${standin}/finance`,
  logisticsUrl: `${standin}/logistics`,
  yinqiUrl: `${standin}/yinqi/`,

  /**
   * The object store and its folders of pictures, to which the path of a picture is added. Below them, the pictures
   * that show where a record has none.
   */
  imgsUrl: standin,
  imgUrlPrefix: `${standin}/images/`,
  imgUrlPrefixContent: `${standin}/images/content/`,
  defaultImg: `${standin}/images/default_goods.png`,
  defaultUserImg: `${standin}/images/default_user.png`,
  defaultUserImg1: `${standin}/images/default_user.png`,
  defaultStoreImg: `${standin}/images/default_store.png`,
  noImg: `${standin}/images/none.png`,
  defaultFile: `${standin}/images/default_file.png`,

  /**
   * 闻雀, the salesmen's app: its Android package, the MD5 digest that a download must have, its page in the app store,
   * and the picture of the QR code from which others get it.
   */
  appUrl: `${standin}/files/wenque.apk`,
  appDigest: 'd913cb7949d3bd674641be61026c3c66',
  appStoreUrl: 'https://apps.apple.com/',
  appQrUrl: `${standin}/images/wenque_qr.png`,

  /** This app's own Android package, for a reinstall when the server names none, and the digest of that very file. */
  packageUrl: `${standin}/files/ruva.apk`,
  packageDigest: '250340cefa88ed8f82f8b46d4fa943ec',

  /**
   * The dealer code of the account with which the app stores test the app. Only this account can block authors of the
   * content feed.
   */
  testCode: '0000000',
  /** The mobile number whose posts in the content feed are the maker's own. */
  publishingAccount: '13800000000',
  /** The maker's telephone number for users of 闻雀, the salesmen's app, and of 禾账房, the program for finance staff. */
  toolHotline: '400-800-1234',
}

const defaults = {
  ...madeUp,

  /** Bank pages may offer Android packages from their own host, and from this one. */
  yinqiPackageHost: '',
  /** Orders whose ERP number begins with this have amounts with three decimals. */
  preciseOrders: 'JHD',
  /** Rows on each page of a list, unless the list has a number of its own. */
  pageSize: 10,
  /** The account with which the maker and the app stores try the app. */
  testAccount: 'test',
  /**
   * The dealer codes of the maker's own managers, joined by ",". The me tab hides from them what only a dealer can own.
   */
  wxManagerCodes: '',
  /** The app id of the mini program that the pick-up page opens. */
  pickupProgram: '',
  /** The app id of 禾账房, the mini program for a dealer's finance staff. */
  stewardProgram: '',
  /** The last line of the pages that invite to 闻雀 and 禾账房. */
  toolFooter: '青麦湾 经销商服务',
  /** The application key of the messaging service. */
  appkeyYW: '',
}

type Environment = Record<string, string | undefined>

// vite.config.ts reads this file, too, and has no `import.meta.env`.
const environment: Environment = import.meta.env ?? {}

const variableOf = (name: string) =>
  `RUVA_${name.replace(/[A-Z]+/g, (capitals) => `_${capitals}`).toUpperCase()}`

function fromEnvironment<Value extends string | number>(name: string, standinValue: Value): Value {
  const given = environment[variableOf(name)]
  if (given === undefined) return standinValue
  return (typeof standinValue === 'number' ? Number(given) : given) as Value
}

export const settings = Object.fromEntries(
  Object.entries(defaults).map(([name, value]) => [name, fromEnvironment(name, value)]),
) as typeof defaults

/** Whether real dealers use the app: its main server isn't the stand-in server. */
export const isDeployed = () => !settings.reqUrl.startsWith(standin)

/**
 * The variables that a build for real servers still lacks. If none is set at all, the build is for the stand-in server,
 * and lacks nothing.
 */
export function missingVariables(given: Environment) {
  const variables = Object.keys(madeUp).map(variableOf)
  const missing = variables.filter((name) => given[name] === undefined)
  return missing.length < variables.length ? missing : []
}
