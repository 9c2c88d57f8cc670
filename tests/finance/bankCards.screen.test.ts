import { page } from 'vitest/browser'
import { expect, test } from 'vitest'
import { phoneCalls, scriptPhone } from '@/platform/browserPhone'
import { moveClock } from '@/platform/clock'
import { feedback } from '@/platform/feedback'
import { goBack } from '@/platform/pages'
import { holdAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, pick, stack, text } from '../support/openScreen'

const list = 'secondPages/bankCard/cardList'
const form = 'secondPages/bankCard/addCard'
const savePath = '/ocr/saveCustomerBankCard'
const listPath = '/ocr/getAppcustomerBankCards'
const classPath = '/ocr/getBankType'

const choosePictures = async () => [new File(['photo'], 'a.jpg', { type: 'image/jpeg' })]
const cards = () => page.getByRole('article')
const number = () => page.getByRole('textbox', { name: '银行卡号' })

/** Opens the list of banks and chooses a branch of the bank with this name. */
async function chooseBank(name: string, branch: string) {
  await button(/^开户银行/).click()
  const sheet = page.getByRole('dialog', { name: '银行档案' })
  // An entry ends with a hyphen and the name of the bank, so the pattern is tied to the end. The
  // branch is then found under both names joined, such as 河北银行邢台裕华支行.
  await button(new RegExp(`-${name}$`), sheet).click()
  await sheet.getByRole('searchbox').fill(branch)
  await button(name + branch, sheet).click()
}

test('an account is filed from photos, once, and stands in the list', async () => {
  const { asked, fail, world } = await openScreen(list, {}, { phone: { choosePictures } })
  await button('添加银行卡').click()
  const save = () => button('确定添加').click()
  await save()
  await expect.poll(notice).toBe('银行类别不能为空')

  await pick('银行类别', '招商银行')
  // The bank chosen here also sets the class: 招商银行, picked just before, must give way to 河北银行.
  await chooseBank('河北银行', '邢台裕华支行')
  await expect.element(button(/^银行类别/)).toHaveTextContent('河北银行')
  await button('拍照识别').click()
  await expect.element(number()).toHaveValue('6222020402007654321')
  await pick('账户性质', '个人账户')
  for (const label of ['身份证人像面', '身份证国徽面', '开票证明']) {
    await button(`上传${label}`).click()
    await expect.element(button(`查看${label}`)).toBeVisible()
  }
  // A picture that was taken away counts as missing again, though it had been uploaded before. The
  // save must stop with a message that names it.
  await button('删除身份证国徽面').click()
  await save()
  await expect.poll(notice).toBe('身份证国徽面不能为空')
  moveClock(1000)
  await button('上传身份证国徽面').click()
  await expect.element(button('查看身份证国徽面')).toBeVisible()

  // The server saves the account at the first try, but its answer gets lost.
  fail(savePath, { network: true, times: 1 })
  // The scripted failure doesn't enter the account, so it is put into the world by hand, with the
  // same number. The list has three cards at first and must show four in the end. Five would mean
  // that the second save had filed the account twice.
  world.bankCards.unshift({ id: 9, accnum: '6222020402007654321', status: 0 })
  await save()
  await expect.poll(notice).toBe('提交失败')

  // The second click must not send anything. Together with the lost try this makes two requests,
  // as counted below.
  await button('确定添加').dblClick()
  await expect.poll(notice).toBe('提交成功')
  moveClock(2000)
  await expect.poll(stack).toEqual([list])
  await expect.poll(() => cards().elements().length).toBe(4)
  await expect.element(cards().first()).toHaveTextContent('河北银行邢台裕华支行')
  expect(asked(savePath)).toHaveLength(2)
  // The first entry is the account just filed. Its two pictures must be among the uploads, which
  // may hold more, such as the one that was deleted.
  const [{ idCardFrontImageUploadUrl, idCardBackImageUploadUrl }] = world.bankCards
  expect(Object.keys(world.uploads)).toEqual(
    expect.arrayContaining([idCardFrontImageUploadUrl, idCardBackImageUploadUrl]),
  )
})

