/*
 * Turns a design's millimetres and points into the pixels a card's front is drawn with. Missing,
 * zero or unreadable sizes fall back to usual ones, so the result has no gaps.
 */
import type { CardConfig } from './rules'

// Browsers print 96 pixels to the inch.
export const mmToPx = (length: number) => length * 3.779527559
/**
 * A point is 1/72 inch, hence 96 / 72: 12 points make 16 pixels.
 */
const ptToPx = (size: number) => size * 1.333333333

export type CardGeometry = {
  widthMm: number
  heightMm: number
  cardWidthPx: number
  cardHeightPx: number
  /**
   * Set in points like type, but converted by way of millimetres: 24 points are 8.47 mm, or 32
   * pixels.
   */
  logoSizePx: number
  photoWidthPx: number
  photoHeightPx: number
  qrWidthPx: number
  qrHeightPx: number
  headerFontSizePx: number
  subheaderFontSizePx: number
  schoolNameFontSizePx: number
  schoolAddressFontSizePx: number
  cardTitleFontSizePx: number
  studentNameFontSizePx: number
  studentDetailsFontSizePx: number
}

/** The sizes of a card's front as the design asks for them. */
export function computeCardGeometry(config: Partial<CardConfig>): CardGeometry {
  const isVertical = config.template === 'vertical'
  const long = Number(config.card_width) || 85.6
  const short = Number(config.card_height) || 54
  // The design stores the long side as its width, so an upright card swaps the two: 54 by 85.6 mm
  // by default.
  const [widthMm, heightMm] = isVertical ? [short, long] : [long, short]
  const hasSmallCode = isVertical && config.photo_shape === 'circle'
  // Beside a round photo on an upright card the code is 15 mm, about 57 pixels, whatever size was
  // set.
  const code = (length?: number) => mmToPx(hasSmallCode ? 15 : Number(length) || 20)
  const type = (size: number | undefined, usual: number) => ptToPx(Number(size) || usual)
  return {
    widthMm,
    heightMm,
    cardWidthPx: mmToPx(widthMm),
    cardHeightPx: mmToPx(heightMm),
    logoSizePx: mmToPx(((Number(config.logo_size) || 24) * 25.4) / 72),
    photoWidthPx: mmToPx(Number(config.photo_width) || 24),
    photoHeightPx: mmToPx(Number(config.photo_height) || 32),
    qrWidthPx: code(config.qrcode_width),
    qrHeightPx: code(config.qrcode_height),
    headerFontSizePx: type(config.header_font_size, 10),
    subheaderFontSizePx: type(config.subheader_font_size, 8),
    schoolNameFontSizePx: type(config.school_name_font_size, 12),
    schoolAddressFontSizePx: type(config.school_address_font_size, 8),
    cardTitleFontSizePx: type(config.card_title_font_size, 14),
    studentNameFontSizePx: type(config.student_name_font_size, 10),
    studentDetailsFontSizePx: type(config.student_details_font_size, 8),
  }
}
