/**
 * Holds the vocabulary of the graduate survey and turns one answer into display text. The status a
 * graduate picks decides which details are required and which are asked, and the lists of choices
 * pair stored values with their wordings. The text helpers serve both the on-screen rows and the
 * spreadsheet, so a change to them shows in both. Nearly all details may be null or absent, and
 * the helpers fall back accordingly.
 */
type Text = string | null | undefined
type Major = Partial<Record<'nama' | 'nama_jurusan' | 'singkatan', Text>> | null

export const ALUMNI_STATUSES = ['BEKERJA', 'KULIAH', 'WIRAUSAHA', 'MENCARI_KERJA'] as const
export type AlumniStatus = (typeof ALUMNI_STATUSES)[number]

/**
 * The TracerDetail type and the optional fields of an entry come from this list, so a new question
 * starts here and is then placed in REQUIRED_DETAILS or detailsOf.
 */
export const TRACER_DETAILS = [
  'perusahaan_nama',
  'posisi',
  'gaji_estimasi',
  'universitas_nama',
  'program_studi',
  'usaha_nama',
  'usaha_bidang',
  'keselarasan',
  'masa_tunggu',
  'no_wa',
] as const
export type TracerDetail = (typeof TRACER_DETAILS)[number]

export type TracerStudyEntry = Partial<Record<TracerDetail | 'created_at', Text>> & {
  id: string
  tahun_lulus: number
  status_alumni: AlumniStatus
  Siswa?: { nama_siswa?: Text; nis?: Text; Kelas?: { Jurusan?: Major } | null; Jurusan?: Major } | null
}

export type TracerStats = Partial<
  Record<'serapan_persen' | 'persen_bekerja' | 'persen_kuliah' | 'persen_wirausaha' | 'persen_mencari', number | null>
>

/**
 * The Record type forces a list for each status, even an empty one. detailsOf builds on it: KULIAH
 * yields universitas_nama, program_studi, keselarasan, masa_tunggu and no_wa, while MENCARI_KERJA
 * yields no_wa alone.
 */
export const REQUIRED_DETAILS: Record<AlumniStatus, TracerDetail[]> = {
  BEKERJA: ['perusahaan_nama', 'posisi'],
  KULIAH: ['universitas_nama', 'program_studi'],
  WIRAUSAHA: ['usaha_nama', 'usaha_bidang'],
  MENCARI_KERJA: [],
}

/** What is asked of a graduate who does this. */
export const detailsOf = (status: AlumniStatus): TracerDetail[] => [
  ...REQUIRED_DETAILS[status],
  ...(status === 'BEKERJA' ? (['gaji_estimasi'] as const) : []),
  ...(status === 'MENCARI_KERJA' ? [] : (['keselarasan', 'masa_tunggu'] as const)),
  'no_wa',
]

/**
 * `value` is what an entry stores, `short` goes on the badge and `plain`, free of emoji, into the
 * spreadsheet. `colour` is passed to Badge as its variant.
 */
export const MATCHES = [
  {
    value: 'SANGAT_SESUAI',
    label: '🎯 Sangat Sesuai (Sesuai Kompetensi SMK)',
    short: '🎯 Sangat Sesuai',
    plain: 'Sangat Sesuai',
    colour: 'emerald',
  },
  {
    value: 'SESUAI',
    label: '✅ Cukup Sesuai (Masih Berkaitan)',
    short: '✅ Cukup Sesuai',
    plain: 'Cukup Sesuai',
    colour: 'blue',
  },
  {
    value: 'TIDAK_SESUAI',
    label: '❌ Tidak Sesuai (Lintas Bidang)',
    short: '⚠️ Lintas Bidang',
    plain: 'Tidak Sesuai',
    colour: 'amber',
  },
] as const

/**
 * Shares `value` and `plain` with MATCHES, so the spreadsheet can look up both lists with the same
 * function.
 */
export const WAITING_TIMES = [
  { value: 'SEBELUM_LULUS', label: '⚡ Sebelum Lulus (Langsung Direkrut)', plain: 'Sebelum Lulus' },
  { value: 'KURANG_3_BULAN', label: '⏱️ Kurang dari 3 Bulan', plain: '< 3 Bulan' },
  { value: '3_SAMPAI_6_BULAN', label: '⌛ 3 - 6 Bulan', plain: '3 - 6 Bulan' },
  { value: 'LEBIH_6_BULAN', label: '📅 Lebih dari 6 Bulan', plain: '> 6 Bulan' },
] as const

export const INCOME_RANGES = ['< Rp 2 juta', 'Rp 2 - 3,5 juta', 'Rp 3,5 - 5 juta', 'Rp 5 - 8 juta', '> Rp 8 juta']

/**
 * The major of the class comes before the student's own, and both helpers below take the first
 * that yields a name.
 */
const majorsOf = ({ Siswa }: TracerStudyEntry) => [Siswa?.Kelas?.Jurusan, Siswa?.Jurusan]

/**
 * All names of one major are tried before the next major. If the class's major has no singkatan
 * but the nama 'Teknik Mesin', that wins over a singkatan 'TM' on the student's own. `||` passes
 * over empty strings as well as null.
 */
export const shortMajorOf = (entry: TracerStudyEntry) =>
  majorsOf(entry)
    .map((major) => major?.singkatan || major?.nama || major?.nama_jurusan)
    .find(Boolean)

export const fullMajorOf = (entry: TracerStudyEntry) =>
  majorsOf(entry)
    .map((major) => major?.nama || major?.nama_jurusan)
    .find(Boolean)

/** What a graduate does, in a spreadsheet's cell. */
export function activityText(entry: TracerStudyEntry) {
  // One known half is enough: 'Welder' without a company gives 'Welder di', with the trailing
  // space trimmed. Only when both are missing does it give a dash.
  const at = (what: Text, where: Text) => (what || where ? `${what ?? ''} di ${where ?? ''}`.trim() : '-')
  const { status_alumni: status, usaha_nama, usaha_bidang } = entry
  if (status === 'BEKERJA') return at(entry.posisi, entry.perusahaan_nama)
  if (status === 'KULIAH') return at(entry.program_studi, entry.universitas_nama)
  if (status !== 'WIRAUSAHA') return 'Mencari Kerja'
  // The field of business gets its brackets only if it is present: 'Las Jaya' and 'Logam' give
  // 'Las Jaya (Logam)', the name alone gives 'Las Jaya', and neither gives a dash.
  return [usaha_nama, usaha_bidang && `(${usaha_bidang})`].filter(Boolean).join(' ').trim() || '-'
}
