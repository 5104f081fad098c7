import type { SchoolProfile } from '@/academic/rules'
import { known } from '@/core/format'
import { logger } from '@/core/logger'
import { present } from '@/core/records'
import type { Tenant } from '@/core/tenant'
import { cleanNip, formatNip } from '@/teachers/identity/rules'

/** How an ID card looks. Lengths are millimetres, type sizes points, places pixels of the designer's preview. */
export type CardConfig = {
  template: 'vertical' | 'horizontal'
  card_title: string
  header_text: string
  subheader_text: string
  school_name?: string
  school_address?: string
  logo_url: string
  logo_size: number
  primary_color: string
  secondary_color: string
  header_bg_color: string
  header_text_color: string
  header_style: string
  header_height: number
  footer_height: number
  footer_bg_color: string
  footer_style: string
  header_pattern?: string
  /** In percent, as that of the card. */
  header_pattern_opacity?: number
  card_pattern: string
  card_pattern_opacity: number
  show_border: boolean
  border_color: string
  border_width: number
  show_photo: boolean
  photo_shape?: 'square' | 'circle'
  photo_width: number
  photo_height: number
  photo_x: number
  photo_y: number
  photo_scale: number
  show_qrcode: boolean
  qrcode_width: number
  qrcode_height: number
  qrcode_x: number
  qrcode_y: number
  qrcode_scale: number
  data_x: number
  data_y: number
  header_x: number
  header_y: number
  title_x: number
  title_y: number
  card_width: number
  card_height: number
  header_font_size: number
  subheader_font_size: number
  school_name_font_size: number
  school_address_font_size: number
  card_title_font_size: number
  student_name_font_size: number
  student_details_font_size: number
  show_header_text: boolean
  show_subheader_text: boolean
  show_school_name: boolean
  show_school_address: boolean
  show_back_side: boolean
  back_style: string
  back_bg_color: string
  back_text_color: string
  back_header_text: string
  /** One rule a line. */
  back_rules: string
  back_show_signature: boolean
  back_signature_title: string
  back_principal_name: string
  back_principal_nip: string
  back_signature_image_url: string
  back_stamp_image_url: string
  /** The name of the preset that the design was last saved under. */
  selected_preset?: string
  /** JSON text: the designs of every preset, and those in use. */
  layout_presets?: string
  print_paper_size?: CardPaperSize
  print_orientation?: 'portrait' | 'landscape'
  print_margin_top?: number
  print_margin_bottom?: number
  print_margin_left?: number
  print_margin_right?: number
  print_gap_x?: number
  print_gap_y?: number
  print_custom_width?: number
  print_custom_height?: number
  print_auto_center_x?: boolean
  print_auto_center_y?: boolean
}

/** Pixels for a millimetre, and how much larger than on paper the designer shows a card. */
export const MM_TO_PX = 3.78
export const CARD_RENDER_SCALE = 2

/** Width and height in millimetres. */
export const CARD_PAPER_SIZES = {
  A4: { width: 210, height: 297 },
  F4: { width: 210, height: 330 },
  RFID: { width: 85.6, height: 54 },
  Custom: { width: 210, height: 297 },
}
type CardPaperSize = keyof typeof CARD_PAPER_SIZES

/** The sheet that cards are printed on, in millimetres. */
export type CardPrintLayout = {
  paperSize: CardPaperSize
  orientation: 'portrait' | 'landscape'
  marginTop: number
  marginBottom: number
  marginLeft: number
  marginRight: number
  /** Between neighbouring cards. */
  gapX: number
  gapY: number
  /** Of `Custom` paper. */
  customWidth?: number
  customHeight?: number
  autoCenterX: boolean
  autoCenterY: boolean
}

export const DEFAULT_CARD_PRINT_LAYOUT: CardPrintLayout = {
  paperSize: 'A4',
  orientation: 'portrait',
  marginTop: 10,
  marginBottom: 10,
  marginLeft: 10,
  marginRight: 10,
  gapX: 5,
  gapY: 5,
  autoCenterX: false,
  autoCenterY: false,
}

