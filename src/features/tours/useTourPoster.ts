/*
 * Turns a tour into a poster picture that can be shared. `share` asks the server for the
 * background's address, reports the share without waiting for the outcome, and draws the caption
 * below the background. `picture` is set before `isSharing` turns true, so a sheet that opens on
 * that flag has its picture.
 */
import { ref } from 'vue'
import { drawPicture, loadPictures } from '@/app/drawPicture'
import { mainServer } from '@/app/servers'
import { useSubmit } from '@/app/submit'
import { useWaiting } from '@/app/waiting'
import { useMadePicture } from '@/components/useMadePicture'
import { writeByCharacter } from '@/features/posters/texts'
import { tourActor, tourLeader, type TourProduct } from '@/features/tours/tours'
import { toast } from '@/platform/feedback'

const WIDTH = 750
const HEIGHT = 1408
/**
 * The background ends here, which leaves 1408 - 1108 = 300 for the caption. Its y of 1258 lies 150
 * into that strip.
 */
const BACKGROUND = 1108
const CAPTION = '身着盛装，与你相见   下一站，青麦湾'

async function draw(background: string): Promise<string> {
  const pictures = await loadPictures({ background })
  if (!pictures.background) throw new Error('The background of the poster did not come')
  const caption = writeByCharacter(CAPTION, { x: 50, y: 1258, size: 45, fill: '#000' }, 450)
  const steps = [
    { type: 'picture' as const, name: 'background', x: 0, y: 0, width: WIDTH, height: BACKGROUND },
    ...caption.steps,
  ]
  return drawPicture({ width: WIDTH, height: HEIGHT, steps }, pictures)
}

/** Makes the poster of a tour, for a `ShareSheet`. The tour counts as shared even before the poster is drawn. */
export function useTourPoster(onShared: (product: TourProduct) => void = () => {}) {
  const waitFor = useWaiting()
  const picture = useMadePicture()
  const isSharing = ref(false)

  async function recordShare(product: TourProduct, shareImgUrl: string) {
    const { product_code: productCode, product_name: productName } = product
    const record = { productCode, ...tourActor(), shareImgUrl, productName }
    // If this fails, `onShared` isn't called and no message appears; the poster is still drawn.
    const answer = await mainServer.postForm('/tourism/v1/product/share', record)
    if (answer.ok) onShared(product)
  }

  async function make(product: TourProduct): Promise<string> {
    const query = { productCode: product.product_code, ...tourLeader() }
    const answer = await mainServer.get<string>('/tourism/v1/product/imgUrl', query)
    // An empty text stands for failure. Leaving here also means that no share is reported.
    if (!answer.ok || !answer.res) return ''
    void recordShare(product, answer.res)
    return draw(answer.res).catch((error) => {
      console.warn(error)
      return ''
    })
  }

  const { submit: share } = useSubmit(async (product: TourProduct) => {
    const made = await waitFor(() => make(product), '努力生成中...')
    // `make` gives a text in every case, so undefined comes from `waitFor` itself and ends
    // quietly, while an empty text brings the message below.
    if (made === undefined) return
    if (!made) return toast('生成失败，请稍后重试')
    picture.value = made
    isSharing.value = true
  })

  return { picture, isSharing, share }
}

/** The texts with which the operation log names the ways to share a poster. */
export const posterLogs = {
  chat: '分享-发送给朋友',
  moments: '分享-发送到朋友圈',
  album: '分享-保存到相册',
}
