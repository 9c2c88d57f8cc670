import type { Hono } from 'hono'
import video from './sample.webm?inline'

/** The path of a sample PDF on the stand-in server. `about` is its only text. */
export const documentPath = (about: string) => `/sample/documents/${encodeURIComponent(about)}.pdf`

const hex = (text: string) =>
  [...text].map((character) => character.charCodeAt(0).toString(16).padStart(4, '0')).join('')

/** A PDF with one line of text. It contains no font, since the programs that show PDFs have one. */
function pdf(text: string): string {
  const content = `BT /F1 20 Tf 60 760 Td <${hex(text)}> Tj ET`
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents 4 0 R/Resources<</Font<</F1 5 0 R>>>>>>',
    `<</Length ${content.length}>>stream\n${content}\nendstream`,
    '<</Type/Font/Subtype/Type0/BaseFont/STSong-Light/Encoding/UniGB-UCS2-H/DescendantFonts[6 0 R]>>',
    '<</Type/Font/Subtype/CIDFontType0/BaseFont/STSong-Light/CIDSystemInfo<</Registry(Adobe)/Ordering(GB1)/Supplement 2>>/FontDescriptor 7 0 R>>',
    '<</Type/FontDescriptor/FontName/STSong-Light/Flags 6/FontBBox[0 -200 1000 900]/ItalicAngle 0/Ascent 900/Descent -200/CapHeight 700/StemV 80>>',
  ]
  let file = '%PDF-1.4\n'
  const places = objects.map((object, at) => {
    const place = file.length
    file += `${at + 1} 0 obj${object}endobj\n`
    return `${String(place).padStart(10, '0')} 00000 n \n`
  })
  const size = objects.length + 1
  return `${file}xref\n0 ${size}\n0000000000 65535 f \n${places.join('')}trailer<</Size ${size}/Root 1 0 R>>\nstartxref\n${file.length}\n%%EOF`
}

/** Sample documents, each with its name as its text. All sample videos are the same few seconds of a wheat field. */
export function documentRoutes(app: Hono) {
  app.get('/documents/:name', (context) =>
    context.body(pdf(context.req.param('name').replace(/\.pdf$/, '')), 200, {
      'Content-Type': 'application/pdf',
    }),
  )
  app.get('/videos/:name', () => fetch(video))
}
