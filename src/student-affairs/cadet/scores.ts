import { detectGradeColumnType, isNumberCell, placeCells, scoreFault, type GradeColumnType } from '@/grades/entry/rules'

export const PILLARS = ['samapta', 'pbb', 'disiplin', 'mental'] as const
export type Pillar = (typeof PILLARS)[number]
export type Scores = Record<Pillar, number>

export const eachPillar = <Value>(value: (pillar: Pillar) => Value) =>
  Object.fromEntries(PILLARS.map((pillar) => [pillar, value(pillar)])) as Record<Pillar, Value>

/** The weights are percentages. */
export type KetarunaanSkema = Record<`bobot_${Pillar}`, number> & { mode_pelatihan: 'SEMI_TARUNA' | 'FULL_TARUNA' }

export const DEFAULT_SKEMA: KetarunaanSkema = {
  bobot_samapta: 25,
  bobot_pbb: 20,
  bobot_disiplin: 30,
  bobot_mental: 25,
  mode_pelatihan: 'SEMI_TARUNA',
}

export const trainingMode = (mode?: string) => (mode === 'FULL_TARUNA' ? 'Murni Ketarunaan' : 'Semi Ketarunaan')

export type Recommendation = Record<'rekomendasi_disiplin' | 'rekomendasi_mental', number>

type CadetAttendance = Partial<
  Recommendation & Record<`${'hadir' | 'total_sesi' | 'persen'}_${'disiplin' | 'duha'}` | 'terlambat_count', number>
>

type Texts =
  | 'siswa_akademik_id'
  | 'nis'
  | 'nisn'
  | 'jenis_kelamin'
  | 'kelas_id'
  | 'nama_kelas'
  | 'predikat'
  | 'deskripsi_rapor'

export type KetarunaanNilaiRow = {
  siswa_id: string
  nama_siswa: string
  tingkat?: string | number | null
  is_locked?: boolean
  presensi?: CadetAttendance | null
} & Partial<Record<Texts | 'jurusan_id' | 'jurusan_nama' | 'kode_jurusan', string | null>> &
  Partial<Record<`nilai_${Pillar | 'akhir'}`, number | null>>

/** A cadet's values as they stand on the sheet. */
export type KetarunaanNilaiEdit = Scores & { deskripsi_cp: string }

export const GRID_COLUMNS = [...PILLARS, 'deskripsi_cp'] as const
export type GridColumn = (typeof GRID_COLUMNS)[number]

export const storedValue = (row: KetarunaanNilaiRow, column: GridColumn) =>
  column === 'deskripsi_cp' ? row.deskripsi_rapor : row[`nilai_${column}`]

/** What was typed, over what is stored. An ungraded pillar counts as 0. */
export const workingValues = (
  row: KetarunaanNilaiRow,
  typed: (column: GridColumn) => string | undefined = () => undefined,
): KetarunaanNilaiEdit => ({
  ...eachPillar((pillar) => Number(typed(pillar) ?? storedValue(row, pillar)) || 0),
  deskripsi_cp: typed('deskripsi_cp') ?? row.deskripsi_rapor ?? '',
})

export const scoreFields = (scores: Scores) => ({
  nilai_samapta: scores.samapta,
  nilai_pbb: scores.pbb,
  nilai_disiplin: scores.disiplin,
  nilai_mental: scores.mental,
})

export const weightsOf = ({ bobot_samapta, bobot_pbb, bobot_disiplin, bobot_mental }: KetarunaanSkema) => ({
  bobot_samapta,
  bobot_pbb,
  bobot_disiplin,
  bobot_mental,
})

/** Halves go up, also those that binary fractions miss by a hair. */
const toTenths = (value: number) => Math.round(Number((value * 10).toFixed(6))) / 10

export const finalScore = (scores: Scores, skema = DEFAULT_SKEMA) =>
  toTenths(PILLARS.reduce((sum, pillar) => sum + scores[pillar] * skema[`bobot_${pillar}`], 0) / 100)

export function predicateOf(score?: number | null) {
  if (typeof score !== 'number' || Number.isNaN(score)) return '-'
  return score >= 86 ? 'A' : score >= 71 ? 'B' : score >= 56 ? 'C' : 'D'
}

const passingWords: Record<string, string> = { A: 'SANGAT BAIK', B: 'BAIK', C: 'CUKUP' }

export const predicateWords = (letter: string) => passingWords[letter] ?? 'KURANG'
export const outcomeOf = (letter: string) => (letter in passingWords ? 'KOMPETEN / LULUS' : 'BELUM MEMENUHI')

const narratives: Record<string, string> = {
  A: 'Sangat baik dalam kedisiplinan, kesamaptaan jasmani, baris-berbaris, dan sikap mental; mampu menjadi teladan.',
  B: 'Baik dalam kedisiplinan, kesamaptaan jasmani, baris-berbaris, dan sikap mental.',
  C: 'Cukup dalam kedisiplinan, kesamaptaan jasmani, baris-berbaris, dan sikap mental; perlu berlatih lebih tekun.',
}

