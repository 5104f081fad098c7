import type { SchoolProfile } from '@/academic/rules'
import {
  buildWorkingCardDesign,
  CARD_PAPER_SIZES,
  cardSchool,
  type CardConfig,
  type CardPrintLayout,
} from '@/attendance/records/cards/rules'
import type { Tenant } from '@/core/tenant'
import type { CardPaper, CardSheet } from '@/print/desk/PrintOverlay'

// How the school's employee card looks, and where it stands on the sheet.

type School = { stored: Partial<CardConfig> | null; profile: SchoolProfile | null; tenant: Tenant | null }

export function staffCard({ stored, profile, tenant }: School): CardConfig {
  const school = cardSchool(profile, tenant)
  const design = buildWorkingCardDesign({ stored, mode: 'GURU', school })
  return {
    ...design,
    card_title: 'KARTU PEGAWAI',
    header_text: school.header_text || design.header_text,
    subheader_text: school.subheader_text || design.subheader_text,
    back_stamp_image_url: design.back_stamp_image_url || design.logo_url,
  }
}

type Sheet = { printConfig: CardPaper; printLayout: CardSheet & { rows: number } }

/** As many cards as fit between the margins. Paper of the size of a card holds one, without any. */
export function cardSheet(template: CardConfig['template'], saved: CardPrintLayout): Sheet {
  const { paperSize } = saved
  const isCard = paperSize === 'RFID'
  const isUpright = template === 'vertical'
  const [cardW, cardH] = isUpright ? [54, 85.6] : [85.6, 54]
  const orientation = isCard ? (isUpright ? 'portrait' : 'landscape') : saved.orientation
  const length = (value: number) => (isCard ? 0 : Number(value))
  const [left, top] = [length(saved.marginLeft), length(saved.marginTop)]
  const [gapX, gapY] = [length(saved.gapX), length(saved.gapY)]

  const custom = { width: Number(saved.customWidth) || 210, height: Number(saved.customHeight) || 297 }
  const { width, height } = paperSize === 'Custom' ? custom : (CARD_PAPER_SIZES[paperSize] ?? CARD_PAPER_SIZES.A4)
  const sides = [Math.min(width, height), Math.max(width, height)] as const
  const [finalW, finalH] = orientation === 'portrait' ? sides : [sides[1], sides[0]]

  const fitting = (room: number, card: number, gap: number) =>
    isCard ? 1 : Math.max(1, Math.floor((room + gap) / (card + gap)))
  const cols = fitting(finalW - left - length(saved.marginRight), cardW, gapX)
  const rows = fitting(finalH - top - length(saved.marginBottom), cardH, gapY)
  const start = (isCentred: boolean, margin: number, paper: number, grid: number) =>
    isCentred && !isCard ? (paper - grid) / 2 : margin
  return {
    printConfig: { paperSize, orientation, gapX, gapY },
    printLayout: {
      finalW,
      finalH,
      cols,
      rows,
      cardW,
      cardH,
      effectiveMarginLeft: start(saved.autoCenterX, left, finalW, cols * cardW + (cols - 1) * gapX),
      effectiveMarginTop: start(saved.autoCenterY, top, finalH, rows * cardH + (rows - 1) * gapY),
    },
  }
}
