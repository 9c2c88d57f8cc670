/*
 * Draws the pictures for patrol records, sales trends and medals as SVG text. They are built once,
 * when the module loads, and kept under the path that a request names, so a key must match that
 * path exactly. Names ending in .png or .jpg hold SVG all the same, and whoever serves them has to
 * send the SVG type.
 */
import { accent, cream, dark, filled, icons, outlined, pen, placed, square, svg, wheatEar } from './drawing'

/**
 * The path points up, and `turn` rotates it about 12,12, the centre of the grid: 0 leaves it up,
 * 180 points it down. The white disc stays first, since SVG paints later shapes over earlier ones.
 */
const arrow = (colour: string, turn: number) =>
  square(
    `<circle cx="12" cy="12" r="12" fill="#fff"/><path fill="${colour}" transform="rotate(${turn} 12 12)" d="M12 4l7 8h-4v8H9v-8H5z"/>`,
  )

/**
 * `content` comes after the background so that it lies on top, and its group fades it to 35
 * percent. The fill finds the gradient by its id, so both must change together.
 */
const warm = (content: string) =>
  svg(
    600,
    300,
    `<linearGradient id="warm" x2="1" y2="1"><stop stop-color="#ffd28a"/><stop offset="1" stop-color="#ffab4d"/></linearGradient>
    <path fill="url(#warm)" d="M0 0h600v300H0z"/><g opacity=".35">${content}</g>`,
  )

/** Stands for a salesman's photo of a shelf in a shop. */
const shelf = (colour: string) =>
  svg(
    600,
    450,
    `<path fill="#efe6d8" d="M0 0h600v450H0z"/>
    ${[0, 1, 2]
      .map(
        (row) =>
          Array.from(
            { length: 7 },
            (_, at) =>
              `<rect x="${30 + at * 78}" y="${30 + row * 140}" width="62" height="100" rx="6" fill="${at % 3 === row ? accent : colour}"/>`,
          ).join('') + `<path fill="#a98a64" d="M0 ${132 + row * 140}h600v12H0z"/>`,
      )
      .join('')}`,
  )

/** The pictures for example records, for rising and falling sales, and for the dialog that offers medals. */
export const patrolPictures: Record<string, string> = {
  'up.png': arrow('#157a43', 0),
  'down.png': arrow('#cf281d', 180),
  'a.jpg': shelf('#3c7d4f'),
  'c.jpg': shelf('#2468b4'),
  'default_store.png': square(
    `<path fill="#dfe3e9" d="M0 0h24v24H0z"/><path ${pen('#fff', 1.4)} d="M5 10v9h14v-9M4 10l2-5h12l2 5zm6 9v-5h4v5"/>`,
    200,
  ),
  'inspire_one_back.png': warm(placed(wheatEar(cream), 30, 20, 10) + placed(wheatEar(cream), 340, 20, 10)),
  'inspire_more_back.png': warm(placed(wheatEar(cream), 180, 0, 11)),
  'halo.png': svg(
    400,
    400,
    `<radialGradient id="halo"><stop stop-color="#fff" stop-opacity=".8"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient>
    <circle cx="200" cy="200" r="200" fill="url(#halo)"/>`,
  ),
  'inspire_dress.png': square(filled(icons.star, '#fff', accent)),
  'stick.png': square(filled(icons.star, '#fff', accent)),
  'inspire-name.png': svg(240, 60, `<path fill="#fff" opacity=".75" d="M0 0h240l-16 30 16 30H0l16-30z"/>`),
  'inspire-top.png': square(outlined(icons.star, accent)),
  'inspire-triangle.png': svg(40, 20, `<path fill="#f4f5f7" d="M0 0h40L20 20z"/>`),
  'medal.png': square(
    `<path fill="#cf281d" d="M7 2h4l2 7H9zm10 0h-4l-2 7h4z"/><circle cx="12" cy="15" r="6.5" fill="${accent}"/>
    <circle cx="12" cy="15" r="5" fill="#ffd28a"/>${placed(wheatEar(dark), 7.6, 10.4, 0.37)}`,
    240,
  ),
}
