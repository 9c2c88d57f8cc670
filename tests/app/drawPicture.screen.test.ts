/*
 * Loads small SVG pictures, draws them with a clipped box and a turned letter, and reads single
 * pixels of the result back through a canvas. Places are given in the units of the drawing, while
 * the image that comes out is 1.5 times as large, 300 by 150 for 200 by 100.
 */
import { expect, test } from 'vitest'
import { drawPicture, loadPictures } from '@/app/drawPicture'

const coloured = (colour: string, width: number, height: number) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><rect width="100%" height="100%" fill="${colour}"/></svg>`,
  )}`

test('a drawing comes out as a JPEG half as large again, with everything in its place', async () => {
  // A red picture of 300 by 100 whose middle third is blue. Cut to a square it shows just the blue
  // part, while squeezed into the square it would be red at both sides.
  const halves = `data:image/svg+xml,${encodeURIComponent(
    '<svg xmlns="http://www.w3.org/2000/svg" width="300" height="100"><rect width="300" height="100" fill="red"/><rect x="100" width="100" height="100" fill="blue"/></svg>',
  )}`
  const pictures = await loadPictures({
    goods: coloured('lime', 10, 10),
    photo: halves,
    lost: 'data:image/png,no',
  })
  // A picture that can't be decoded is left out of the result instead of failing the whole load.
  // The step that names it then draws nothing, and the ground stays white.
  expect(Object.keys(pictures).sort()).toEqual(['goods', 'photo'])

  const address = await drawPicture(
    {
      width: 200,
      height: 100,
      steps: [
        { type: 'picture', name: 'goods', x: 0, y: 0, width: 40, height: 40 },
        { type: 'picture', name: 'photo', isCut: true, x: 50, y: 0, width: 40, height: 40 },
        { type: 'picture', name: 'lost', x: 100, y: 0, width: 40, height: 40 },
        {
          type: 'clip',
          within: { type: 'circle', x: 30, y: 70, radius: 20 },
          steps: [{ type: 'box', x: 0, y: 50, width: 60, height: 50, fill: 'red' }],
        },
        { type: 'text', text: 'I', x: 150, y: 50, size: 40, align: 'center', fill: 'blue', angle: 45 },
      ],
    },
    pictures,
  )
  const drawn = Object.assign(new Image(), { src: address })
  // The size and the pixels can be read only after the image is decoded.
  await drawn.decode()
  expect([drawn.naturalWidth, drawn.naturalHeight]).toEqual([300, 150])

  const canvas = Object.assign(document.createElement('canvas'), { width: 300, height: 150 })
  const context = canvas.getContext('2d')!
  context.drawImage(drawn, 0, 0)
  // Gives one digit each for red, green and blue, 1 above 127. JPEG changes colours slightly, so
  // exact values would not match.
  const colourAt = (x: number, y: number) =>
    [...context.getImageData(x * 1.5, y * 1.5, 1, 1).data.slice(0, 3)]
      .map((part) => (part > 127 ? 1 : 0))
      .join('')
  // The point (12, 52) lies in the red box but about 25 from the centre of the circle, whose
  // radius is 20, so it proves that the clip works.
  expect({
    picture: colourAt(20, 20),
    besideIt: colourAt(45, 20),
    cutPicture: [colourAt(53, 20), colourAt(87, 20)],
    lostPicture: colourAt(120, 20),
    circle: colourAt(30, 70),
    outsideOfIt: colourAt(12, 52),
    text: colourAt(150, 50),
  }).toEqual({
    picture: '010',
    besideIt: '111',
    cutPicture: ['001', '001'],
    lostPicture: '111',
    circle: '100',
    outsideOfIt: '111',
    text: '001',
  })
})
