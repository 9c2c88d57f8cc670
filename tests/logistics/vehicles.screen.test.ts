import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { store } from '@/app/storage'
import { moveClock } from '@/platform/clock'
import { feedback } from '@/platform/feedback'
import { goBack } from '@/platform/pages'
import { holdAnswer, loseAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, pick, question, retry, stack, text } from '../support/openScreen'
import { screen } from '../support/startApp'

const list = 'firstPages/my/carnoManage/carnoIndex/carnoIndex'
const form = 'firstPages/my/carnoManage/carnoAdd/carnoAdd'
const detail = 'firstPages/my/carnoManage/carnoDetail/carnoDetail'
const order = 'pages/order/confirmorder/confirmorder'
const addPath = '/miniprogram/v1/local/addCarNo'
const updatePath = '/miniprogram/v1/local/updateCarNo'
const checkPath = '/miniprogram/v1/local/checkCarNo'
const readPath = '/driver/check/certificates'

/**
 * Higher than wide on purpose: its ratio of 120 to 90 is compared later with the shown picture.
 */
const upright = '<svg xmlns="http://www.w3.org/2000/svg" width="90" height="120" />'
const choosePictures = async () => [new File([upright], 'a.svg', { type: 'image/svg+xml' })]
const phone = { choosePictures }
/**
 * Without exact, 车牌号 would also match the field 车牌号码 of the order page.
 */
const field = (name: string) => page.getByRole('textbox', { name, exact: true })

async function takePhoto() {
  // After a second a tap no longer counts as the second of a double tap.
  moveClock(1000)
  await button('上传车辆行驶证').click()
}

async function chooseStandard() {
  await pick('燃料标准', '柴油')
  await pick('排放标准', '国六')
}

/**
 * The form's button reads 确定 for a new vehicle and 确定保存 for a change. The second click is limited
 * to the question, as its button 确定 can have the same name as the one on the form.
 */
async function save(name: string) {
  await button(name).click()
  await expect.poll(question).toContain('邢台厂区目前国五以下车辆不允许进厂拉货')
  await button('确定', page.getByRole('alertdialog')).click()
}

test('from an order whose vehicle is unknown the dealer files it, and the order takes its plate', async () => {
  const standin = await openScreen(order, { goodslist: [], factoryCode: '10021' }, { phone })
  const rest = page.getByRole('textbox', { name: '车牌号码' })
  // No vehicle is on file for this number, so submitting the order leads to the offer to add one.
  await rest.fill('99999')
  moveClock(1000)
  await button('提交订单').click()
  await button('前往添加').click()
  await takePhoto()
  await expect.element(field('车牌号')).toHaveValue('冀E7K520')
  await expect.element(button(/^注册地/)).toHaveTextContent('河北省邢台市')
  await chooseStandard()
  await save('确定')
  await expect.poll(stack).toEqual([order])
  // Of the plate 冀E7K520 this field holds only what follows the first two characters.
  await expect.element(rest).toHaveValue('7K520')
  expect(standin.asked(addPath)).toHaveLength(1)
  // The server stores the date without hyphens, though the form shows 2018-09-25.
  expect(standin.world.vehicles[0]).toMatchObject({
    ...{ vehicleNo: '冀E7K520', registDate: '20180925', capacity: '国六', fuelType: '柴油' },
    customerCode: '0881230300',
  })
})

test('whatever comes of reading the photo, it stays and shows whole, and the dealer types the rest', async () => {
  const { fail, asked } = await openScreen(form, {}, { phone })
  await field('所有人').fill('王富')
  await chooseStandard()
  // Diesel with 国六 counts as too old as long as no registration date is there, so the notice comes
  // right with the choice.
  expect(notice()).toBe('选择国五以上车辆注册日期不能早于20170701')

  const photo = button('查看车辆行驶证')
  // The first two answers give no data at all. The third is a success, but its date has hyphens
  // and isn't accepted, while its plate is still taken over.
  const failures: [object, string][] = [
    [{ code: 1, msg: 'timeout' }, '行驶证识别错误，请重新上传'],
    [{ network: true }, '请求超时'],
    [
      { code: 0, res: { vehicleNo: '京A55555', registDate: '2018-09-25' } },
      '行驶证注册日期识别错误，请重新牌照上传或选择手动输入',
    ],
  ]
  for (const [fault, told] of failures) {
    fail(readPath, { ...fault, times: 1 })
    await takePhoto()
    await expect.poll(notice).toBe(told)
    await expect.element(photo).toBeVisible()
    await expect.element(field('所有人')).toHaveValue('王富')
    // The photo has to go before another can be taken. The last one stays, because the checks
    // after the loop need it and its plate.
    if (told !== failures[2][1]) await button('删除车辆行驶证').click()
  }
  const { width, height } = photo.element().getBoundingClientRect()
  // 120 / 90 is about 1.333. A picture that is cropped or squeezed into another shape would miss
  // it.
  expect(height / width).toBeCloseTo(120 / 90)
  await expect.element(field('车牌号')).toHaveValue('京A55555')
  await expect.element(button(/^注册地/)).toHaveTextContent('北京市')
  // Along with the photo goes what was read from it, here the plate. The owner was typed and
  // stays.
  await button('删除车辆行驶证').click()
  await expect.element(field('车牌号')).toHaveValue('')
  await expect.element(field('所有人')).toHaveValue('王富')

  await takePhoto()
  await expect.element(field('车牌号')).toHaveValue('冀E7K520')
  // Confirms the date without choosing another. From then on it counts as the dealer's own, so it
  // outlives the deletion of the photo.
  await pick('注册日期')
  await expect.element(button(/^注册日期/)).toHaveTextContent('2018-09-25')
  await button('删除车辆行驶证').click()
  await expect.element(button(/^注册日期/)).toHaveTextContent('2018-09-25')
  expect(asked(addPath)).toEqual([])
})