/** What is said of a cadet for whom nobody has written a description. */
export const narrativeOf = (letter: string) =>
  narratives[letter] ??
  'Perlu pembinaan lanjutan dalam kedisiplinan, kesamaptaan jasmani, baris-berbaris, dan sikap mental.'

/** An ungraded pillar is kept as 0, so a cadet without any score has no grade yet: no letter and no narrative. */
export function gradeOf(scores: Scores, skema = DEFAULT_SKEMA) {
  const final = finalScore(scores, skema)
  if (PILLARS.every((pillar) => scores[pillar] === 0)) return { final: 0, letter: '-', autoNarasi: '' }
  const letter = predicateOf(final)
  return { final, letter, autoNarasi: narrativeOf(letter) }
}

/** The description that a cadet has, written or worked out. */
export const descriptionOf = (row: KetarunaanNilaiRow, values: KetarunaanNilaiEdit, skema: KetarunaanSkema) =>
  values.deskripsi_cp.trim() || row.deskripsi_rapor || gradeOf(values, skema).autoNarasi

export const gradeItem = ({ siswa_id, siswa_akademik_id }: KetarunaanNilaiRow, scores: Scores, description = '') => ({
  siswa_id,
  siswa_akademik_id,
  ...scoreFields(scores),
  custom_deskripsi: description.trim() || undefined,
})

export type GradeItem = ReturnType<typeof gradeItem>

/** The rows as they are once these grades have been stored. */
export const withGrades = (rows: KetarunaanNilaiRow[], items: GradeItem[]) =>
  rows.map((row): KetarunaanNilaiRow => {
    const item = items.find(({ siswa_id }) => siswa_id === row.siswa_id)
    if (!item) return row
    const { custom_deskripsi, ...grades } = item
    // Without the former sum and letter, which were of other scores, they are worked out.
    const now = { ...row, ...grades, nilai_akhir: null, predikat: null }
    return custom_deskripsi ? { ...now, deskripsi_rapor: custom_deskripsi } : now
  })

/** A score while it is typed, with one decimal. */
export const typedScore = (text: string) => text.replace(/(\.\d)\d+$/, '$1')

export const cellFault = (column: string, text: string) => (column === 'deskripsi_cp' ? undefined : scoreFault(text))

/** Nothing for a text that does not begin with a number. What is out of range stays, and is marked. */
export function pastedScore(text: string) {
  const score = text === '' || text === '-' ? 0 : Number.parseFloat(text.replace(',', '.'))
  return Number.isNaN(score) ? undefined : toTenths(score)
}

type Place = { row: number; column: number }

/** As the comparison reads them, too. */
const pastedColumns: Partial<Record<GradeColumnType, GridColumn>> = {
  SUMATIF_1: 'samapta',
  SUMATIF_2: 'pbb',
  SUMATIF_3: 'disiplin',
  SUMATIF_4: 'mental',
  DESKRIPSI_CP: 'deskripsi_cp',
}

/** The cells that a block from a spreadsheet sets, when it is pasted at this place among the cadets that are shown. */
export function readPaste(block: string[][], start: Place, cadets: KetarunaanNilaiRow[], shown = cadets) {
  const student = ({ siswa_id, nis, nama_siswa: nama }: KetarunaanNilaiRow) => ({ siswa_id, nis: nis ?? '', nama })
  return placeCells<GridColumn>(block, start, {
    students: cadets.map(student),
    shown: shown.map(student),
    columns: GRID_COLUMNS,
    columnOf: (heading) => pastedColumns[detectGradeColumnType(heading)],
    valueOf(cell, column) {
      if (column !== 'deskripsi_cp') return pastedScore(cell)?.toString()
      // Behind the scores a number or a letter is no description, but the final score or its predicate.
      const isResult = isNumberCell(cell) || /^[a-d-]?$/i.test(cell)
      return isResult && GRID_COLUMNS[start.column] !== column ? undefined : cell
    },
  })
}

type Key = { key: string; shiftKey: boolean }
type Caret = { selectionStart: number | null; selectionEnd: number | null; value: string }

/** The cell that a key leads to. Where there is none, the key does what it always does. */
export function nextCell({ key, shiftKey }: Key, caret: Caret, [row, column]: [number, number], rowCount: number) {
  const last = GRID_COLUMNS.length - 1
  const { selectionStart: start, selectionEnd: end, value } = caret
  const isAllSelected = start === 0 && end === value.length
  const moves: Record<string, [number, number] | false> = {
    Enter: [shiftKey ? row - 1 : row + 1, column],
    ArrowDown: [row + 1, column],
    ArrowUp: [row - 1, column],
    ArrowRight: (isAllSelected || start === value.length) && [row, column + 1],
    ArrowLeft: (isAllSelected || end === 0) && [row, column - 1],
    Tab: shiftKey
      ? column > 0
        ? [row, column - 1]
        : [row - 1, last]
      : column < last
        ? [row, column + 1]
        : [row + 1, 0],
  }
  const to = moves[key]
  return to && to[0] >= 0 && to[0] < rowCount && to[1] >= 0 && to[1] <= last ? to : undefined
}
