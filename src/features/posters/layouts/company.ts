/*
 * Lays out the posters of the family `company`: a background picture as large as the poster with
 * some lines of text on it. `companyLayout` is the entry. It sends 粽香端午 to `dragonBoat`, which has
 * places of its own and prints an idea, a description and up to four contacts. The other kinds go
 * to `companyTexts`, which looks up their places by name. The places are absolute, so they suit
 * only the height that a kind has in `posterKinds`.
 */
import type { Drawing, Step } from '@/app/drawPicture'
import type { KindName, Poster } from '@/features/posters/kinds'
import { box, picture, WIDTH, writeWithin } from '@/features/posters/layouts/pieces'
import { writeByCharacter, writeText, type TextPlace } from '@/features/posters/texts'

/**
 * `room` is the width that the contact may take, and it lies as `align` says: 390 around the
 * centre 540 covers 345 to 735.
 */
type ContactPlace = TextPlace & { room: number }

interface CompanyPlaces {
  company: TextPlace
  welcome?: TextPlace
  contact?: ContactPlace
}

const centre = 'center'

/**
 * The type asks for each kind of the family but 粽香端午, so a new kind in `posterKinds` doesn't
 * compile until it has its places here.
 */
export const companyPlaces: Record<Exclude<KindName<'company'>, '粽香端午'>, CompanyPlaces> = {
  花好月圆: {
    company: { x: 375, y: 1520, size: 22, align: centre, fill: '#0E2D52' },
    welcome: { x: 38, y: 1410, size: 28, fill: '#FFFFFF' },
    contact: { x: 540, y: 1410, room: 390, size: 28, align: centre, fill: '#FFFFFF' },
  },
  国庆: {
    company: { x: 375, y: 1520, size: 22, align: centre, fill: '#333333' },
    welcome: { x: 41, y: 1455, size: 26, fill: '#FFFFFF' },
    contact: { x: 710, y: 1455, room: 390, size: 26, align: 'right', fill: '#FFFFFF' },
  },
  元旦狂欢: {
    company: { x: 375, y: 1378, size: 22, align: centre, fill: '#333333' },
    contact: { x: 380, y: 1192, room: 350, size: 30, fill: '#FFFFFF' },
  },
  年终大促: { company: { x: 375, y: 1295, size: 23, align: centre, fill: '#F1CB7F' } },
  春节拜年: { company: { x: 375, y: 1565, size: 24, align: centre, fill: '#333333' } },
}

export const greetingPlaces = {
  wishers: { x: 375, y: 1046, size: 30, align: centre, fill: '#EBD496' },
  wish: { x: 375, y: 1092, size: 30, align: centre, fill: '#EBD496' },
  year: { x: 375, y: 1148, size: 12, align: centre, fill: '#FFFFFF' },
} as const

/** The places of the texts on the poster 粽香端午. */
export const dragonBoatPlaces = {
  company: { x: 375, y: 486, size: 22, align: centre, fill: '#008482' },
  pinyin: { x: 375, y: 510, size: 14, align: centre, fill: '#008482' },
  idea: { x: 55, y: 58, size: 20, weight: 'bold', fill: '#108C88' },
  desc: { x: 55, y: 106, size: 13, fill: '#108C88' },
  descEnd: 200,
  contact: { size: 16, fill: '#1C928D' },
  contactColumns: [293, 521.5],
  contactRows: [1276, 1296],
  onlyContactRow: 1286,
} as const

function greeting({ form }: Poster): Step[] {
  // Keeps the line within 19 characters, given that the edit sheet accepts at most 13 for
  // `blessCompany`: 8 + 11 with the long wish, 13 + 6 with the short one.
  const wishes = form.blessCompany.length > 8 ? '全体员工祝您' : '全体员工祝您和您的家人'
  return [
    writeText(form.blessCompany + wishes, greetingPlaces.wishers),
    writeText(form.blessText || '虎年大吉 如虎添翼', greetingPlaces.wish),
    writeText('2022 · 农历壬寅虎年', greetingPlaces.year),
  ]
}

/** The two contacts of a row. An empty contact is left out, and so is a second one that repeats the first. */
const contactRow = ([first, second]: string[]) =>
  [first || second, second].filter((text, at, row) => text && row.indexOf(text) === at)

function contacts({ allContacts, isPreview }: Poster): Step[] {
  const { contact, contactColumns, contactRows, onlyContactRow } = dragonBoatPlaces
  // The preview keeps a contact that repeats its neighbour, while the finished poster drops it.
  const rowOf = isPreview ? (row: string[]) => row.filter(Boolean) : contactRow
  // Empty rows go before the places are chosen, so a lone row stands at 1286, midway between 1276
  // and 1296, whichever pair it came from.
  const rows = [rowOf(allContacts.slice(0, 2)), rowOf(allContacts.slice(2, 4))].filter((row) => row.length)
  return rows.flatMap((row, at) => {
    const y = rows.length === 1 ? onlyContactRow : contactRows[at]
    return row.map((text, column) => {
      const x = contactColumns[column]
      // A text ends 10 before the next column or the poster's edge: the first of two gets 521.5 -
      // 293 - 10 = 218.5, a lone one 750 - 293 - 10 = 447.
      const end = column + 1 < row.length ? contactColumns[column + 1] : WIDTH
      return writeWithin(text, { ...contact, x, y }, end - x - 10)
    })
  })
}

/** Writes a centred line, with smaller characters if it is too wide for the poster. */
const centred = (text: string, place: TextPlace) => writeWithin(text, place, WIDTH - 60)

function dragonBoat(poster: Poster): Step[] {
  const { company, pinyin, idea, desc, descEnd } = dragonBoatPlaces
  const { form } = poster
  return [
    ...(form.companyName
      ? [centred([...form.companyName].join(' '), company), centred(poster.pinyin, pinyin)]
      : []),
    writeWithin(form.idea || '让家人安心吃面', idea, WIDTH - idea.x - 30),
    ...writeByCharacter(form.desc, desc, descEnd).steps,
    ...contacts(poster),
  ]
}

const writeContact = (text: string, { room, ...place }: ContactPlace) => writeWithin(text, place, room)

function companyTexts(poster: Poster): Step[] {
  // The cast holds only because `companyLayout` has already taken 粽香端午 out: that kind has no
  // entry, and destructuring `undefined` would throw.
  const { company, welcome, contact } = companyPlaces[poster.kind.name as keyof typeof companyPlaces]
  const { form, printedCompanyName, contactPerson, isPreview } = poster
  return [
    ...(poster.kind.name === '春节拜年' ? greeting(poster) : []),
    ...(form.companyName || isPreview ? [writeText(printedCompanyName, company)] : []),
    ...(welcome ? [writeText('欢迎新老客户来电洽谈', welcome)] : []),
    ...(contact && contactPerson ? [writeContact(contactPerson, contact)] : []),
  ]
}

export function companyLayout(poster: Poster): Drawing {
  const { height, name } = poster.kind
  const texts = name === '粽香端午' ? dragonBoat(poster) : companyTexts(poster)
  return { width: WIDTH, height, steps: [picture('background', box(0, 0, WIDTH, height)), ...texts] }
}
