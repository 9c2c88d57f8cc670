import { endingOf, isDocument } from '@/app/documents'
import { listOf } from '@/app/records'
import { settings } from '@/settings'

export interface LicenceFile {
  imgUrl: string
  fileName?: string
  downloadUrl?: string
  certId?: string
  /** True for a file that isn't a picture: `icon` is shown in its place. */
  hasIcon?: true
  icon?: string
}

/** A certificate, a report or something else that one of the maker's companies publishes, with its files. */
export interface LicenceResource {
  name: string
  corpName?: string
  endDate?: string
  showImg?: string
  certUrl: LicenceFile[]
}

type FileKind = 'video' | 'picture' | 'pdf' | 'archive' | 'office' | 'other'

const endings: [FileKind, string[]][] = [
  ['video', ['mp4', '3gp', 'm3u8', 'avi']],
  ['picture', ['jpg', 'png', 'jpeg', 'bmp']],
  ['pdf', ['pdf']],
  ['archive', ['zip', 'rar']],
]

function kindOf({ imgUrl }: LicenceFile): FileKind {
  const ending = endingOf(imgUrl)
  const [kind] = endings.find(([, all]) => all.includes(ending)) ?? []
  return kind ?? (isDocument(imgUrl) ? 'office' : 'other')
}

/** The two icons for a file that isn't a picture: one for the list, one for the viewer. */
function iconsOf(kind: FileKind) {
  const { imgUrlPrefix, defaultFile } = settings
  if (kind === 'pdf') return [`${imgUrlPrefix}my/pdf.png`, `${imgUrlPrefix}my/pdfAll.png`]
  if (kind === 'archive') return [`${imgUrlPrefix}my/zip.png`, `${imgUrlPrefix}my/zipAll.png`]
  return [`${imgUrlPrefix}my/file.png`, defaultFile]
}

/** Adds what the page shows: a picture for the resource, and for each file a name and, if it is no picture, an icon. */
export function readResource(resource: LicenceResource): LicenceResource {
  let showImg = resource.showImg ?? ''
  const certUrl = listOf<LicenceFile>(resource.certUrl).map((file): LicenceFile => {
    const kind = kindOf(file)
    const fileName = file.fileName || `${resource.name}.${endingOf(file.imgUrl)}`
    // Once something shows for the resource, be it only an icon, a file of unknown kind counts as a picture.
    if (kind === 'picture' || (kind === 'other' && showImg)) {
      showImg ||= file.imgUrl
      return { ...file, fileName }
    }
    const [sign, icon] = iconsOf(kind)
    if (kind === 'video' || !showImg) showImg = sign
    return { ...file, fileName, hasIcon: true, icon }
  })
  return { ...resource, showImg, certUrl }
}

/** What a tap on a resource opens: its videos, its pictures or its PDF files. Without any, a viewer shows all files. */
export function whatOpens({ certUrl }: LicenceResource) {
  for (const kind of ['video', 'picture', 'pdf'] as const) {
    const files = certUrl.filter((file) => kindOf(file) === kind)
    if (files.length) return { kind, files }
  }
  return { kind: 'any' as const, files: certUrl }
}

/** The server gets the file from the address in `filePath`. Characters that would cut this address off are escaped. */
export const downloadLink = ({ downloadUrl = '' }: LicenceFile) =>
  `${settings.reqUrl}/product/v1/downLoadFile?filePath=${downloadUrl.replace(/[&#]/g, encodeURIComponent)}`
