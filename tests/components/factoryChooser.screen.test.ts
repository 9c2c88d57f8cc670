import { createStandin } from '@standin/index'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { h, reactive } from 'vue'
import { globalData } from '@/app/globalData'
import FactoryChooser from '@/components/FactoryChooser.vue'
import { setTransport } from '@/platform/http'
import { goBack } from '@/platform/pages'
import { holdAnswer } from '../support/holdAnswer'
import { showInPage } from '../support/showInPage'

const savePath = '/product/v1/set/factorycode'
const button = (name: string) => page.getByRole('button', { name })
const dialog = page.getByRole('dialog', { name: '请选择厂家' })

/** Shows a page on which the factory chooser is open, and notes the chooser's events. */
async function showChooser(isClosable: boolean) {
  const standin = createStandin()
  // A `Request` is built from a full address, so the path is first resolved against the page's
  // own.
  setTransport((url, init) => standin.answer(new Request(new URL(url, location.href), init)))
  globalData.dealerUser = standin.world.dealer
  // The login has already chosen its first factory. The first test relies on this to find that
  // button pressed.
  globalData.factory = standin.world.dealer.factoryAndSale![0]
  const events: string[] = []
  // The chooser closes itself by writing `isOpen` here, and a test opens it again by setting it to
  // true.
  const state = reactive({ isOpen: true, isClosable })
  // Handed back instead of run at once, so that a test can first make a request fail or change the
  // dealer.
  const show = () =>
    showInPage(() =>
      h(FactoryChooser, {
        ...state,
        'onUpdate:isOpen': (isShown) => (state.isOpen = isShown),
        // The code is read when the event comes, which shows that the shared data already hold the
        // new factory by then.
        onChosen: () => events.push(`chosen ${globalData.factory?.code}`),
        onCancel: () => events.push('cancel'),
        onFailed: () => events.push('failed'),
      }),
    )
  return { standin, state, events, show }
}

test('the first choice must be made, and is told even when it is the factory that the login chose', async () => {
  const { standin, events, show } = await showChooser(false)
  await show()
  await expect.element(button('河北青麦湾面业有限公司 (麦湾)')).toHaveAttribute('aria-pressed', 'true')
  await expect
    .poll(() => globalData.factoryList.map(({ name }) => name))
    .toEqual([
      '河北青麦湾面业有限公司 (麦湾)',
      '邢台青麦湾食品有限公司',
      '满洲里麦湾粮油有限公司',
      '石家庄青麦湾面业有限公司 (zu)',
      '河北青麦湾集团',
    ])
  // With `isClosable` false, neither the back key nor a tap near the dialog's corner gives an
  // event.
  goBack()
  await dialog.click({ position: { x: 5, y: 5 } })
  expect(events).toEqual([])

  await button('(麦湾)').click()
  expect(events).toEqual(['chosen 99999'])
  await expect.element(dialog).not.toBeInTheDocument()
  // The choice is saved although it changes nothing. The request may go out after the dialog has
  // closed, hence the polling.
  await expect
    .poll(() => standin.asked(savePath)[0]?.query)
    .toEqual({ customerCode: '0881230300', factoryCode: '99999' })
})

test('later only another factory is told; a choice stands when the server refuses it', async () => {
  const { standin, state, events, show } = await showChooser(true)
  await show()
  await button('(麦湾)').click()
  // Here the chooser is closable, and picking the current factory again is not told, unlike in the
  // test before.
  expect(events).toEqual([])

  state.isOpen = true
  standin.fail(savePath, { code: 1, msg: '保存失败' })
  await button('邢台').click()
  // `splice(0)` also empties the list, so the later check sees the cancel alone.
  expect(events.splice(0)).toEqual(['chosen 10021'])
  await expect.element(page.getByText('保存失败')).toBeVisible()
  expect(globalData.factory?.code).toBe('10021')

  state.isOpen = true
  await expect.element(dialog).toBeVisible()
  goBack()
  expect(events).toEqual(['cancel'])
})

test('without a connection there are the factories of the login; of two choices the second is sent last', async () => {
  const { standin, state, events, show } = await showChooser(true)
  standin.fail('/product/v1/factorysAndSaleType', { network: true })
  await show()
  await expect.element(page.getByText('请求超时')).toBeVisible()
  expect(events).toEqual(['failed'])

  // The answer to the first save is held back while the second choice is made. The second request
  // must wait for it, so that the server ends with 10035, the factory chosen last.
  const arrive = holdAnswer(standin, savePath)
  await button('邢台').click()
  state.isOpen = true
  await button('满洲里').click()
  const saved = () => standin.asked(savePath).map(({ query }) => query.factoryCode)
  await expect.poll(saved).toEqual(['10021'])
  arrive()
  await expect.poll(saved).toEqual(['10021', '10035'])
})

test('a chooser without any factory can be closed, and offers another try', async () => {
  const { standin, show } = await showChooser(false)
  // With no factories from the login and a failed request there is nothing to choose. The close
  // button must then appear although `isClosable` is false, or the dealer would be stuck. The
  // request fails once, so the retry succeeds.
  globalData.dealerUser = { ...standin.world.dealer, factoryAndSale: undefined }
  standin.fail('/product/v1/factorysAndSaleType', { code: 1, times: 1 })
  await show()
  await expect.element(button('关闭')).toBeVisible()
  await button('加载失败，点此重试').click()
  await expect.element(button('邢台')).toBeVisible()
})
