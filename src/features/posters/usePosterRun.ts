import { onScopeDispose, reactive } from 'vue'
import { drawPicture, loadPictures } from '@/app/drawPicture'
import { firstFault, useFaults } from '@/app/faults'
import { globalData } from '@/app/globalData'
import { reportSharing } from '@/app/remoteLog'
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

/** The pictures that a poster must have. If any other picture can't be loaded, the poster is drawn without it. */
const needed: PictureName[] = ['goods', 'borderUrl', 'background', 'codeUrl']

/** The address of the QR code with which customers order the goods of a poster. */
export const qrCode = (query: { posterId: Id } | { def1: Id }) =>
  withQuery(`${settings.reqUrl}/poster/qrcode`, query)

/** Draws a poster. Fails if one of the pictures that it must have can't be loaded. */
async function draw(poster: Poster, addresses: PictureAddresses): Promise<string> {
  const pictures = await loadPictures(addresses)
  const missing = needed.find((name) => name in addresses && !pictures[name])
  if (missing) throw new Error(`The poster has no ${missing}`)
  await preparePinyin(poster.kind)
  const drawing = layoutOf({ ...poster, pinyin: pinyinOf(poster.form.companyName) }, pictures)
  // The resolution of promotion posters follows the width of the phone's window.
  const width = poster.kind.family === 'promotion' ? globalData.windowWidth : drawing.width
  return drawPicture(drawing, pictures, (1.5 * width) / drawing.width)
}

/**
 * Makes posters, one at a time. Each is saved on the server, drawn, and shown to the dealer, who can send it. If he
 * closes the editor meanwhile, he isn't told of failures any more.
 */
export function usePosterRun(log: (action: string) => void) {
  const { tellFault } = useFaults()
  const made = reactive({ picture: useMadePicture(), isShown: false })
  let isClosed = false
  onScopeDispose(() => (isClosed = true))

  const { submit: makePoster, isBusy } = useSubmit(async (poster: Poster, pictures: PictureAddresses) => {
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

  return { makePoster, isBusy, made }
}
