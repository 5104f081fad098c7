// The tables of the curriculum document. They carry their look inline: editor and print window share no style sheet.
import { kindOf, type CalendarEvent } from '@/academic/calendar/rules'
import type { StrukturTree } from '@/academic/organisation/rules'
import { romanGrade } from '@/academic/rules'
import { formatTanggal } from '@/core/dates'
import { escapeHtml } from '@/core/html'
import { kospTeamNames } from '@/core/installation'
import { getMouState, type Mitra } from '@/internship/partners/rules'
import { unitSigner } from '@/print/signers/rules'
import type { LessonHourConfig } from '@/schedule/rules'

import type { KospTeamMember } from './rules'

/**
 * A dotted line of forty characters, printed where a name is not known.
 */
export const DOTS = '.'.repeat(40)
/**
 * These fragments each end in a semicolon, so that they can be strung together in one style
 * attribute.
 */
export const CENTRE = 'text-align:center;'
export const BOLD = 'font-weight:bold;'
export const SHADED = 'background:#f1f5f9;'

/** A text, or a text with a style of its own. */
type Cell = string | number | [text: string | number, style: string]

const edge = 'border:1px solid #94a3b8;padding:4px 6px;'
/**
 * `text` is put in as markup, without escaping, and `more` as raw attributes. The labels that
 * `table` passes are fixed texts.
 */
export const th = (text: string, more = '') =>
  `<th ${more} style="${edge}${CENTRE}${BOLD}font-size:11px;background:#e2e8f0;">${text}</th>`

/**
 * The text is escaped here, so callers hand over plain text and not markup. The cell's own style
 * comes after the shared one and therefore wins where both set the same property.
 */
export function td(cell: Cell, more = '') {
  const [text, style] = Array.isArray(cell) ? cell : [cell, '']
  return `<td ${more} style="${edge}font-size:10.5px;${style}">${escapeHtml(text)}</td>`
}

export const heading = (text: string, style = '') =>
  `<p style="font:bold 12px Arial,sans-serif;text-transform:uppercase;margin:12px 0 4px;${style}">${escapeHtml(text)}</p>`

/**
 * Takes finished rows as markup for both parts; escaping has been done by then, in `td`.
 */
export const frame = (head: string, body: string) =>
  `<table style="width:100%;border-collapse:collapse;font-family:Arial,sans-serif;"><thead>${head}</thead><tbody>${body}</tbody></table>`

export const note = (html: string) =>
  `<p style="font-style:italic;font-size:11px;border:1px solid #cbd5e1;background:#f8fafc;padding:8px;">${html}</p>`

/** `columns` gives each its share of the width. The first one numbers the rows. */
function table(title: string, columns: Record<string, number>, rows: [number | string, ...Cell[]][]) {
  // The columns appear in the order in which the object lists them. That holds for labels such as
  // 'NO', but JavaScript would move a label that is a whole number to the front. The shares in the
  // calls below add up to 100 each.
  const head = Object.entries(columns).map(([label, share]) => th(label, `width="${share}%"`))
  // The arrow around `td` is needed: passed directly to `map`, it would receive the index as its
  // `more` attributes.
  const body = rows.map(([no, ...cells]) => `<tr>${td([no, CENTRE])}${cells.map((cell) => td(cell)).join('')}</tr>`)
  return heading(title) + frame(`<tr>${head.join('')}</tr>`, body.join(''))
}

/**
 * Without a logo address, null or empty, a round seal with the school's name is drawn. The name is
 * upper-cased before it is escaped, so that the entities themselves are left alone.
 */
export const buildKospLogoBlock = (logoUrl?: string | null, school = 'Sekolah') =>
  logoUrl
    ? `<p style="${CENTRE}"><img src="${escapeHtml(logoUrl)}" alt="Logo Sekolah" style="max-height:160px;width:auto;"></p>`
    : `<div style="width:140px;height:140px;margin:16px auto;padding:40px 10px 0;border:4px double #1e40af;border-radius:50%;${CENTRE}font:bold 10px Arial,sans-serif;color:#1e40af;">LOGO RESMI<br>${escapeHtml(school.toUpperCase())}</div>`