test('a refused save keeps the form, and a page that was left hands no plate on', async () => {
  const standin = await openScreen(list, {}, { phone })
  await button('添加行驶证').click()
  await takePhoto()
  await chooseStandard()
  standin.fail(addPath, { code: 1, msg: '该车牌号已有档案', times: 1 })
  await save('确定')
  await expect.poll(notice).toBe('该车牌号已有档案')
  await expect.element(field('车牌号')).toHaveValue('冀E7K520')

  // The dealer leaves the form while his save is under way. The vehicle is filed all the same and
  // appears on the list.
  const arrive = holdAnswer(standin, addPath)
  await save('确定')
  await expect.poll(notice).toBe('保存中...')
  goBack()
  arrive()
  await expect.poll(notice).toBe('添加成功')
  // An entry here would pass the plate on to another page, although the dealer has left the form.
  expect(store.get('carNo')).toBeFalsy()
  await expect.element(button('冀E7K520', screen())).toBeVisible()
})

test('a vehicle is corrected, also its plate, and its photo goes back as one line', async () => {
  const { asked, fail } = await openScreen(list)
  // The detail page can't load its vehicle at first. Without data it may not offer 修改, only
  // another try.
  fail(checkPath, { status: 500, times: 1 })
  await button('冀E5T678').click()
  await expect.poll(notice).toBe('请求失败，请稍后重试！')
  expect(text()).not.toContain('修改')
  await retry()
  await button('修改').click()
  await field('车牌号').fill('冀E5T679')
  await button('确定保存').click()
  // The stored vehicle has no valid fuel standard, so even a change of the plate alone can't be
  // saved before one is chosen.
  await expect.poll(notice).toBe('请选择燃料标准')
  await chooseStandard()
  await button('确定保存').click()
  await expect.poll(notice).toBe('选择国五以上车辆注册日期不能早于20170701')
  // The date of this vehicle is too early for 国六. The rule on age doesn't touch 国四, so the form
  // passes.
  await pick('排放标准', '国四')
  await button('确定保存').click()
  // Cancelling the question sends nothing, as the next check shows.
  await button('取消').click()
  expect(asked(updatePath)).toEqual([])
  await save('确定保存')
  await expect.poll(stack).toEqual([list])
  await expect.element(button('冀E5T679')).toBeVisible()
  await expect.element(button('冀E5T678')).not.toBeInTheDocument()
  const [{ body }] = asked(updatePath)
  // The old plate tells the server which vehicle is meant, the new one travels beside it.
  expect(body).toMatchObject({ vehicleNo: '冀E5T678', vehicleNoNew: '冀E5T679', capacity: '国四' })
  // The picture must be bare base64, with no prefix before it and no space or line break in it.
  expect((body as { base64Image: string }).base64Image).toMatch(/^\/9j\/[^\s]+$/)
})

test('a plate without data offers to add them, and is looked up again afterwards', async () => {
  const standin = await openScreen(detail, { carNo: '冀E7K520' }, { phone })
  await expect.poll(text).toContain('您还没有给该车号完善信息')
  await button('添加').click()
  await takePhoto()
  await chooseStandard()
  await save('确定')
  await expect.poll(stack).toEqual([detail])
  await expect.element(button('修改')).toBeVisible()
  expect(text()).toContain('陕汽牌SX1189GP5')
  // The plate is looked up on opening and again when the form has closed, which is how the new
  // data get onto the page.
  expect(standin.asked(checkPath)).toHaveLength(2)
})

test('a plate is deleted once; one whose deletion got no answer is gone, and no other', async () => {
  const standin = await openScreen(list)
  const { fail, asked } = standin
  const deletePath = '/miniprogram/v1/local/delHistoryCar'
  const remove = async (plate: string) => {
    await button(`删除${plate}`).click()
    await expect.poll(question).toBe(`您确定要删除${plate}吗？`)
    // The second click of the double click may not delete again; the list of requests below allows
    // just one.
    await button('确定').dblClick()
    // Waits until nothing covers the page any more, so that the next click reaches the list.
    await expect.poll(() => feedback.masks).toEqual([])
  }
  await remove('冀A12345')
  await expect.poll(notice).toBe('删除成功！')
  await expect.element(button('冀A12345')).not.toBeInTheDocument()
  expect(asked(deletePath).map(({ query }) => query)).toEqual([
    { customerCode: '0881230300', carNo: '冀A12345' },
  ])

  // The answer to the deletion gets lost, and the list can't be loaded again either.
  loseAnswer(standin, deletePath)
  fail('/miniprogram/v1/local/getHistoryCar', { network: true, times: 1 })
  await remove('冀AD67890')
  await expect.poll(notice).toBe('删除失败，请稍后再试！')
  // The first deletion did reach the server, so the second try is told that the vehicle doesn't
  // exist. For the dealer this is a success, as the plate is gone.
  fail(deletePath, { code: 1, msg: '车辆不存在', times: 1 })
  await remove('冀AD67890')
  await expect.poll(notice).toBe('删除成功！')
  await expect.element(button('冀AD67890')).not.toBeInTheDocument()
  await expect.element(button('冀E5T678')).toBeVisible()
  // The taps on 删除 may not open the vehicle they belong to.
  expect(stack()).toEqual([list])
})
