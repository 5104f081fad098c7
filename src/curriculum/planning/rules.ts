/** One learning goal. */
export type TujuanPembelajaran = {
  id?: string
  kode_tp: string
  judul_materi: string
  deskripsi_tp: string
  alokasi_jp: number
  /** From 1. */
  urutan: number
  is_completed: boolean
}

/** A teacher's learning goals for one subject and phase, in the order in which they are taught. */
export type Atp = {
  id: string
  guru_id: string
  mapel_id: string
  fase: string
  nama_atp: string
  total_alokasi_jp: number
  status: string
  TujuanPembelajaran: TujuanPembelajaran[]
}

/**
 * What is sent to store a flow: the goals go under another name than in Atp, and the id is absent
 * for a flow not stored yet.
 */
export type AtpBody = Omit<Atp, 'id' | 'TujuanPembelajaran'> & {
  id?: string
  tujuan_pembelajaran: TujuanPembelajaran[]
}
export type AtpFilter = { guru_id?: string; mapel_id?: string; fase?: string }

/** A ready-made flow. */
export type AtpTemplate = {
  id: string
  nama_template: string
  fase: string
  nama_mapel_ref: string
  sumber?: string | null
  deskripsi?: string | null
  total_alokasi_jp?: number | null
  TpTemplate: Partial<TujuanPembelajaran>[]
}

export const PHASE_GRADES = {
  A: 'Kelas 1-2 SD',
  B: 'Kelas 3-4 SD',
  C: 'Kelas 5-6 SD',
  D: 'Kelas 7-9 SMP',
  E: 'Kelas 10 SMA/SMK',
  F: 'Kelas 11-12 SMA/SMK',
}

/**
 * Labels read like "Fase E — Kelas 10 SMA/SMK", in the order of the phases above.
 */
export const FASE_OPTIONS = Object.entries(PHASE_GRADES).map(([value, grades]) => ({
  value,
  label: `Fase ${value} — ${grades}`,
}))

/** Under which a builder keeps what is chosen for a goal. */
export const goalKey = (goal: TujuanPembelajaran, place: number) => goal.id || goal.kode_tp || String(place)

export type KurikulumSigners = Record<
  'kepsekNama' | 'kepsekNip' | 'wakaNama' | 'wakaNip' | 'kota' | 'sekolahNama',
  string
>

/**
 * Hours that are missing or not a number count as 0, so one unfinished row cannot spoil the sum.
 */
export const hoursOf = (goals: TujuanPembelajaran[]) => goals.reduce((sum, goal) => sum + (goal.alokasi_jp || 0), 0)

const tidy = (text: string) => text.replace(/\s+/g, ' ').trim()
const smallWords = new Set('dan atau di ke dari pada untuk dengan yang dalam atas oleh sebagai'.split(' '))
/**
 * Requiring a letter from A to Z keeps plain numbers such as "12" from counting as acronyms.
 */
const isAcronym = (word: string) => word.length > 1 && word === word.toUpperCase() && /[A-Z]/.test(word)

export const atpTitleCase = (text: string) =>
  tidy(text)
    .split(' ')
    .map((word, place) => {
      const lower = word.toLowerCase()
      // Tested before the small words, so a name typed wholly in capitals, such as "MATRIKS DAN
      // VEKTOR", stays as it is.
      if (isAcronym(word)) return word
      return place > 0 && smallWords.has(lower) ? lower : lower.charAt(0).toUpperCase() + lower.slice(1)
    })
    .join(' ')

/**
 * Tidying comes first because the pattern expects exactly one space after the punctuation. Letters
 * elsewhere keep their case.
 */
export const atpSentenceCase = (text: string) =>
  tidy(text).replace(/(^|[.!?] )[a-z\u00C0-\u024F]/g, (start) => start.toUpperCase())