/**
 * Looks for the unit under the code as given, in capitals, in small letters and under its twin,
 * and takes the first entry that is an array, even an empty one. Only TU and TU_KEPALA have a
 * twin: with a tree that holds just `TU`, the code 'TU_KEPALA' still finds its people. If no
 * signer with a name comes out, the fallback is returned.
 */
export function resolveStrukturPersonName(tree: StrukturTree | undefined, code: string, fallback: string) {
  const twin = { TU_KEPALA: 'TU', TU: 'TU_KEPALA' }[code] ?? code
  const units = [code, code.toUpperCase(), code.toLowerCase(), twin].map((key) => tree?.[key]).find(Array.isArray)
  return unitSigner(units ?? [])?.name.trim() || fallback
}

export function buildKospTeamTable(
  kepsek: string,
  waka: string,
  saved: KospTeamMember[],
  tree?: StrukturTree,
  isVocational = true,
) {
  // The order counts: a saved member is matched to its code by its number, 1 being the first line.
  // Moving a line would look up saved placeholders in the wrong unit. An empty code means that no
  // unit is consulted and the name stays as it is.
  const usual: [code: string, nama: string, post: string, task: string][] = [
    ['KEPALA_SEKOLAH', kepsek, 'Kepala Sekolah', 'Penanggung Jawab'],
    ['KURIKULUM', waka, 'Wakasek Bidang Kurikulum', 'Ketua Tim Penyusun'],
    ['', kospTeamNames.inspector, 'Pengawas Pembina Sekolah', 'Narasumber / Pendamping'],
    ['', kospTeamNames.committeeChair, 'Ketua Komite Sekolah', 'Narasumber Komite'],
    ['KESISWAAN', 'Wakasek Bidang Kesiswaan', 'Wakasek Kesiswaan', 'Anggota / Tim Pengembang'],
    ['HUBIN', 'Wakasek Bidang Humas & Hubin', 'Wakasek Humas/DUDI', 'Anggota / Tim Penyelaras DUDI'],
    ['SARPRAS', 'Wakasek Bidang Sarana Prasarana', 'Wakasek Sarpras', 'Anggota / Tim Fasilitas'],
    ['KAPROG', 'Para Ketua Program Keahlian (Kaprog)', 'Kaprog Keahlian', 'Anggota / Tim Kurikulum Jurusan'],
    ['BPBK', 'Koor. Bimbingan Konseling (BK)', 'Guru BK', 'Anggota / Tim Asesmen & Karakter'],
    ['TU_KEPALA', 'Koordinator Tata Usaha', 'Kepala Tata Usaha', 'Anggota / Tim Administrasi'],
  ]
  // True for an empty name, for one made of dots alone, and for one that starts with a post in
  // place of a person, such as 'Wakasek Bidang Kesiswaan'.
  const isPlaceholder = (nama: string) => /^(\.*$|wakasek|para ketua|koor|kepala (sekolah|tata))/i.test(nama)
  // A real name is never overwritten from the organisation tree; only a placeholder is looked up,
  // and it stays if the tree has nobody.
  const holderOf = (code: string | undefined, nama: string) =>
    code && isPlaceholder(nama) ? resolveStrukturPersonName(tree, code, nama) : nama
  // A saved team keeps its rows, and only placeholder names are filled. A member with `no` 2, or
  // the second one without a number, is looked up as KURIKULUM; a number beyond the ten lines has
  // no code and keeps its name. With nothing saved the usual team is used, and a school that is
  // not vocational loses HUBIN and KAPROG, leaving eight rows numbered without gaps.
  const team: KospTeamMember[] = saved.length
    ? saved.map((one, place) => ({ ...one, nama: holderOf(usual[(one.no ?? place + 1) - 1]?.[0], one.nama) }))
    : usual
        .filter(([code]) => isVocational || !/HUBIN|KAPROG/.test(code))
        .map(([code, nama, jabatan_kedinasan, jabatan_tim]) => ({
          nama: holderOf(code, nama),
          jabatan_kedinasan,
          jabatan_tim,
        }))
  return table(
    'Susunan Tim Pengembang & Penyusun KOSP',
    { NO: 7, 'NAMA PERSONAL': 33, 'JABATAN KEDINASAN': 30, 'TUGAS DALAM TIM': 30 },
    team.map(({ no, nama, jabatan_kedinasan, jabatan_tim }, place) => [
      no ?? place + 1,
      [nama || DOTS, BOLD],
      jabatan_kedinasan,
      [jabatan_tim, `${CENTRE}${BOLD}color:#1e3a8a;`],
    ]),
  )
}

