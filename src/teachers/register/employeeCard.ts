import type { SchoolProfile } from '@/academic/rules'
import { CARD_PAPER_SIZES, DEFAULT_STAFF_CARD_CONFIG, type CardConfig } from '@/attendance/records/rules'
import { known } from '@/core/format'
import { logger } from '@/core/logger'
import type { Tenant } from '@/core/tenant'
import type { CardPaper, CardSheet } from '@/print/desk/PrintOverlay'

// How the school's employee card looks, and where it stands on the sheet.

type Stored = Partial<CardConfig> | null
type School = { stored: Stored; profile: SchoolProfile | null; tenant: Tenant | null }

/** Kept inside the students' design, whose print settings hold for both. */
function staffDesign(stored: Stored): Partial<CardConfig> {
  try {
    return JSON.parse(stored?.layout_presets || '{}')?.guru_active_config ?? {}
  } catch (error) {
    logger.warn('Staff card design is not readable:', error)
    return {}
  }
}

const usual = DEFAULT_STAFF_CARD_CONFIG

export function staffCard({ stored, profile, tenant }: School): CardConfig {
  const design = { ...usual, ...stored, ...staffDesign(stored) }
  const logo_url = tenant?.logo_url || profile?.logo_url || design.logo_url || ''
  const sheet = stored ?? usual
  return {
    ...design,
    card_title: 'KARTU PEGAWAI',
    school_name: tenant?.name || profile?.nama || design.school_name || '',
    school_address: tenant?.address || profile?.alamat || design.school_address || '',
    logo_url,
    header_text: known(tenant?.nama_dinas_atas) || design.header_text || '',
    subheader_text: known(tenant?.nama_dinas_bawah) || design.subheader_text || '',
    back_signature_title: design.back_signature_title || 'Kepala Sekolah',
    back_principal_name: profile?.kepala_sekolah || design.back_principal_name || usual.back_principal_name,
    back_principal_nip: profile?.nip_kepala || design.back_principal_nip || usual.back_principal_nip,
    back_stamp_image_url: design.back_stamp_image_url || logo_url,
    print_paper_size: sheet.print_paper_size,
    print_orientation: sheet.print_orientation,
    print_margin_top: sheet.print_margin_top,
    print_margin_bottom: sheet.print_margin_bottom,
    print_margin_left: sheet.print_margin_left,
    print_margin_right: sheet.print_margin_right,
    print_gap_x: sheet.print_gap_x,
    print_gap_y: sheet.print_gap_y,
  }
}

type Sheet = { printConfig: CardPaper; printLayout: CardSheet & { rows: number } }

/** As many cards as fit between the margins. Paper of the size of a card holds one, without any. */
export function cardSheet(config: Partial<CardConfig>): Sheet {
  const paperSize = config.print_paper_size || 'A4'
  const isCard = paperSize === 'RFID'
  const isUpright = config.template === 'vertical'
  const [cardW, cardH] = isUpright ? [54, 85.6] : [85.6, 54]
  const orientation = isCard ? (isUpright ? 'portrait' : 'landscape') : config.print_orientation || 'portrait'
  const length = (value: number | undefined, usualLength: number) => (isCard ? 0 : Number(value ?? usualLength))
  const margins = {
    top: length(config.print_margin_top, 10),
    bottom: length(config.print_margin_bottom, 10),
    left: length(config.print_margin_left, 10),
    right: length(config.print_margin_right, 10),
  }
  const [gapX, gapY] = [length(config.print_gap_x, 5), length(config.print_gap_y, 5)]

  const custom = { width: config.print_custom_width || 210, height: config.print_custom_height || 297 }
  const { width, height } = paperSize === 'Custom' ? custom : (CARD_PAPER_SIZES[paperSize] ?? CARD_PAPER_SIZES.A4)
  const sides = [Math.min(width, height), Math.max(width, height)] as const
  const [finalW, finalH] = orientation === 'portrait' ? sides : [sides[1], sides[0]]

  const fitting = (room: number, card: number, gap: number) =>
    isCard ? 1 : Math.max(1, Math.floor((room + gap) / (card + gap)))
  const cols = fitting(finalW - margins.left - margins.right, cardW, gapX)
  const rows = fitting(finalH - margins.top - margins.bottom, cardH, gapY)
  const start = (isCentred: boolean | undefined, margin: number, paper: number, grid: number) =>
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
      effectiveMarginLeft: start(config.print_auto_center_x, margins.left, finalW, cols * cardW + (cols - 1) * gapX),
      effectiveMarginTop: start(config.print_auto_center_y, margins.top, finalH, rows * cardH + (rows - 1) * gapY),
    },
  }
}
