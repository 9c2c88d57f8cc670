import { onScopeDispose, reactive } from 'vue'
import { drawPicture, loadPictures } from '@/app/drawPicture'
import { firstFault, useFaults } from '@/app/faults'
import { globalData } from '@/app/globalData'
import { reportSharing } from '@/app/reports'
import { formType, mainServer, showFailure } from '@/app/servers'
import { useSubmit } from '@/app/submit'
import { useMadePicture } from '@/components/useMadePicture'
import type { PictureName, Poster } from '@/features/posters/kinds'
import { layoutOf } from '@/features/posters/layouts'
import { pinyinOf, preparePinyin } from '@/features/posters/pinyinOf'
import { posterRecord, saveFaults } from '@/features/posters/posterForm'
import { hasPrintedCode, type PictureAddresses } from '@/features/posters/posterPictures'
import { toast } from '@/platform/feedback'
import { withQuery } from '@/platform/http'
import { settings } from '@/settings'

type Id = string | number

/** Without one of these there is no poster; without any other picture it is drawn all the same. */
const needed: PictureName[] = ['goods', 'borderUrl', 'picBackImg', 'codeUrl']

/** The QR code by which customers order what is on the poster. */
export const qrCode = (query: { posterId: Id } | { def1: Id }) =>
  withQuery(`${settings.reqUrl}/poster/qrcode`, query)

/** Draws a poster. Fails when a picture that the poster needs hasn't come. */
async function draw(poster: Poster, addresses: PictureAddresses): Promise<string> {
  const pictures = await loadPictures(addresses)
  const missing = needed.find((name) => name in addresses && !pictures[name])
  if (missing) throw new Error(`The poster has no ${missing}`)
  await preparePinyin(poster.kind)
  const drawing = layoutOf({ ...poster, pinyin: pinyinOf(poster.form.companyName) }, pictures)
  // Promotion posters are as wide as the window.
  const width = poster.kind.family === 'promotion' ? globalData.windowWidth : drawing.width
  return drawPicture(drawing, pictures, (1.5 * width) / drawing.width)
}

/**
 * Makes posters, one at a time: the server keeps each, then it is drawn and offered for sharing. Whoever closes the
 * editor hears no more of it.
 */
export function usePosterRun(log: (action: string) => void) {
  const { tellFault } = useFaults()
  const made = reactive({ picture: useMadePicture(), isShown: false })
  let isClosed = false
  onScopeDispose(() => (isClosed = true))

  const { submit: toSharePoster, isBusy } = useSubmit(async (poster: Poster, pictures: PictureAddresses) => {
    const { kind, goods, form } = poster
    reportSharing()
    log(`确认生成宣传图-${kind.name}-${goods.pkMaterial ?? ''}`)
    const fault = firstFault(saveFaults(kind, form))
    if (fault) return tellFault(fault)

    const answer = await mainServer.get<Id>('/poster/information', posterRecord(poster), formType)
    if (isClosed) return
    if (!answer.ok) return showFailure(answer)
    if (!answer.res) return toast('请求出错')

    const codeUrl = form.codeUrl || qrCode({ posterId: answer.res })
    const addresses = { ...pictures, ...(hasPrintedCode(poster) && { codeUrl }) }
    const picture = await draw(poster, addresses).catch(console.warn)
    if (picture) Object.assign(made, { picture, isShown: true })
    else if (!isClosed) toast('图片加载失败')
  })

  return { toSharePoster, isBusy, made }
}
