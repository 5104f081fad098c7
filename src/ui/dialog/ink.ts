/** Fainter than this is no ink. */
const FAINT = 20
const MARGIN = 12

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

/** The drawing as a PNG data address, cut to its ink. */
export function trimToInk(surface: HTMLCanvasElement) {
  const pixels = surface.getContext('2d')?.getImageData(0, 0, surface.width, surface.height)
  const box = pixels && inkBox(pixels, devicePixelRatio || 1)
  const cut = document.createElement('canvas')
  const context = cut.getContext('2d')
  if (!box || !context) return surface.toDataURL('image/png')
  cut.width = box.width
  cut.height = box.height
  context.drawImage(surface, -box.left, -box.top)
  return cut.toDataURL('image/png')
}
