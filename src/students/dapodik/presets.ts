/*
 * Keeps the choices for a comparison and for an update as tables. The presets are built from the
 * table of flags, so that each one states only what it leaves out, and `presetsFor` fits their
 * wording to the school's grades without touching ids or flags. The fields of an update form a
 * table of their own, sorted into categories. Order carries meaning among the presets, as the last
 * one is the standard.
 */
import { romanGrade } from '@/academic/rules'

/** What a comparison looks at: each flag with its query parameter and its label. */
export const compareFlags = {
  checkNama: ['check_nama', 'Nama'],
  checkNis: ['check_nis', 'NIS / NIPD'],
  checkNisn: ['check_nisn', 'NISN'],
  checkNik: ['check_nik', 'NIK'],
  checkKelas: ['check_kelas', 'Rombel'],
  checkJenisKelamin: ['check_jenis_kelamin', 'Jenis Kelamin'],
  checkTanggalLahir: ['check_tanggal_lahir', 'Tanggal Lahir'],
  checkTempatLahir: ['check_tempat_lahir', 'Tempat Lahir'],
  ignoreClassWhitespace: ['ignore_class_whitespace', 'Abaikan beda penulisan rombel'],
  onlyActiveStudents: ['only_active_students', 'Hanya siswa aktif'],
} as const

/**
 * Derived from the table, so a flag added there also joins the options, `COMPARE_FLAGS` and the
 * presets.
 */
type CompareFlag = keyof typeof compareFlags
export type DapodikCompareOptions = Partial<Record<CompareFlag, boolean>>

/**
 * `Object.keys` is typed as plain strings, hence the cast, which holds because the table is a
 * fixed literal.
 */
export const COMPARE_FLAGS = Object.keys(compareFlags) as CompareFlag[]

/**
 * Gives each flag a value: true unless it is named. `allBut('checkNis', 'checkKelas')` has ten
 * entries, eight true and two false. The flags for spelling and for active students are no checks
 * but follow the same rule, and a new flag is on in each preset until it is named there.
 */
const allBut = (...off: CompareFlag[]): DapodikCompareOptions =>
  Object.fromEntries(COMPARE_FLAGS.map((flag) => [flag, !off.includes(flag)]))

/**
 * One object shared by two presets, so it must not be changed in place.
 */
const FULL_COMPARISON = allBut()

export type ComparePreset = {
  name: string
  options: DapodikCompareOptions
  /** Missing where the operator chose the flags. */
  id?: string
  badge?: string
  description?: string
  scenario?: string
}

/**
 * `satisfies` checks the entries without widening them, so `scenario`, optional in
 * `ComparePreset`, is known to be present here and `presetsFor` can use it without a test. The
 * preset for class changes names five checks to leave out, which leaves name, NISN and class.
 */
export const COMPARE_PRESETS = [
  {
    id: 'ppdb_kelas_x',
    name: 'PPDB & Siswa Baru (Kelas X)',
    badge: 'PPDB',
    description: 'Pencocokan identitas pokok fisik & kependudukan peserta didik baru tanpa terikat NIS lokal.',
    scenario: 'Gunakan saat awal tahun ajaran untuk memverifikasi data siswa baru hasil penarikan Dapodik.',
    options: allBut('checkNis', 'checkKelas'),
  },
  {
    id: 'ijazah_kelulusan',
    name: 'Validasi Ijazah & Kelulusan (Kelas XII)',
    badge: 'Ijazah / DKN',
    description: 'Verifikasi ketat 100% untuk nominasi ANBK, DKN, dan penulisan blangko Ijazah resmi.',
    scenario: 'Gunakan menjelang kelulusan kelas XII untuk mencegah salah ketik nama, NIK, dan NISN.',
    options: FULL_COMPARISON,
  },
  {
    id: 'rolling_rombel',
    name: 'Kenaikan Kelas & Rolling Rombel',
    badge: 'Rombel',
    description: 'Pencocokan penempatan rombongan belajar aktif antara Dapodik dan Kelvora.',
    scenario: 'Gunakan saat pergantian semester / tahun ajaran untuk mendeteksi siswa yang salah kelas.',
    options: allBut('checkNis', 'checkNik', 'checkJenisKelamin', 'checkTanggalLahir', 'checkTempatLahir'),
  },
  {
    id: 'cutoff_bosp',
    name: 'Kesiapan Cut-Off Dana BOS / BOSP',
    badge: 'BOSP / BOS',
    description: 'Validasi residu NISN dan NIK kependudukan 16 digit menjelang cut-off Dapodik.',
    scenario: 'Gunakan sebelum 31 Agustus atau 31 Januari agar penyaluran dana BOS tepat sasaran.',
    options: allBut('checkNis', 'checkTempatLahir'),
  },
  {
    id: 'full_audit',
    name: 'Audit Lengkap (Full Compliance)',
    badge: 'Lengkap',
    description: 'Pemeriksaan menyeluruh seluruh 8 atribut data siswa secara serentak.',
    scenario: 'Gunakan untuk audit bulanan berkala kepatuhan data sekolah.',
    options: FULL_COMPARISON,
  },
] satisfies ComparePreset[]

