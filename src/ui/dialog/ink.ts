/** Its colour, as red, green and blue. */
export const INK = [15, 23, 42]
/** Fainter than this is no ink. */
const FAINT = 20
const MARGIN = 12
/** In pixels: as sharp as paper shows it. */
const WIDEST = 320

/** The smallest box around the ink with a margin, in pixels; none for an empty surface. */
export function inkBox({ data, width, height }: Pick<ImageData, 'data' | 'width' | 'height'>, pixelRatio: number) {
  let [left, top, right, bottom] = [width, height, -1, -1]
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      if (data[(y * width + x) * 4 + 3]! <= FAINT) continue
      left = Math.min(left, x)
      right = Math.max(right, x)
      top = Math.min(top, y)
      bottom = y
    }
  }
  if (right < 0) return undefined
  const margin = MARGIN * pixelRatio
  const box = { left: Math.max(0, left - margin), top: Math.max(0, top - margin) }
  return {
    ...box,
    width: Math.min(width, right + margin) - box.left,
    height: Math.min(height, bottom + margin) - box.top,
  }
}

/** The drawing's edges in a few shades of one colour, which take half the bytes. */
function plain(pen: CanvasRenderingContext2D, { width, height }: HTMLCanvasElement) {
  const pixels = pen.getImageData(0, 0, width, height)
  const { data } = pixels
  for (let at = 0; at < data.length; at += 4) data.set([...INK, Math.round(data[at + 3]! / 51) * 51], at)
  pen.putImageData(pixels, 0, 0)
}

/**
 * The drawing as a PNG data address, cut to its ink. It is small, a seventh of what a phone's screen has: those of a class, or
 * of all the supervisors of an exam, come with one list.
 */
export function trimToInk(surface: HTMLCanvasElement) {
  const pixels = surface.getContext('2d')?.getImageData(0, 0, surface.width, surface.height)
  const box = pixels && inkBox(pixels, devicePixelRatio || 1)
  const cut = document.createElement('canvas')
  const context = cut.getContext('2d')
  if (!box || !context) return surface.toDataURL('image/png')
  const scale = Math.min(1, WIDEST / box.width)
  cut.width = Math.round(box.width * scale)
  cut.height = Math.ceil(box.height * scale)
  context.imageSmoothingQuality = 'high'
  context.drawImage(surface, box.left, box.top, box.width, box.height, 0, 0, cut.width, cut.height)
  plain(context, cut)
  return cut.toDataURL('image/png')
}
