import { romanGrade } from '@/academic/rules'

type Tingkat = { tingkat: number; label: string; fase: string }

const phases = ['', 'A', 'A', 'B', 'B', 'C', 'C', 'D', 'D', 'D', 'E', 'F', 'F', 'F']

function grades(first: number, last: number, romanFrom = 7): Tingkat[] {
  return Array.from({ length: last - first + 1 }, (_, i) => {
    const tingkat = first + i
    const fase = phases[tingkat]!
    const roman = tingkat >= romanFrom ? ` / ${romanGrade(tingkat)}` : ''
    return { tingkat, label: `Kelas ${tingkat}${roman} (Fase ${fase})`, fase }
  })
}

/** None for a grade that schools do not have. */
export const phaseOfGrade = (tingkat: unknown) => phases[Number(tingkat)] || undefined

/** The grades of each school level, with their phase of the curriculum. */
export const JENJANG_TINGKAT_MAP = {
  PAUD: [{ tingkat: 0, label: 'PAUD / TK (Fase PAUD)', fase: 'PAUD' }],
  SD: grades(1, 6),
  SMP: grades(7, 9),
  SMA: grades(10, 12),
  SMK: grades(10, 13),
  SLB: grades(1, 12, Infinity),
  ALL: grades(1, 12),
}

export const JENIS_LABELS = {
  MODUL_AJAR: 'Modul Ajar',
  ATP: 'ATP (Alur Tujuan Pembelajaran)',
  MODUL_PROJEK: 'Modul Projek (P5)',
  PROTA: 'Program Tahunan (PROTA)',
  PROMES: 'Program Semester (PROMES)',
  KKTP: 'KKTP',
  RPP: 'RPP Legacy',
  SILABUS: 'Silabus Legacy',
}

export type PerangkatJenis = keyof typeof JENIS_LABELS
export type PerangkatStatus = 'PENDING' | 'APPROVED' | 'REJECTED'

export const jenisLabel = (jenis?: string | null) => JENIS_LABELS[jenis as PerangkatJenis] ?? jenis ?? ''

/** These have a builder of their own; the other kinds are written in the studio or the word editor. */
export const isBuilderKind = (jenis?: string | null) => ['ATP', 'PROTA', 'PROMES', 'KKTP'].includes(jenis ?? '')

/** A teacher's teaching document: an uploaded file, or a text written here. */
export type PerangkatAjar = {
  id: string
  judul?: string | null
  jenis?: string | null
  status?: string | null
  catatan_reviewer?: string | null
  Reviewer?: { full_name?: string | null } | null
  fase?: string | null
  tingkat?: number | null
  guru_id?: string
  mapel_id?: string | null
  tahun_pelajaran_id?: string | null
  semester_id?: string | null
  is_shared?: boolean
  file_url?: string | null
  html_content?: string | null
  deskripsi?: string | null
  /** The ready-made module that it was adopted from. */
  preset_ref_id?: string | null
  Guru?: { id?: string; nama_guru?: string; nip?: string | null } | null
  Mapel?: { id?: string; nama_mapel?: string; kode_mapel?: string | null } | null
  TahunPelajaran?: { tahun?: string } | null
  Semester?: { nama_semester?: string } | null
}

/** A document of the platform's library, which teachers of all schools may claim. */
export type LibraryTemplate = {
  id: string
  judul: string
  jenis: string
  jenjang: string
  nama_mapel: string
  tingkat: number
  fase?: string | null
  topik: string
  deskripsi?: string | null
  download_count?: number | null
}

/** The ending of a file's address, in capitals. */
export const fileTypeOf = (address?: string | null) =>
  /\.(\w+)$/.exec(address?.split(/[?#]/)[0] ?? '')?.[1]?.toUpperCase() ?? 'FILE'

/** A ready-made module that any teacher may adopt. */
export type ReadingMaterialPreset = {
  id: string
  judul_modul?: string | null
  nama_mapel_ref?: string | null
  /** Further words for its subject. */
  tags?: string[] | null
  fase?: string | null
  tingkat?: number | null
  deskripsi?: string | null
  total_pertemuan?: number | null
  total_alokasi_jp?: number | null
}

/** How many hours a teacher gives a week. */
export type BebanGuru = {
  /** The teacher's. */
  id: string
  nama_guru: string
  current_jp?: number
  /** What the teacher's positions count for. */
  ekuivalen_position_jp?: number
  total_calculated_jp?: number
  max_jp?: number | null
  positions?: { name: string; ekuivalen_jp: number }[]
}

/** How many of a teacher's lesson hours in a semester have been given. */
export type RekapKbm = {
  guru_id: string
  nama_guru: string
  nip?: string | null
  /** May exceed 100. */
  persentase: number
  total_jp_rencana: number
  jp_dijadwalkan?: number
  jp_terlaksana: number
  jp_sisa: number
  detail_kelas?: { kelas: string; mapel: string; jp_per_minggu?: number | null }[] | null
}
