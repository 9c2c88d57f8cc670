// Draws a picture from steps that are plain data, so that layouts are pure functions. Only pages that draw pictures
// load this file.
import { drawRoundedRect, toJpeg } from '@/app/drawing'
import { download } from '@/platform/http'
import { loadImage } from '@/platform/loadImage'

/** Colours that blend along a line. `share` tells where a colour stands: 0 is the start of the line, 1 the end. */
interface Gradient {
  from: { x: number; y: number }
  to: { x: number; y: number }
  stops: [share: number, colour: string][]
}

interface Shadow {
  x: number
  y: number
  blur: number
  colour: string
}

interface Look {
  fill?: string | Gradient
  shadow?: Shadow
}

interface OutlinedLook extends Look {
  stroke?: string
  lineWidth?: number
}

export interface Box {
  x: number
  y: number
  width: number
  height: number
}

export interface BoxStep extends Box, OutlinedLook {
  type: 'box'
  radius?: number
}

/** `x` and `y` are the centre of the circle. */
export interface CircleStep extends OutlinedLook {
  type: 'circle'
  x: number
  y: number
  radius: number
}

interface LineStep {
  type: 'line'
  from: { x: number; y: number }
  to: { x: number; y: number }
  stroke: string
  lineWidth?: number
  shadow?: Shadow
}

export interface TextLook extends Look {
  size: number
  weight?: 'normal' | 'bold' | 'italic bold'
}

export interface TextStep extends TextLook {
  type: 'text'
  text: string
  x: number
  y: number
  /** Left if missing. */
  align?: 'left' | 'center' | 'right'
  /** Middle if missing. */
  baseline?: 'top' | 'middle' | 'bottom'
  /** In degrees, clockwise about the text's `x` and `y`. */
  angle?: number
  /** If the text is wider than this in the phone's font, it is drawn with narrower characters. */
  maxWidth?: number
}

/** A picture that couldn't be loaded is left out. */
export interface PictureStep extends Box {
  type: 'picture'
  name: string
  /** The picture keeps its proportions. If it doesn't fit, only its middle shows. Without `isCut` it is stretched. */
  isCut?: boolean
  shadow?: Shadow
}

/** Steps that show only within a shape. */
interface ClipStep {
  type: 'clip'
  within: BoxStep | CircleStep
  steps: Step[]
}

export type Step = BoxStep | CircleStep | LineStep | TextStep | PictureStep | ClipStep

export interface Drawing {
  width: number
  height: number
  steps: Step[]
}

export type Pictures<Name extends string = string> = Partial<Record<Name, HTMLImageElement>>

/** The layouts are made for digits as narrow as Arial's. Phones without Arial use the next font of the list. */
export const DRAWN_FONT = "Arial, 'Noto Sans CJK SC', sans-serif"

/**
 * Downloads a picture and gives its address on this phone. If a canvas shows a picture of another server, the browser
 * doesn't let the app make a file of the canvas.
 */
async function localFile(address: string): Promise<string> {
  if (/^(blob|data|file):/.test(address)) return address
  const file = await download(address)
  if (file.lost || file.statusCode !== 200) throw new Error(`No picture came from ${address}`)
  return file.path
}

async function loadPicture(address: string): Promise<HTMLImageElement> {
  const src = await localFile(address)
  try {
    return await loadImage(src)
  } finally {
    if (src !== address) URL.revokeObjectURL(src)
  }
}

/** Loads pictures and gives them under the same names. Those that can't be loaded are left out. */
export async function loadPictures<Name extends string>(
  addresses: Partial<Record<Name, string>>,
): Promise<Pictures<Name>> {
  const pictures: Pictures<Name> = {}
  const names = Object.keys(addresses) as Name[]
  const load = async (name: Name) => {
    pictures[name] = await loadPicture(addresses[name]!)
  }
  await Promise.all(names.map((name) => load(name).catch((error) => console.warn(error))))
  return pictures
}