export const DEFAULT_STUDENT_CARD_CONFIG: CardConfig = {
  template: 'vertical',
  card_title: 'KARTU PELAJAR',
  header_text: 'PEMERINTAH KABUPATEN',
  subheader_text: 'DINAS PENDIDIKAN',
  logo_url: '',
  logo_size: 24,
  primary_color: '#2563eb',
  secondary_color: '#ffffff',
  header_bg_color: '',
  header_text_color: '#ffffff',
  header_style: 'solid',
  header_height: 18,
  footer_height: 5,
  footer_bg_color: '',
  footer_style: 'solid',
  card_pattern: 'solid',
  card_pattern_opacity: 100,
  show_border: false,
  border_color: '#000000',
  border_width: 1,
  show_photo: true,
  photo_width: 24,
  photo_height: 32,
  photo_x: 114,
  photo_y: 200,
  photo_scale: 1,
  show_qrcode: true,
  qrcode_width: 22,
  qrcode_height: 22,
  qrcode_x: 270,
  qrcode_y: 420,
  qrcode_scale: 1,
  data_x: 14,
  data_y: 420,
  header_x: 0,
  header_y: 0,
  title_x: 0,
  title_y: 0,
  card_width: 85.6,
  card_height: 54,
  header_font_size: 10,
  subheader_font_size: 8,
  school_name_font_size: 12,
  school_address_font_size: 8,
  card_title_font_size: 14,
  student_name_font_size: 10,
  student_details_font_size: 8,
  show_header_text: true,
  show_subheader_text: true,
  show_school_name: true,
  show_school_address: true,
  show_back_side: false,
  back_style: 'default',
  back_bg_color: '#ffffff',
  back_text_color: '#1e293b',
  back_header_text: 'TATA TERTIB KARTU PELAJAR',
  back_rules: [
    '1. Kartu ini wajib dibawa selama berada di lingkungan sekolah.',
    '2. Kartu tidak dapat dipindahtangankan kepada orang lain.',
    '3. Apabila kartu hilang, harap segera melapor ke pihak sekolah.',
    '4. Pengguna wajib menjaga dan merawat kondisi kartu agar tidak rusak.',
  ].join('\n'),
  back_show_signature: true,
  back_signature_title: 'Kepala Sekolah',
  back_principal_name: 'Nama Kepala Sekolah, M.Pd',
  back_principal_nip: 'NIP. 197001011995121001',
  back_signature_image_url: '',
  back_stamp_image_url: '',
}

export const DEFAULT_STAFF_CARD_CONFIG: CardConfig = {
  ...DEFAULT_STUDENT_CARD_CONFIG,
  template: 'horizontal',
  card_title: 'KARTU PEGAWAI',
  primary_color: '#0f172a',
  secondary_color: '#0284c7',
  header_bg_color: '#0f172a',
  header_style: 'gradient',
  card_pattern: 'dots-grid',
  card_pattern_opacity: 60,
  show_border: true,
  border_color: '#cbd5e1',
  photo_shape: 'square',
  photo_x: 14,
  photo_y: 170,
  qrcode_x: 465,
  qrcode_y: 200,
  data_x: 180,
  data_y: 190,
  back_header_text: 'TATA TERTIB KARTU PEGAWAI',
  back_rules: [
    '1. Kartu pegawai ini merupakan tanda pengenal resmi di lingkungan sekolah.',
    '2. Wajib dikenakan/dibawa selama jam kerja dan dinas.',
    '3. Jika menemukan kartu ini, harap dikembalikan ke bagian tata usaha sekolah.',
  ].join('\n'),
}

/** Whose cards: the students', or those of teachers and office staff. */
export type CardTargetMode = 'SISWA' | 'GURU'

const names = ['school_name', 'school_address', 'logo_url', 'header_text', 'subheader_text'] as const

/** What stands on every card of the school, whatever its design. */
export type CardSchool = Partial<
  Pick<CardConfig, (typeof names)[number] | 'back_principal_name' | 'back_principal_nip'>
>

/** A colour or a text may be empty on purpose; there `present` is enough. */
const filled = <T extends object>(record: T) =>
  Object.fromEntries(Object.entries(present(record)).filter(([, value]) => value !== '')) as ReturnType<
    typeof present<T>
  >

const namesOf = (design: Partial<CardConfig>): CardSchool =>
  filled(Object.fromEntries(names.map((name) => [name, design[name]])))

