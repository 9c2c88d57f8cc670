/*
 * Checks how a certificate is read for the list and what a tap on it then opens. The cases send
 * their files through readResource first, and whatOpens works on that result, so the kind depends
 * on the reading as well.
 */
import { expect, test } from 'vitest'
import { downloadLink, readResource, whatOpens } from '@/features/logistics/certificates'

const resource = (urls: string[], showImg?: string) =>
  readResource({ name: '证照', showImg, certUrl: urls.map((imgUrl) => ({ imgUrl })) })

// Each row: the files of a certificate and its own picture, then the picture that the list shows, and the kind and the
// files of what a tap opens.
test.each([
  [['a.PDF?Expires=1'], '', 'my/pdf.png', 'pdf', 'a.PDF?Expires=1'],
  [['a.RAR', 'b.docx'], '', 'my/zip.png', 'any', 'a.RAR b.docx'],
  [['a.pdf', 'b.bmp', 'c.jpg'], 'own.png', 'own.png', 'picture', 'b.bmp c.jpg'],
  [['a.jpg', 'b.mp4'], 'own.png', 'my/file.png', 'video', 'b.mp4'],
  [['a.txt'], '', 'my/file.png', 'any', 'a.txt'],
  [[], '', '', 'any', ''],
])('%j with the picture "%s"', (urls, own, picture, kind, opened) => {
  // The picture is compared at its end only, so the empty one in the last row accepts any text.
  const read = resource(urls, own)
  expect(read.showImg).toMatch(new RegExp(`${picture}$`))
  const { files, ...rest } = whatOpens(read)
  expect([rest.kind, files.map(({ imgUrl }) => imgUrl).join(' ')]).toEqual([kind, opened])
})

test('what is no picture has a sign and a name; beside a picture, an unknown file counts as one', () => {
  const typed = (urls: string[], own?: string) =>
    resource(urls, own).certUrl.map(({ hasIcon }) => hasIcon ?? false)
  expect(typed(['a.txt', 'b.jpg', 'c.xlsx'])).toEqual([true, false, true])
  // Order matters: a.txt behind b.jpg counts as a picture, but in front of it, as above, it gets a
  // sign.
  expect(typed(['b.jpg', 'a.txt', 'c.xlsx'])).toEqual([false, false, true])
  // The ending is taken before the question mark, so the dot in b.c doesn't count.
  expect(resource(['https://x.cn/1.bmp?a=b.c']).certUrl[0].fileName).toBe('证照.bmp')
})

test('a signed address stays whole in the link', () => {
  // A bare & or # would cut filePath short, so they become %26 and %23, while %2B must not turn
  // into %252B.
  const downloadUrl = 'https://x.cn/1.zip?Expires=1&Signature=a%2Bb#1'
  expect(downloadLink({ imgUrl: '', downloadUrl })).toMatch(
    /downLoadFile\?filePath=https:\/\/x.cn\/1.zip\?Expires=1%26Signature=a%2Bb%231$/,
  )
})