/** The programmes are written for a senior high school. Others have them in grades of their own. */
const inGrades = (text: string, grades: number[]) =>
  text.replace(/\bXI{0,2}\b/g, (roman) => romanGrade(grades[roman.length - 1] ?? grades.at(-1)!))

/**
 * The grades are written as X, XI and XII and translated by `inGrades`. 'SMK' in a theme is also
 * what `buildKospP5Matrix` goes by to leave it out elsewhere, so rewording that theme changes who
 * sees it.
 */
const projects = [
  ['Gaya Hidup Berkelanjutan', 'Kelas X (Sem 1)', 'Kesadaran Pengelolaan Sampah & Lingkungan Sekolah'],
  ['Kearifan Lokal', 'Kelas X (Sem 2)', 'Pelestarian Seni Budaya & Tradisi Daerah'],
  ['Bhinneka Tunggal Ika', 'Kelas XI (Sem 1)', 'Toleransi & Moderasi Beragama dalam Kebinekaan'],
  ['Kebekerjaan (Tema Wajib SMK)', 'Kelas XI (Sem 2) & XII', 'Budaya Kerja Industri (5R/5S), K3LH, & Soft Skills'],
] as const

/**
 * Filters before numbering, so a school that is not vocational gets rows 1 to 3. With grades [7,
 * 8, 9], 'Kelas XI (Sem 1)' has its XI, two characters long, replaced by the numeral for the
 * second grade, 8.
 */
export const buildKospP5Matrix = (grades = [10, 11, 12], isVocational = true) =>
  table(
    'Matriks Tema Projek Penguatan Profil Pelajar Pancasila (P5) & Budaya Kerja',
    { NO: 7, 'TEMA P5': 33, 'SASARAN & WAKTU': 22, 'FOCUS CAPAIAN PROJECT': 38 },
    projects
      .filter(([theme]) => isVocational || !theme.includes('SMK'))
      .map(([theme, target, focus], n) => [n + 1, [theme, BOLD], [inGrades(target, grades), CENTRE], focus]),
  )

const clubs = [
  ['Wajib', 'Pramuka (Kepramukaan)', 'Seluruh Siswa Kelas X', 'Tim Pembina Kepramukaan'],
  ['Pilihan (Bela Negara)', 'Paskibra & PMR', 'Siswa Minat Kelas X & XI', 'Pembina Paskibra & PMR'],
  [
    'Pilihan (Olahraga)',
    'Futsal, Bola Voli, Basket, Pencak Silat',
    'Siswa Minat Kelas X, XI, XII',
    'Guru Olahraga & Pelatih Eksternal',
  ],
  [
    'Pilihan (Seni & Komputer)',
    'Seni Musik, Marawis, IT Club & Design',
    'Siswa Minat Kelas X & XI',
    'Pembina Seni & Komputer',
  ],
  ['Pilihan (Kerohanian)', 'ROHIS / Ikatan Remaja Masjid', 'Seluruh Siswa Muslim', 'Guru Agama Islam'],
] as const

/**
 * 'Kelas X, XI, XII' becomes the school's first, second and third grade. With only two grades, XII
 * falls back to the last one. The colour depends on the kind being exactly 'Wajib'.
 */
export const buildKospEkskulTable = (grades = [10, 11, 12]) =>
  table(
    'Program Pengembangan Diri & Ekstrakurikuler Sekolah',
    { NO: 6, SIFAT: 15, 'NAMA EKSTRAKURIKULER': 30, 'TARGET PESERTA': 24, 'PEMBINA / PELATIH': 25 },
    clubs.map(([kind, name, target, coach], n) => [
      n + 1,
      [kind, `${CENTRE}${BOLD}color:${kind === 'Wajib' ? '#b91c1c' : '#0369a1'};`],
      [name, BOLD],
      inGrades(target, grades),
      coach,
    ]),
  )

/**
 * Start and end are formatted first and then passed through a set, so a one-day event shows its
 * date once. A missing date is dropped, and with neither the cell is a dash. Without events a note
 * takes the table's place.
 */
