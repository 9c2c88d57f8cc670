import { tell, toast, whileDownloading } from '@/platform/feedback'
import { download } from '@/platform/http'
import { phone } from '@/platform/phone'

/** Downloads a picture or a video into the phone's album. A dealer who has refused access is led to the settings. */
export async function keepInAlbum(url: string, kind: '图片' | '视频') {
  if ((await phone.albumAccess()) === 'refused') return askForAccess(kind)
  const isKept = await whileDownloading(async () => {
    const file = await download(url)
    if (file.lost || file.statusCode !== 200) return false
    return phone.saveToAlbum(file.path).then(
      () => true,
      () => false,
    )
  })
  toast(isKept ? '保存成功' : '保存失败')
}

async function askForAccess(kind: string) {
  if (!(await tell('温馨提示', `保存${kind}请去设置允许访问相册`))) return
  await phone.openAppSettings()
  if ((await phone.albumAccess()) === 'granted') toast('授权成功')
  else void tell('温馨提示', '你关闭了访问相册的权限，无法保存，请允许访问相册')
}