function outline(context: CanvasRenderingContext2D, shape: BoxStep | CircleStep) {
  if (shape.type === 'box') {
    const { x, y, width, height, radius = 0 } = shape
    return drawRoundedRect(context, x, y, width, height, radius)
  }
  context.beginPath()
  context.arc(shape.x, shape.y, shape.radius, 0, 2 * Math.PI)
}

function paint(context: CanvasRenderingContext2D, fill: string | Gradient) {
  if (typeof fill === 'string') return fill
  const { from, to, stops } = fill
  const gradient = context.createLinearGradient(from.x, from.y, to.x, to.y)
  for (const [share, colour] of stops) gradient.addColorStop(share, colour)
  return gradient
}

function drawShape(context: CanvasRenderingContext2D, shape: BoxStep | CircleStep) {
  outline(context, shape)
  if (shape.fill) context.fill()
  if (shape.stroke) context.stroke()
}

function drawLine(context: CanvasRenderingContext2D, { from, to }: LineStep) {
  context.beginPath()
  context.moveTo(from.x, from.y)
  context.lineTo(to.x, to.y)
  context.stroke()
}

function drawText(context: CanvasRenderingContext2D, step: TextStep) {
  context.font = `${step.weight ?? 'normal'} ${step.size}px ${DRAWN_FONT}`
  context.textAlign = step.align ?? 'left'
  context.textBaseline = step.baseline ?? 'middle'
  context.translate(step.x, step.y)
  context.rotate(((step.angle ?? 0) * Math.PI) / 180)
  context.fillText(step.text, 0, 0, step.maxWidth)
}

function drawLoaded(context: CanvasRenderingContext2D, step: PictureStep, picture?: HTMLImageElement) {
  if (!picture) return
  const { x, y, width, height } = step
  if (!step.isCut) return context.drawImage(picture, x, y, width, height)
  const scale = Math.max(width / picture.naturalWidth, height / picture.naturalHeight)
  const [shownWidth, shownHeight] = [width / scale, height / scale]
  const left = (picture.naturalWidth - shownWidth) / 2
  const top = (picture.naturalHeight - shownHeight) / 2
  context.drawImage(picture, left, top, shownWidth, shownHeight, x, y, width, height)
}

function drawStep(context: CanvasRenderingContext2D, step: Step, pictures: Pictures, scale: number) {
  context.save()
  if ('fill' in step && step.fill) context.fillStyle = paint(context, step.fill)
  if ('stroke' in step && step.stroke) context.strokeStyle = step.stroke
  if ('lineWidth' in step && step.lineWidth) context.lineWidth = step.lineWidth
  if ('shadow' in step && step.shadow) {
    // Shadows don't follow the scale of the canvas.
    context.shadowOffsetX = step.shadow.x * scale
    context.shadowOffsetY = step.shadow.y * scale
    context.shadowBlur = step.shadow.blur * scale
    context.shadowColor = step.shadow.colour
  }

  if (step.type === 'box' || step.type === 'circle') drawShape(context, step)
  else if (step.type === 'line') drawLine(context, step)
  else if (step.type === 'text') drawText(context, step)
  else if (step.type === 'picture') drawLoaded(context, step, pictures[step.name])
  else {
    outline(context, step.within)
    context.clip()
    for (const inner of step.steps) drawStep(context, inner, pictures, scale)
  }
  context.restore()
}

/** Draws the steps on white and gives the address of a JPEG. `scale` gives it more pixels, so that texts are sharp. */
export function drawPicture(
  { width, height, steps }: Drawing,
  pictures: Pictures,
  scale = 1.5,
): Promise<string> {
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(width * scale)
  canvas.height = Math.round(height * scale)
  const context = canvas.getContext('2d')!
  context.scale(scale, scale)
  const ground: BoxStep = { type: 'box', x: 0, y: 0, width, height, fill: '#fff' }
  for (const step of [ground, ...steps]) drawStep(context, step, pictures, scale)
  // On an iPhone all canvases share a small memory, which is freed late. When it is full, nothing can be drawn any
  // more. So this canvas is emptied at once.
  return toJpeg(canvas).finally(() => (canvas.width = 0))
}