test('an account that is not approved can be changed, as the server has it then', async () => {
  const { fail, asked } = await openScreen(list)
  await expect.element(cards().nth(2)).toHaveTextContent('银行卡03修改信息')
  expect(text()).toContain('已驳回审核意见身份证照片不清晰，请重新上传')
  await expect.element(button('修改信息', cards().nth(1))).not.toBeInTheDocument()

  const change = button('修改信息', cards().nth(2))
  // The list may be out of date, so the server is asked again at the tap. Here it refuses once,
  // its message is shown, and the same button works at the next tap.
  fail('/ocr/verifyBankCardStatus', { code: 1, msg: '该银行卡已审核，不能修改', times: 1 })
  await change.click()
  await expect.poll(notice).toBe('该银行卡已审核，不能修改')
  fail(classPath, { network: true, times: 1 })
  await change.click()
  await expect.element(number()).toHaveValue('6217211107001234567')

  // The request for the bank classes has failed, so the account keeps its class.
  await button('确认修改').click()
  // toMatchObject compares the length of a list too, so this also proves that there was exactly
  // one save.
  await expect
    .poll(() => asked(savePath).map(({ body }) => body))
    .toMatchObject([
      {
        id: 1,
        pkBankType: 'bank-8',
        bankArea: '河北银行石家庄裕华支行',
        status: 2,
        updator: 'pk-0881230300',
      },
    ])
})

test('another class empties the opening bank; the same one leaves it', async () => {
  const { world } = await openScreen(list)
  await button('修改信息', cards().first()).click()
  const bank = button(/^开户银行/)
  // The card has this class already, so picking it again changes nothing and the branch stays. The
  // next pick is a real change, and a branch of the old bank would no longer fit.
  await pick('银行类别', '中国工商银行')
  await expect.element(bank).toHaveTextContent(world.bankCards[0].bankArea!)
  await pick('银行类别', '中国农业银行')
  await expect.element(bank).toHaveTextContent('请选择开户行')
})

test('a save without an answer leaves the form, and the list under it shows no old data', async () => {
  const standin = await openScreen(list)
  await button('修改信息', cards().first()).click()
  standin.fail(savePath, { network: true, times: 1 })
  // The two scripts work together: the save is set to fail, but the failure arrives only when
  // arriveSave is called. In between, the mask over the form can be checked.
  const arriveSave = holdAnswer(standin, savePath)
  await button('确认修改').click()
  await expect.poll(() => standin.asked(savePath)).toHaveLength(1)
  expect(feedback.masks).toHaveLength(1)
  await arriveSave()
  await expect.poll(notice).toBe('提交失败')
  expect(stack()).toEqual([list, form])
  const arrive = holdAnswer(standin, listPath)
  goBack()
  // The save may have reached the server, so the old cards can't be relied on. The list asks a
  // second time and stays empty until that answer arrives.
  await expect.poll(() => standin.asked(listPath)).toHaveLength(2)
  expect(cards().elements()).toEqual([])
  await arrive()
  await expect.element(cards().first()).toBeVisible()
})

test('nothing waits for a chooser that was given up, nor for an upload once the dealer has left', async () => {
  const standin = await openScreen(form)
  const upload = button('上传开票证明')
  // A chooser that is given up may reject or may never settle at all. Neither may leave a mask,
  // and after each the button must work again.
  for (const given of [() => Promise.reject(new Error('cancelled')), () => new Promise<never>(() => {})]) {
    scriptPhone({ choosePictures: given })
    await upload.click()
    expect(feedback.masks).toEqual([])
    moveClock(1000)
  }
  scriptPhone({ choosePictures })
  standin.fail('/ocr/uploadCertificate', { code: 1, times: 1 })
  await upload.dblClick()
  await expect.poll(notice).toBe('图片识别错误，请重新上传')
  // Two calls come from the choosers that were given up and one from the double click, whose
  // second half must open nothing.
  expect(phoneCalls.filter(({ name }) => name === 'choosePictures')).toHaveLength(3)

  moveClock(2000)
  const arrive = holdAnswer(standin, '/ocr/uploadCertificate')
  await upload.click()
  await expect.poll(notice).toBe('正在识别中...')
  goBack()
  // The answer is still held back here, so the mask must go because the page closes, not because
  // the upload ends.
  await expect.poll(() => feedback.masks).toEqual([])
  arrive()
})