export const buildKospCalendarAgenda = (events: CalendarEvent[] = []) =>
  events.length
    ? table(
        'Agenda Kegiatan Kalender Pendidikan Sekolah',
        { NO: 7, 'TANGGAL / WAKTU': 28, 'NAMA KEGIATAN': 45, KATEGORI: 20 },
        events.map(({ tanggal_mulai, tanggal_selesai, judul, jenis }, n) => [
          n + 1,
          [...new Set([tanggal_mulai, tanggal_selesai].filter(Boolean).map((day) => formatTanggal(day)))].join(' - ') ||
            '-',
          [judul || '-', BOLD],
          jenis ? kindOf(jenis).label : 'Kegiatan Akademik',
        ]),
      )
    : note(
        'Kalender Pendidikan disesuaikan dengan Keputusan Kepala Dinas Pendidikan Provinsi setempat tentang Kalender Pendidikan Tahun Ajaran berjalan.',
      )

/**
 * One table for each shift that has slots. The warning at the end appears both when there is no
 * configuration, where the chain yields undefined, and when no shift has slots, where the join
 * yields an empty string. A duration that is missing or 0 is printed as 45 minutes.
 */
export const buildKospTimeAllocation = (hours?: LessonHourConfig | null) =>
  hours?.shifts
    .filter(({ slots }) => slots?.length)
    .map(({ name, slots, slot_duration }) =>
      table(
        `Alokasi Waktu Belajar: ${name || 'Shift Belajar'}`,
        { 'JAM KE': 12, 'RENTANG WAKTU': 28, DURASI: 20, 'URAIAN KEGIATAN': 40 },
        slots.map(({ slot, start, end }) => [
          slot ?? '-',
          [start && end ? `${start} - ${end}` : '-', CENTRE],
          [`${slot_duration || 45} Menit`, CENTRE],
          slot === 1 ? 'KBM / Pembiasaan / Upacara' : 'Kegiatan Belajar Mengajar (KBM)',
        ]),
      ),
    )
    .join('') ||
  '<p style="color:#b91c1c;font-style:italic;font-size:11px;border:1px dashed #b91c1c;padding:8px;"><b>[⚠️ BELUM DITETAPKAN]</b> Alokasi Jam KBM belum dikonfigurasi pada Modul Pengaturan Jam KBM. Silakan kelola rincian shift & slot jam pelajaran pada menu Pengaturan Jam KBM.</p>'

/**
 * The most partners that are printed; the footnote under the table quotes the same number.
 */
const LISTED_PARTNERS = 15

export function buildKospDudiTable(partners: Partial<Mitra>[] = []) {
  if (!partners.length) {
    return note(
      'Mitra Dunia Usaha / Dunia Kerja (DUDI) bekerja sama secara aktif dalam sinkronisasi kurikulum, pengujian kompetensi, dan pelaksanaan Praktik Kerja Lapangan (PKL).',
    )
  }
  const list = table(
    'Daftar Industri Pasangan / DUDI Mitra Pembelajaran',
    { NO: 7, 'NAMA INDUSTRI / PERUSAHAAN': 33, 'BIDANG USAHA': 22, 'ALAMAT / KOTA': 23, 'STATUS KERJA SAMA': 15 },
    partners.slice(0, LISTED_PARTNERS).map((mitra, n) => {
      // Only the two states listed here have wording of their own; whatever else `getMouState`
      // reports is printed as active. A new state would thus show as 'AKTIF (MoU)' until it is
      // added.
      const states = { lapsed: ['TIDAK AKTIF', '#b91c1c'], none: ['BELUM ADA MoU', '#475569'] }
      const [state, colour] = Reflect.get(states, getMouState(mitra).state) ?? ['AKTIF (MoU)', '#15803d']
      return [
        n + 1,
        [mitra.nama || '-', BOLD],
        mitra.bidang || 'Industri / Jasa',
        mitra.alamat || '-',
        [state, `${CENTRE}${BOLD}color:${colour};`],
      ]
    }),
  )
  // The footnote appears only if rows were cut: 15 partners give the bare table, 20 give the first
  // 15 and '15 dari 20'.
  return partners.length > LISTED_PARTNERS
    ? `${list}<p style="font-style:italic;font-size:10px;">* Menampilkan ${LISTED_PARTNERS} dari ${partners.length} total mitra DUDI. Data lengkap tersedia di modul Hubin.</p>`
    : list
}
