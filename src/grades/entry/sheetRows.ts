import {
  computeNilaiRaporFinal,
  formativeMean,
  mapSlots,
  scoreOf,
  SLOT_KEYS,
  type NilaiRapor,
  type NilaiSaveRow,
  type Score,
  type SumatifSlot,
} from '@/grades/rules'

export type EntryMode = 'sumatif' | 'kategori'

/** What can be typed. Both modes write the one competence text that a grade has. */
export type GridField = SumatifSlot | 'nilai' | 'deskripsi_cp'
export type CellEdit = { row: string; column: GridField; value: string }

export const GRID_FIELDS: Record<EntryMode, GridField[]> = {
  sumatif: [...SLOT_KEYS, 'deskripsi_cp'],
  kategori: ['nilai', 'deskripsi_cp'],
}

type Student = { id: string; nama_siswa?: string; nis?: string; nisn?: string }

const blank = { ...mapSlots(() => null), nilai: null, nilai_rapor_final: null, deskripsi_cp: '', deskripsi: '' }

/**
 * The class's students, and whoever else has a stored row, which may be only somebody who has left. A whole class of others
 * stands alone: its students have been moved on already.
 */
export function buildSheetRows(students: readonly Student[], stored: readonly NilaiRapor[]): NilaiRapor[] {
  const rows = new Map<string, NilaiRapor>()
  for (const row of stored) if (!rows.has(row.siswa_id)) rows.set(row.siswa_id, row)
  if (rows.size <= students.length / 2 || students.some(({ id }) => rows.has(id))) {
    for (const { id, nama_siswa, nis, nisn } of students) {
      rows.set(id, { ...blank, ...rows.get(id), siswa_id: id, nama: nama_siswa || '—', nis: nis || nisn || '—' })
    }
  }
  return [...rows.values()].toSorted((a, b) => a.nama.localeCompare(b.nama, 'id'))
}

/** Why this cannot be a score. */
export const scoreFault = (value: Score) =>
  Number(value) >= 0 && Number(value) <= 100 ? undefined : 'Nilai harus berkisar antara 0 - 100.'

const hasSameScores = (row: NilaiRapor, stored: NilaiRapor) =>
  SLOT_KEYS.every((slot) => scoreOf(row[slot]) === scoreOf(stored[slot]))

/** What the report shows. A value that was taken from elsewhere stands until its scores change. */
export function finalOf(row: NilaiRapor, stored: NilaiRapor) {
  const taken = hasSameScores(row, stored) ? scoreOf(row.nilai_rapor_final) : null
  return taken === null ? computeNilaiRaporFinal(row) : Math.round(taken)
}

export const hasSlotScores = (row: NilaiRapor) => SLOT_KEYS.some((slot) => scoreOf(row[slot]) !== null)

/** Formative zeros alone give no final value. */
const decidesFinal = (row: NilaiRapor) => formativeMean(row) !== null || scoreOf(row.sumatif_akhir) !== null

/** A stored row under what has been typed into it. */
export function withEdits(stored: NilaiRapor, typed: (field: GridField) => string | undefined): NilaiRapor {
  const text = typed('deskripsi_cp')
  const row = {
    ...stored,
    ...mapSlots((slot) => typed(slot) ?? stored[slot]),
    ...(text !== undefined && { deskripsi_cp: text, deskripsi: text }),
  }
  // A final value goes with the scores that it came from.
  const isOld = !hasSameScores(row, stored) && (decidesFinal(row) || decidesFinal(stored))
  const final = typed('nilai') ?? (isOld ? null : undefined)
  return final === undefined ? row : { ...row, nilai: final, nilai_rapor_final: final }
}

export function toSaveRow(row: NilaiRapor): NilaiSaveRow {
  const [final, nilai] = [scoreOf(row.nilai_rapor_final), scoreOf(row.nilai)]
  return {
    siswa_id: row.siswa_id,
    ...mapSlots((slot) => scoreOf(row[slot])),
    nilai_akhir_sumatif: scoreOf(row.sumatif_akhir),
    nilai_rapor_final: final ?? nilai,
    nilai: nilai ?? final,
    deskripsi_cp: row.deskripsi_cp,
    capaian_kompetensi: row.deskripsi_cp,
    catatan_deskripsi: row.deskripsi_cp,
  }
}

/** As report cards and the remedial radar take it where the school has set none. */
export const DEFAULT_KKM = 75

export const passMarkOf = (value: number, usual = DEFAULT_KKM) => (value >= 40 && value <= 95 ? value : usual)

export function scoreBand(value: Score, passMark: number) {
  const score = scoreOf(value)
  if (score === null) return 'neutral'
  if (score < passMark) return 'below'
  return score <= Math.max(84, passMark + 14) ? 'meets' : 'good'
}

const people = ['NO', 'NIS', 'NAMA SISWA']
const summatives = ['SUM 1', 'SUM 2', 'SUM 3', 'SUM 4', 'RATA2 SUM', 'SUM AKHIR', 'NILAI RAPOR']
export const COPY_HEADS: Record<EntryMode, string[]> = {
  sumatif: [...people, ...summatives, 'CAPAIAN KOMPETENSI (CP)'],
  kategori: [...people, 'NILAI', 'DESKRIPSI RAPOR'],
}

/** The sheet as spreadsheets paste it. */
export function sheetAsText(rows: NilaiRapor[], mode: EntryMode, stored = rows) {
  const values = (row: NilaiRapor, place: number) => {
    const final = finalOf(row, stored[place]!)
    if (mode === 'kategori') return [hasSlotScores(row) ? final : row.nilai, row.deskripsi]
    const formative = [row.sumatif_1, row.sumatif_2, row.sumatif_3, row.sumatif_4]
    const mean = formativeMean(row)?.toFixed(1)
    return [...formative, mean, row.sumatif_akhir, final, row.deskripsi_cp]
  }
  const lines = rows.map((row, place) => [place + 1, row.nis, row.nama, ...values(row, place)])
  return [COPY_HEADS[mode], ...lines]
    .map((cells) => cells.map((cell) => String(cell ?? '').replace(/[\t\r\n]+/g, ' ')).join('\t'))
    .join('\n')
}

/** Whether students have texts of their own, not one for all. */
export const isWrittenForEach = (texts: string[]) => new Set(texts.map((text) => text.trim()).filter(Boolean)).size > 1

export const replaceTexts = {
  title: 'Ganti capaian semua siswa?',
  description: 'Teks yang ditulis untuk masing-masing siswa akan hilang.',
  confirmText: 'Ganti semua',
  style: 'warning',
} as const