export const tidyGoal = (goal: TujuanPembelajaran): TujuanPembelajaran => ({
  ...goal,
  kode_tp: goal.kode_tp.trim().toUpperCase(),
  judul_materi: atpTitleCase(goal.judul_materi),
  deskripsi_tp: atpSentenceCase(goal.deskripsi_tp),
})

/** Goals are stored with their place, so it must follow every addition, move and deletion. */
export const renumbered = <Goal extends TujuanPembelajaran>(goals: Goal[]) =>
  goals.map((goal, i) => ({ ...goal, urutan: i + 1 }))

/** A new row, under the first code that is still free. */
export function blankGoal(others: TujuanPembelajaran[]): TujuanPembelajaran {
  let n = 1
  // Gaps are filled: beside TP 1.1 and TP 1.3 the new row gets TP 1.2. Codes are compared exactly,
  // so other spellings do not block a number.
  while (others.some(({ kode_tp }) => kode_tp === `TP 1.${n}`)) n += 1
  return {
    kode_tp: `TP 1.${n}`,
    judul_materi: '',
    deskripsi_tp: '',
    alokasi_jp: 4,
    urutan: others.length + 1,
    is_completed: false,
  }
}

/**
 * The template's own ids are left out, so the goals start as new ones. An empty code, or hours or
 * a place of 0, is replaced; an empty text stays empty.
 */
export const goalsOfTemplate = ({ TpTemplate }: AtpTemplate) =>
  TpTemplate.map((goal, i): TujuanPembelajaran => ({
    kode_tp: goal.kode_tp || `TP 1.${i + 1}`,
    judul_materi: goal.judul_materi ?? '',
    deskripsi_tp: goal.deskripsi_tp ?? '',
    alokasi_jp: goal.alokasi_jp || 2,
    urutan: goal.urutan || i + 1,
    is_completed: false,
  }))

export type KktpBand = { label: string; min: number; max: number; tuntas: boolean; tindakLanjut: string }

/**
 * Rounds before it limits, and turns input that is not a number into 0, which ends up as 50.
 */
export const confineThreshold = (threshold: number) => Math.min(95, Math.max(50, Math.round(threshold) || 0))

/**
 * The bands cover 0 to 100 in whole points without gap or overlap. For 80, good is 80 + floor(20 /
 * 2) = 90, giving 0-55, 56-79, 80-90 and 91-100. Confining again keeps the lowest band from ending
 * below 25 and leaves room for the highest, whatever the caller passes.
 */
export function buildKktpIntervals(threshold: number): KktpBand[] {
  const pass = confineThreshold(threshold)
  const good = pass + Math.floor((100 - pass) / 2)
  return [
    { label: 'Perlu Bimbingan', min: 0, max: pass - 25, tuntas: false, tindakLanjut: 'Remedial di seluruh bagian' },
    {
      label: 'Cukup / Remedial',
      min: pass - 24,
      max: pass - 1,
      tuntas: false,
      tindakLanjut: 'Remedial di bagian yang diperlukan',
    },
    { label: 'Baik (Tuntas)', min: pass, max: good, tuntas: true, tindakLanjut: 'Tidak perlu remedial' },
    {
      label: 'Sangat Baik (Mahir)',
      min: good + 1,
      max: 100,
      tuntas: true,
      tindakLanjut: 'Pengayaan atau tantangan lebih',
    },
  ]
}

/**
 * The order is that of the printed columns, from lowest to highest. The field names also define
 * the keys that Rubric accepts, so renaming one changes that type.
 */
export const RUBRIC_LEVELS = [
  { field: 'perluBimbingan', label: 'Perlu Bimbingan' },
  { field: 'cukup', label: 'Cukup' },
  { field: 'baik', label: 'Baik (Tuntas)' },
  { field: 'sangatBaik', label: 'Sangat Baik' },
] as const

/** By goal key. */
export type Rubric = Record<string, Partial<Record<(typeof RUBRIC_LEVELS)[number]['field'], string>>>
