import { LEADING } from '@/print/preview/typesetting'

import { mmToPx, type CardGeometry } from './geometry'
import type { CardConfig } from './rules'

export type Box = { left: number; top: number; width: number; height: number }

/** A place in the designer's preview, which draws 7.56 pixels to the millimetre. */
const place = (at: number | undefined) => mmToPx((Number(at) || 0) / 7.56)

const GAP = mmToPx(1.2)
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

/** The part of a picture that it must keep. */
const core = (box: Box) => ({ ...box, width: box.width * 0.7, height: box.height * 0.7 })

const at = (x: number | undefined, y: number | undefined, width: number, height: number, scale?: number) => ({
  left: place(x),
  top: place(y),
  width: width * (Number(scale) || 1),
  height: height * (Number(scale) || 1),
})

type Face = Partial<CardConfig>

/**
 * Photo, code and name. Corners are the design's; sizes give way, so that none covers another or the footer, as they
 * would with the sizes that a school begins with.
 */
function layOutPerson(config: Face, geometry: CardGeometry, footer: number) {
  const right = geometry.cardWidthPx - EDGE
  const bottom = geometry.cardHeightPx - footer - GAP
  const onCard = ({ left, top, width, height }: Box) => ({
    left,
    top,
    width: Math.min(width, right - left),
    height: Math.min(height, bottom - top),
  })
  const { photoWidthPx, photoHeightPx, qrWidthPx, qrHeightPx } = geometry
  const hasPhoto = config.show_photo !== false
  const hasCode = config.show_qrcode !== false
  const name = at(config.data_x, config.data_y, mmToPx(20), mmToPx(8))
  const wanted = at(config.photo_x, config.photo_y, photoWidthPx, photoHeightPx, config.photo_scale)

  const code = beside(onCard(at(config.qrcode_x, config.qrcode_y, qrWidthPx, qrHeightPx, config.qrcode_scale)), [
    name,
    ...(hasPhoto ? [core(wanted)] : []),
  ])
  const codes = hasCode ? [code] : []
  const photo = beside(onCard(wanted), [name, ...codes])
  const photos = hasPhoto ? [photo] : []
  const person = beside(onCard({ ...name, width: right, height: bottom }), [...photos, ...codes])
  return { person, photo: photos[0], code: codes[0], top: Math.min(...[person, ...photos, ...codes].map((b) => b.top)) }
}

/** What the lower edge of a header takes from the room for its texts. */
const cuts: Record<string, number> = { wave: 2.5, 'double-wave': 3, slanted: 3 }

/** Where everything stands on a card's front, in pixels. */
export function layOutFace(config: Face, geometry: CardGeometry) {
  const footer = mmToPx(Number(config.footer_height ?? 5))
  const { top, ...parts } = layOutPerson(config, geometry, footer)
  // The name needs the card's light ground.
  const header = Math.min(mmToPx(Number(config.header_height ?? 18)), Math.max(parts.person.top - GAP, mmToPx(10)))
  const texts = header - mmToPx(cuts[config.header_style ?? ''] ?? 0)
  // The title stands below the header, or at its foot where the header reaches down to the photo.
  const isBelow = top - header >= mmToPx(4)
  const titleEnd = isBelow ? top : Math.min(texts, top)
  const titleStart = isBelow ? header : titleEnd - geometry.cardTitleFontSizePx * LEADING
  const textsEnd = isBelow ? texts - GAP / 2 : titleStart
  const across = { left: EDGE, width: geometry.cardWidthPx - 2 * EDGE }
  return {
    ...parts,
    header,
    footer,
    texts: shift({ ...across, top: GAP, height: textsEnd - GAP }, config.header_x, config.header_y),
    title: shift({ ...across, top: titleStart, height: titleEnd - titleStart }, config.title_x, config.title_y),
    isTitleInHeader: !isBelow,
  }
}

const shift = (box: Box, x?: number, y?: number) => ({ ...box, left: box.left + place(x), top: box.top + place(y) })
