import { execFileSync } from 'node:child_process'
import { rmSync } from 'node:fs'
import { chromium, type Browser, type Locator, type Page, type Route } from 'playwright'
import { preview, type Plugin, type PreviewServer } from 'vite'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { Shell } from '@/app/shell'
import { chromiumOptions } from '../support/chromium'

// These tests build the app and use the result, with real taps and drags. All other tests run the source files. They
// can't find faults that only the built app has.

// Each run has a folder of its own, since two runs may build at the same time.
const outDir = `node_modules/.built-${process.pid}`

// On a busy machine the tests are slow, and must not fail for that.
const patient = { timeout: 300_000 }

let browser: Browser
const servers: PreviewServer[] = []

beforeAll(async () => {
  const command = ['node_modules/vite/bin/vite.js', 'build', '--bypass-lock', '--logLevel=error']
  execFileSync(process.execPath, [...command, `--outDir=${outDir}`], {
    // With the NODE_ENV of the tests, Vite would build the development version of the app.
    env: { ...process.env, NODE_ENV: 'production' },
    stdio: 'inherit',
  })
  browser = await chromium.launch(chromiumOptions())
}, patient.timeout)
afterAll(async () => {
  await browser?.close()
  await Promise.all(servers.map((server) => server.close()))
  rmSync(outDir, { recursive: true, force: true })
})

/**
 * Starts a server for the built app and opens an empty page of phone size. `start` loads the app into the page.
 * `faults` lists the errors that the page reports.
 */
async function openApp({
  reducedMotion,
  plugins,
}: { reducedMotion?: 'reduce' | 'no-preference'; plugins?: Plugin[] } = {}) {
  const server = await preview({
    logLevel: 'warn',
    plugins,
    build: { outDir },
    preview: { port: 0, host: '127.0.0.1' },
  })
  servers.push(server)
  const page = await browser.newPage({
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    reducedMotion,
  })
  page.setDefaultTimeout(60_000)
  const faults: string[] = []
  page.on('console', (message) => {
    if (message.type() === 'error') faults.push(`${message.text()} ${message.location().url}`)
  })
  page.on('pageerror', (error) => faults.push(String(error)))
  return { page, faults, start: () => page.goto(server.resolvedUrls!.local[0]) }
}

/** Taps buttons by their names. A pause before each tap keeps it from counting as the second of a double tap. */
const thumbOf = (page: Page) => async (name: string | RegExp) => {
  await page.waitForTimeout(400)
  await page.getByRole('button', { name, exact: true }).tap()
}

/** Returns a function that touches an element, `way` pixels above its middle, now or at the time `timestamp`. */
async function fingerOn(target: Locator) {
  // This trial touches nothing. It waits until the element stands still.
  await target.tap({ trial: true })
  const { x, y, width, height } = (await target.boundingBox())!
  const page = target.page()
  const finger = await page.context().newCDPSession(page)
  return (type: 'touchStart' | 'touchMove' | 'touchEnd', way?: number, timestamp?: number) =>
    finger.send('Input.dispatchTouchEvent', {
      type,
      timestamp,
      touchPoints: way === undefined ? [] : [{ x: x + width / 2, y: y + height / 2 - way }],
    })
}

/** Swipes up quickly on the wheel of a picker. The wheel goes on turning. */
async function swipeUp(target: Locator) {
  const touch = await fingerOn(target)
  await touch('touchStart', 0)
  for (const way of [20, 45, 70]) await touch('touchMove', way)
  await touch('touchEnd')
}

/** The entry at which a turning wheel will stop. */
const aimOf = (wheel: Locator) =>
  wheel.evaluate((list: HTMLElement) => {
    const [first] = list.children
    const middle = (list.parentElement!.clientHeight - first.clientHeight) / 2
    const moved = middle - new DOMMatrix(list.style.transform).m42
    return list.children[Math.round(moved / first.clientHeight)].textContent!.trim()
  })

test.concurrent('the app starts with the home tab', patient, async () => {
  const { page, faults, start } = await openApp()
  await start()
  await page.getByRole('heading', { name: '青麦湾ruva' }).waitFor()
  const tabs = await page.getByRole('navigation').getByRole('button').allTextContents()
  // The texts of the tabs also have the numbers of unread messages, which are left out here.
  expect(tabs.join(' ').match(/[^\d\s]+/g)).toEqual(['首页', '消息', '家人', '购物车', '我的'])
  // Waits until the app has fetched the scripts of all pages, which may report errors too.
  await page.waitForLoadState('networkidle', { timeout: 0 })
  expect(faults).toEqual([])
})

