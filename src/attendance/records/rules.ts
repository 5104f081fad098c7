/** Days of one student; a late day counts under `TERLAMBAT` only. */
export type AttendanceCounts = {
  [Status in 'HADIR' | 'TERLAMBAT' | 'IZIN' | 'SAKIT' | 'ALPA']?: number | string | null
}

/** How many of the counted days a student was at school, in whole percent. */
export function attendancePercent({ HADIR, TERLAMBAT, IZIN, SAKIT, ALPA }: AttendanceCounts): number {
  const present = Number(HADIR ?? 0) + Number(TERLAMBAT ?? 0)
  const base = present + Number(IZIN ?? 0) + Number(SAKIT ?? 0) + Number(ALPA ?? 0)
  return base ? Math.round((present / base) * 100) : 0
}

/** A teacher's own month. */
export type RekapGuruBulanan = {
  HADIR: number
  TERLAMBAT: number
  IZIN: number
  SAKIT: number
  JAM_MASUK: string | null
}

/** A teacher in the month's standings, which the server ranks. */
export type TeacherLeaderboardEntry = {
  /** The teacher's. */
  id: string
  nama: string
  foto?: string | null
  points: number
  /** `AKTIF`, `BELUM_ADA_SESI`, or else absent. */
  status_keaktifan?: string
  /** Lessons held, of those that the timetable gives. */
  hadir_count?: number
  kbm_count?: number
  kbm_total?: number
  kbm_rate?: number
  /** Lessons with a journal, and their share in percent. */
  jurnal_count?: number
  jurnal_rate?: number
  gerbang_count?: number
}

type Viewer = { guruId?: string; userId?: string; name?: string }

const sameName = (a?: string, b?: string) => !!a?.trim() && a.trim().toLowerCase() === b?.trim().toLowerCase()

/** Whether an entry is the viewer's own. Some servers know people by name only. */
export const isOwnEntry = ({ id, nama }: TeacherLeaderboardEntry, { guruId, userId, name }: Viewer) =>
  (!!guruId && id === guruId) || (!!userId && id === userId) || sameName(nama, name)

/** `🥇`, and `#4` */
export const rankText = (rank: number) => ['🥇', '🥈', '🥉'][rank - 1] ?? `#${rank}`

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
  /** JSON text; its `guru_active_config` is the staff's design. */
  layout_presets?: string
  print_paper_size?: keyof typeof CARD_PAPER_SIZES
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

/** Width and height in millimetres. */
export const CARD_PAPER_SIZES = {
  A4: { width: 210, height: 297 },
  F4: { width: 210, height: 330 },
  RFID: { width: 85.6, height: 54 },
  Custom: { width: 210, height: 297 },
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