/**
 * Taken by its position, so an entry appended after it would become the standard. The `!` holds
 * because the list is a literal that is not empty.
 */
export const STANDARD_PRESET = COMPARE_PRESETS.at(-1)!

/** The presets, naming the first and the last grade that the school has. */
export function presetsFor(grades: number[]): ComparePreset[] {
  // The grades must be in ascending order, as the first and the last are taken by position. An
  // empty list counts as 10 to 12, and a single grade serves as both.
  const [first, last] = [grades[0] ?? 10, grades.at(-1) ?? 12].map(romanGrade)
  // In a school of grades 7 to 9, "(Kelas XII)" becomes "(Kelas IX)" and "(Kelas X)" becomes
  // "(Kelas VII)". The `\b` keeps the rule for X away from the start of XII. Case is ignored and
  // `$1` puts the word back as it was written; each rule replaces one occurrence.
  const fitted = (text: string) => text.replace(/(kelas )XII\b/i, `$1${last}`).replace(/(kelas )X\b/i, `$1${first}`)
  // The spread copies each preset, so the shared table keeps its own wording. The `options`
  // objects are still shared with it.
  return COMPARE_PRESETS.map((preset) => ({
    ...preset,
    name: fitted(preset.name),
    scenario: fitted(preset.scenario),
  }))
}

/**
 * The keys are the only categories that a field of `SYNC_FIELDS` may name.
 */
export const syncCategories = {
  identitas: 'Nomor Identitas',
  profil: 'Profil',
  kelahiran: 'Kelahiran',
  rombel: 'Rombongan Belajar',
}

type SyncField = Record<'key' | 'label' | 'description', string> & {
  category: keyof typeof syncCategories
  badge?: string
  /**
   * Missing where a field has no badge. In the table below `danger` marks one field, the one that
   * moves a student to another class.
   */
  badgeVariant?: 'safe' | 'danger'
}

/** What an update can write into the register. */
export const SYNC_FIELDS: SyncField[] = [
  {
    key: 'tanggal_lahir',
    label: 'Tanggal Lahir',
    description: 'Menyelaraskan format tanggal lahir (YYYY-MM-DD) dari Dapodik.',
    category: 'kelahiran',
    badge: 'Aman',
    badgeVariant: 'safe',
  },
  {
    key: 'tempat_lahir',
    label: 'Tempat Lahir',
    description: 'Menyelaraskan kota tempat lahir resmi dari Dapodik.',
    category: 'kelahiran',
    badge: 'Aman',
    badgeVariant: 'safe',
  },
  {
    key: 'nisn',
    label: 'NISN (10 Digit)',
    description: 'Menyelaraskan Nomor Induk Siswa Nasional 10 digit Dapodik.',
    category: 'identitas',
    badge: 'Identitas',
    badgeVariant: 'safe',
  },
  {
    key: 'nis',
    label: 'NIS / NIPD',
    description: 'Menyelaraskan Nomor Induk Siswa / NIPD lokal sekolah.',
    category: 'identitas',
    badge: 'Sekolah',
    badgeVariant: 'safe',
  },
  {
    key: 'nik',
    label: 'NIK (16 Digit)',
    description: 'Menyelaraskan Nomor Induk Kependudukan (KTP/KK) siswa.',
    category: 'identitas',
    badge: 'Dukcapil',
    badgeVariant: 'safe',
  },
  {
    key: 'nama',
    label: 'Nama Lengkap Siswa',
    description: 'Menyelaraskan ejaan penulisan nama resmi siswa dari Dapodik.',
    category: 'profil',
  },
  {
    key: 'jenis_kelamin',
    label: 'Jenis Kelamin (L/P)',
    description: 'Menyelaraskan status jenis kelamin resmi (Laki-laki/Perempuan).',
    category: 'profil',
  },
  {
    key: 'kelas_id',
    label: 'Rombel & Kelas (Pindahkan Kelas)',
    description: 'Memindahkan kelas aktif siswa di Kelvora mengikuti rombongan belajar Dapodik.',
    category: 'rombel',
    badge: 'Berdampak pada Rombel',
    badgeVariant: 'danger',
  },
]