test.concurrent("a phone's shell takes the place of the browser's stand-ins", patient, async () => {
  const { page, start } = await openApp()
  await page.addInitScript(() => {
    /** Plays a part of the phone's shell. Functions that `answers` doesn't have return nothing. */
    const bridge = <Bridge extends object>(answers: Partial<Bridge>) =>
      new Proxy(answers, {
        get: (_, name) => answers[name as keyof Bridge] ?? (async () => undefined),
      }) as Bridge
    window.ruvaShell = {
      phone: bridge<Shell['phone']>({
        on: () => () => {},
        systemInfo: async () => ({
          platform: 'ios',
          model: 'iPhone',
          system: 'iOS 17',
          windowWidth: 390,
          windowHeight: 844,
          statusBarHeight: 47,
        }),
        version: async () => ({ name: '4.4.8', code: 448, resources: '4.4.8' }),
        mayNotify: async () => true,
        signInProviders: async () => ['weixin'],
        hasChatApp: async () => true,
        chatSignIn: async () => ({ openId: 'sample-openid-of-wang-yufeng' }),
      }),
      messaging: bridge<Shell['messaging']>({
        getConversation: async () => [
          { key: 'k', type: 3, username: 'u', nickName: '赵业务', unread_msg_count: 0, msg_text: '' },
        ],
        onMessages: () => () => {},
        onSyncConversation: () => () => {},
      }),
      transport(url, init) {
        document.body.dataset.asked = url
        return fetch(url, init)
      },
    }
  })
  await start()
  const tap = thumbOf(page)
  await tap('邢台青麦湾食品有限公司')
  await tap('确认')
  await tap(/消息$/)
  await page.getByText('赵业务').waitFor()
  const barHeight = () => document.documentElement.style.getPropertyValue('--status-bar-height')
  expect(await page.evaluate(barHeight)).toBe('47px')
  expect(await page.locator('body').getAttribute('data-asked')).toBeTruthy()
})

test.concurrent('the outline stands where the home tab will', patient, async () => {
  const { page, start } = await openApp()
  const script = new Promise<Route>((held) => page.route(/index-.*\.js/, held))
  // Leaves the login without an answer: for a signed-in dealer, the row of the search field has one more button.
  await page.route(/appNewloginByOpenid/, () => {})
  const started = start()
  const boxes = (...parts: Locator[]) => Promise.all(parts.map((part) => part.boundingBox()))

  const outline = page.locator('.outline')
  const [logo, search, card] = await boxes(...['img', 'p', 'div'].map((name) => outline.locator(name)))
  await (await script).continue()
  await started
  const home = await boxes(
    page.getByRole('img', { name: '青麦湾ruva' }),
    page.getByRole('button', { name: '商品名称/条形码' }),
    page.getByRole('region', { name: '常用服务' }),
  )
  expect(home).toEqual([logo, search, card])
})

test.concurrent('a notice and an enlarged picture show; no script runs but the own', patient, async () => {
  const { page, faults, start } = await openApp()
  const tap = thumbOf(page)
  await start()
  await tap('邢台青麦湾食品有限公司')
  await page.getByText('春节期间发货安排').waitFor()
  await tap('确认')
  await page.getByRole('heading', { name: '青麦湾自发粉' }).tap()
  await tap('放大图 1')
  await page.getByRole('dialog', { name: '图片预览' }).getByRole('img').first().waitFor()
  expect(faults).toEqual([])

  await page.evaluate(() => {
    document.body.insertAdjacentHTML('beforeend', '<img src="data:," onerror="document.title = 1">')
    const script = Object.assign(document.createElement('script'), { src: 'data:,document.title = 2' })
    return new Promise((end) => {
      script.onload = script.onerror = end
      document.body.append(script)
    })
  })
  expect(await page.title()).toBe('青麦湾ruva')
})

// What gets lost: the script of the cart page, the table of all pages, or the list of the built files.
test.concurrent.each(['shopcart', 'screens', 'files'])(
  'a page opens though %s was lost, ahead and at a tap',
  patient,
  async (name) => {
    const { page, start } = await openApp()
    const tap = thumbOf(page)
    let isLost = true
    await page.route(new RegExp(`${name}.*\\.js`), (route) => (isLost ? route.abort() : route.continue()))
    const end = page.waitForEvent('console', (message) => message.text().includes('fetched ahead'))
    await start()
    await end
    await tap('邢台青麦湾食品有限公司')
    await tap('确认')
    await tap('购物车')
    await page.getByText('页面加载失败').waitFor()
    await tap('取消')
    isLost = false
    await tap('购物车')
    await page.getByRole('heading', { name: '购物车' }).waitFor()
  },
)