export const cardSchool = (profile?: SchoolProfile | null, tenant?: Tenant | null): CardSchool =>
  filled({
    school_name: tenant?.name || known(profile?.nama),
    school_address: tenant?.address || known(profile?.alamat),
    logo_url: tenant?.logo_url || known(profile?.logo_url),
    header_text: known(tenant?.nama_dinas_atas),
    subheader_text: known(tenant?.nama_dinas_bawah),
    back_principal_name: known(profile?.kepala_sekolah),
    back_principal_nip: formatNip(cleanNip(profile?.nip_kepala)),
  })

/** The designs of every preset and those in use, which are kept as text inside the school's record. */
export function presetsOf(record?: Partial<CardConfig> | null): Record<string, Partial<CardConfig> | undefined> {
  try {
    return { ...(JSON.parse(record?.layout_presets || '{}') as object | null) }
  } catch (error) {
    logger.warn('Error parsing layout presets:', error)
    return {}
  }
}

export const activeKeys = { SISWA: 'siswa_active_config', GURU: 'guru_active_config' } as const

/** The record's own fields are the design saved last. Without a filed one, they are the students' from older days. */
export function hasStoredDesign(stored: Partial<CardConfig> | null | undefined, mode: CardTargetMode) {
  const presets = presetsOf(stored)
  return !!presets[activeKeys[mode]] || (!!stored && mode === 'SISWA' && !presets[activeKeys.GURU])
}

/** The head of the school, as cards call him: `Kepala Madrasah`, `Kepala SMKN 7`. */
const headOfSchool = /\bkepala\s+(sekolah|madrasah|(sd|mi|smp|mts|sma|ma|smk|mak)n?)\b/i

type Working = {
  /** What the school has saved, if anything. */
  stored?: Partial<CardConfig> | null
  mode: CardTargetMode
  school?: CardSchool
  /** The design on screen. */
  current?: Partial<CardConfig>
}

/** The design to draw and to edit. School, logo and principal are always those of now. */
export function buildWorkingCardDesign({ stored, mode, school = {}, current = {} }: Working): CardConfig {
  const usual = mode === 'GURU' ? DEFAULT_STAFF_CARD_CONFIG : DEFAULT_STUDENT_CARD_CONFIG
  const blank = { ...usual, school_name: '', school_address: '' }
  if (!stored) return { ...current, ...blank, ...namesOf(current), ...filled(school) }

  const saved = hasStoredDesign(stored, mode) ? stored : { ...namesOf(stored), layout_presets: stored.layout_presets }
  const design = { ...blank, ...present(saved), ...present(presetsOf(stored)[activeKeys[mode]]) }
  const title = design.back_signature_title || 'Kepala Sekolah'
  return {
    ...design,
    // Under another title somebody else signs, such as the librarian.
    ...(headOfSchool.test(title) ? filled(school) : namesOf(school)),
    header_text: design.header_text,
    subheader_text: design.subheader_text,
    back_signature_title: title,
  }
}

/** The sheet that the school has saved; what it has left open is as usual. */
export function savedPrintLayout(stored: Partial<CardConfig>): CardPrintLayout {
  const { print_paper_size, print_orientation } = stored
  return {
    ...DEFAULT_CARD_PRINT_LAYOUT,
    ...filled({ paperSize: print_paper_size, orientation: print_orientation }),
    ...present({
      marginTop: stored.print_margin_top,
      marginBottom: stored.print_margin_bottom,
      marginLeft: stored.print_margin_left,
      marginRight: stored.print_margin_right,
      gapX: stored.print_gap_x,
      gapY: stored.print_gap_y,
      customWidth: stored.print_custom_width,
      customHeight: stored.print_custom_height,
      autoCenterX: stored.print_auto_center_x,
      autoCenterY: stored.print_auto_center_y,
    }),
  }
}

/** As many cards as fit between the margins. Paper of the size of a card holds one, without any. */
export function computeCardSheetLayout(template: CardConfig['template'], saved: CardPrintLayout) {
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
      itemsPerPage: cols * rows,
      cardW,
      cardH,
      effectiveMarginLeft: start(saved.autoCenterX, left, finalW, cols * cardW + (cols - 1) * gapX),
      effectiveMarginTop: start(saved.autoCenterY, top, finalH, rows * cardH + (rows - 1) * gapY),
    },
  }
}
