/*
 * Renders a gallery of sample cards, one for each design in two lists, for a teacher and for a
 * student. A design holds just what differs from the default config of its kind, and the shared
 * school texts are merged in between.
 */
import PrintableCard from './PrintableCard'
import { DEFAULT_STAFF_CARD_CONFIG, DEFAULT_STUDENT_CARD_CONFIG, type CardConfig } from './rules'

const school = {
  header_text: 'PEMERINTAH DAERAH PROVINSI JAWA BARAT',
  subheader_text: 'DINAS PENDIDIKAN',
  school_name: 'SMK Bina Nusa 2 Karangsari',
  school_address: 'Jl. Raya Cibogo No. 118, Karangsari, Kabupaten Subang 41285',
  logo_url: '/logo.png',
}
/**
 * The long name and class show how a card copes with texts that hardly fit; the teacher below adds
 * titles to the same name.
 */
const student = {
  id: 's1',
  nama_siswa: 'Raden Ajeng Kartika Sari Dewi Pramesti',
  nis: '252610118',
  nisn: '0098123456',
  Kelas: { nama_kelas: 'XII Rekayasa Perangkat Lunak 2' },
}
const teacher = {
  id: 'g1',
  nama_guru: 'Raden Ajeng Kartika Sari Dewi Pramesti',
  gelar_depan: 'Dr.',
  gelar_belakang: 'S.Pd., M.M.Pd.',
  nip: '198503122010012004',
  jenis_ptk: 'PENDIDIK',
  status_kepegawaian: 'PNS',
}

/**
 * These sizes are in millimetres, as the design panel labels them, whereas the x and y values that
 * follow are in the design's finer units.
 */
const across = {
  template: 'horizontal',
  photo_width: 20,
  photo_height: 26,
  qrcode_width: 18,
  qrcode_height: 18,
} as const
/**
 * From left to right: photo at 14, name at 180, code at 465.
 */
const left = { ...across, photo_x: 14, photo_y: 170, data_x: 180, data_y: 190, qrcode_x: 465, qrcode_y: 200 }
/**
 * The other way round: name at 14, code at 350, photo at 490.
 */
const mirrored = { ...across, photo_x: 490, photo_y: 170, data_x: 14, data_y: 190, qrcode_x: 350, qrcode_y: 200 }
/**
 * Width and height are equal, since a circle needs a square box. The name at 420 and the code at
 * 480 lie below the photo, which starts at 190.
 */
const round = {
  template: 'vertical',
  photo_shape: 'circle',
  photo_width: 22,
  photo_height: 22,
  photo_x: 120,
  photo_y: 190,
  data_x: 14,
  data_y: 420,
  qrcode_x: 270,
  qrcode_y: 480,
  header_height: 38,
} as const

/**
 * The empty first entry shows the staff defaults with nothing but the school added.
 */
const staff: Partial<CardConfig>[] = [
  {},
  { ...left, secondary_color: '#d97706', header_text_color: '#fbbf24', card_pattern: 'mesh' },
  {
    ...round,
    primary_color: '#1e1b4b',
    secondary_color: '#38bdf8',
    header_bg_color: '#312e81',
    header_style: 'double-wave',
    footer_style: 'accent-line',
  },
  {
    ...mirrored,
    primary_color: '#064e3b',
    secondary_color: '#10b981',
    header_bg_color: '#065f46',
    header_style: 'slanted',
    footer_style: 'gradient',
    card_pattern: 'diagonal-stripe',
  },
]
/**
 * These start from the student defaults and between them go through several header styles, footers
 * and patterns, with header patterns on the last two.
 */
const students: Partial<CardConfig>[] = [
  {},
  { ...left, header_bg_color: '#1e3a8a', card_pattern: 'arc-overlay' },
  { header_style: 'minimal', card_pattern: 'hexagon', footer_style: 'glass', show_border: true },
  {
    header_style: 'two-tone',
    card_pattern: 'circuit',
    header_pattern: 'dots',
    header_bg_color: '#7c2d12',
    primary_color: '#ea580c',
  },
  {
    header_style: 'wave',
    card_pattern: 'wave-bottom',
    header_pattern: 'diamond',
    footer_bg_color: '#0f766e',
    primary_color: '#0d9488',
  },
]

/**
 * The order of the spreads matters: a design overrides the school, and the school overrides the
 * defaults. The teacher goes in through the same student prop. Indexes serve as keys because the
 * lists never change.
 */
export default function IdCardsDemo() {
  return (
    <div className="flex flex-wrap gap-4">
      {staff.map((design, i) => (
        <PrintableCard key={i} student={teacher} config={{ ...DEFAULT_STAFF_CARD_CONFIG, ...school, ...design }} />
      ))}
      {students.map((design, i) => (
        <PrintableCard key={i} student={student} config={{ ...DEFAULT_STUDENT_CARD_CONFIG, ...school, ...design }} />
      ))}
    </div>
  )
}
