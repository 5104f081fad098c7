import { mmToPx, type CardGeometry } from './geometry'
import type { CardConfig } from './rules'
import { LEADING } from './typesetting'

export type Box = { left: number; top: number; width: number; height: number }

/** A place in the designer's preview, which draws 7.56 pixels to the millimetre. */
const place = (at: number | undefined) => mmToPx((Number(at) || 0) / 7.56)

const GAP = mmToPx(1)
const EDGE = mmToPx(1.5)

/** Keeps a box's corner and takes from its width or its height, whichever costs less, what would cover a neighbour. */
function beside(box: Box, neighbours: Box[]) {
  return neighbours.reduce((free, { left, top, width, height }) => {
    const isApart =
      left >= free.left + free.width ||
      top >= free.top + free.height ||
      left + width <= free.left ||
      top + height <= free.top
    if (isApart) return free
    const narrow = { ...free, width: left - GAP - free.left }
    const low = { ...free, height: top - GAP - free.top }
    const larger = areaOf(narrow) > areaOf(low) ? narrow : low
    return areaOf(larger) ? larger : free
  }, box)
}
const areaOf = ({ width, height }: Box) => (width > 0 && height > 0 ? width * height : 0)

/** What the lower edge of a header takes from the room for its texts. */
const cuts: Record<string, number> = { wave: 2.5, 'double-wave': 3, slanted: 3 }

/**
 * Where everything stands on a card's front, in pixels. Corners are the design's; sizes give way, so that photo, code
 * and name never cover each other or the footer, as they would with the sizes that a school begins with.
 */
export function layOutFace(config: Partial<CardConfig>, geometry: CardGeometry) {
  const { cardWidthPx, cardHeightPx } = geometry
  const footer = mmToPx(Number(config.footer_height ?? 5))
  const right = cardWidthPx - EDGE
  const bottom = cardHeightPx - footer - GAP

  const name = { left: place(config.data_x), top: place(config.data_y), width: mmToPx(20), height: mmToPx(8) }
  const fit = (x: number | undefined, y: number | undefined, width: number, height: number, neighbours: Box[]) => {
    const [left, top] = [place(x), place(y)]
    const box = { left, top, width: Math.min(width, right - left), height: Math.min(height, bottom - top) }
    return beside(box, neighbours)
  }
  const codeScale = Number(config.qrcode_scale) || 1
  const code = fit(config.qrcode_x, config.qrcode_y, geometry.qrWidthPx * codeScale, geometry.qrHeightPx * codeScale, [
    name,
  ])
  const codes = config.show_qrcode === false ? [] : [code]
  const photoScale = Number(config.photo_scale) || 1
  const photo = fit(
    config.photo_x,
    config.photo_y,
    geometry.photoWidthPx * photoScale,
    geometry.photoHeightPx * photoScale,
    [name, ...codes],
  )
  const photos = config.show_photo === false ? [] : [photo]
  const person = fit(config.data_x, config.data_y, cardWidthPx, cardHeightPx, [...photos, ...codes])

  // The name needs the card's light ground.
  const header = Math.min(mmToPx(Number(config.header_height ?? 18)), Math.max(name.top - GAP, mmToPx(10)))
  const top = Math.min(...[person, ...photos, ...codes].map((box) => box.top))
  const texts = header - mmToPx(cuts[config.header_style ?? ''] ?? 0)
  // The title stands below the header, or at its foot where the header reaches down to the photo.
  const isBelow = top - header >= mmToPx(4)
  const titleEnd = isBelow ? top : Math.min(texts, top)
  const titleStart = isBelow ? header : titleEnd - geometry.cardTitleFontSizePx * LEADING
  const across = { left: EDGE, width: cardWidthPx - 2 * EDGE }
  return {
    header,
    footer,
    photo: photos[0],
    code: codes[0],
    person,
    texts: shift(
      { ...across, top: GAP, height: (isBelow ? texts - GAP / 2 : titleStart) - GAP },
      config.header_x,
      config.header_y,
    ),
    title: shift({ ...across, top: titleStart, height: titleEnd - titleStart }, config.title_x, config.title_y),
    isTitleInHeader: !isBelow,
  }
}

const shift = (box: Box, x?: number, y?: number) => ({ ...box, left: box.left + place(x), top: box.top + place(y) })