test.concurrent('a page opens though the server has no list of the files', patient, async () => {
  const { page, start } = await openApp()
  const tap = thumbOf(page)
  await page.route(/files\.json/, (route) => route.fulfill({ status: 404 }))
  await start()
  await tap('邢台青麦湾食品有限公司')
  await tap('确认')
  await tap('购物车')
  await page.getByRole('heading', { name: '购物车' }).waitFor()
})

/** Plays a server whose app was updated. It first sends the old list of files, which the web view may keep. */
const updated: Plugin = {
  name: 'updated',
  configurePreviewServer({ middlewares }) {
    let isOld = true
    middlewares.use('/assets/gone.js', (_, response) => response.writeHead(404).end())
    middlewares.use('/files.json', (_, response, next) => {
      if (!isOld) return next()
      isOld = false
      response.setHeader('Cache-Control', 'max-age=86400')
      response.end('{"pages/shopcart/shopcart":["assets/gone.js"]}')
    })
  },
}

test.concurrent('pages open after an update, whatever the web view has kept', patient, async () => {
  const { page, start } = await openApp({ plugins: [updated] })
  const tap = thumbOf(page)
  const end = page.waitForEvent('console', (message) => message.text().includes('gone.js is gone'))
  await start()
  await end
  await start()
  await tap('邢台青麦湾食品有限公司')
  await tap('确认')
  await tap('购物车')
  await page.getByRole('heading', { name: '购物车' }).waitFor()
})

const motions = ['no-preference', 'reduce'] as const

test.concurrent.each(motions)('from signing in to the pickup code, motion: %s', patient, async (motion) => {
  const { page, faults, start } = await openApp({ reducedMotion: motion })
  const tap = thumbOf(page)
  const sheet = page.getByRole('dialog')

  // The server doesn't know the phone's chat account, so the dealer signs in with his password.
  await page.route(/appNewloginByOpenid/, (route) => route.fulfill({ json: { code: 1, msg: '是否绑定？' } }))
  await start()
  await tap('取消')
  await page.getByPlaceholder('账号').fill('13912345678')
  await page.getByPlaceholder('密码').fill('123456')
  await tap('登录')
  await tap('邢台青麦湾食品有限公司')
  await tap('确认')

  await tap('加购物车 青麦湾自发粉')
  await tap('购物车')
  await tap('下单')

  await tap('省份')
  await swipeUp(sheet.getByText('冀'))
  const province = await aimOf(sheet.locator('ul'))
  expect(province).not.toBe('冀')
  await tap('确定')
  await page.getByRole('button', { name: '省份' }).getByText(province).waitFor()

  await tap('历史车牌')
  await tap('冀E5T678')
  await tap(/^到厂时间/)
  await tap('10:00-11:00')
  await tap(/^运输方式/)
  await sheet.getByRole('listitem').getByRole('button').first().tap()
  await tap(/^订单备注/)
  // With this remark, the stand-in server offers gifts for the order.
  await page.getByRole('textbox', { name: '订单备注' }).fill('赠品')
  await tap('完成')
  await tap('提交订单')
  await tap('确定')

  await page.getByRole('radio', { name: '和面盆' }).tap()
  await tap('确认')
  await tap('立即生成')
  await page.getByRole('textbox', { name: '司机手机号' }).fill('13812345678')
  await tap('生成提货码')
  await page.getByText(/提货码：\s*\d{6}/).waitFor()
  expect(faults).toEqual([])
})

test.concurrent('the second tap of a double tap answers no question', patient, async () => {
  const { page, faults, start } = await openApp()
  const tap = thumbOf(page)
  await start()
  await tap('河北青麦湾面业有限公司 (麦湾)')
  await tap('确认')
  await tap('我的')
  await tap('收货地址')

  const bin = page.getByRole('button', { name: '删除' }).last()
  const confirm = page.getByRole('button', { name: '确定', exact: true })
  await bin.tap()
  const place = (await confirm.boundingBox())!
  await tap('取消')
  // Moves the delete button to the place where the question will show 确定.
  await bin.evaluate((button, { x, y }) => {
    Object.assign(button.style, { position: 'fixed', left: `${x}px`, top: `${y}px`, zIndex: 1 })
  }, place)

  const touch = await fingerOn(bin)
  // Both touches carry the times of a quick double tap, even if the question takes long to open between them.
  const timestamp = Date.now() / 1000
  for (const late of [0, 0.2]) {
    await touch('touchStart', 0, timestamp + late)
    await touch('touchEnd', undefined, timestamp + late + 0.05)
    await page.getByRole('alertdialog').waitFor()
  }
  await page.waitForTimeout(300)
  expect(await confirm.isVisible()).toBe(true)
  await confirm.tap()
  await confirm.waitFor({ state: 'detached' })
  expect(faults).toEqual([])
})
