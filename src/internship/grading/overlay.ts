// What is typed lies over what was read, so that neither a refresh nor a colleague's save takes anything away.
import { batchOf } from '@/internship/batches/rules'

import { periodOfItem, type GradePeriod, type NilaiPkl, type PklScoreItem } from './row'
import {
  computeNilaiAkhirPkl,
  computeSidangScore,
  INDUSTRY_COMPONENTS,
  PKL_SCORES,
  SIDANG_ASPECTS,
  SIDANG_SCORES,
  type PklGradingScheme,
} from './scores'

export const ABSENCES = [
  { field: 'sakit_pkl', counted: 'auto_sakit', title: 'Sakit' },
  { field: 'izin_pkl', counted: 'auto_izin', title: 'Izin' },
  { field: 'alpa_pkl', counted: 'auto_alpa', title: 'Alpa' },
] as const

export const TYPED_SCORES = [...PKL_SCORES, ...SIDANG_SCORES, 'nilai_laporan'] as const

const SENT = [
  ...TYPED_SCORES,
  ...ABSENCES.map(({ field }) => field),
  'nilai_sidang',
  'penguji_id',
  'penguji_nama',
  'catatan_sidang',
  'nilai_akhir_pkl',
  'predikat_pkl',
  'catatan_pkl',
  'nomor_sertifikat',
  'instruktur_nama',
  'penanggung_jawab_nama',
  'alamat_dudi',
] as const

export type TypedScore = (typeof TYPED_SCORES)[number]
export type GradeEdit = Partial<Pick<NilaiPkl, (typeof SENT)[number]>>
export type GradeKind = 'dudi' | 'sidang'

export function withEdit(row: NilaiPkl, edit: GradeEdit | undefined, scheme: PklGradingScheme): NilaiPkl {
  if (!edit) return row
  const edited = { ...row, ...edit }
  if (!TYPED_SCORES.some((field) => field in edit)) return edited
  // An internship that went on over the summer is scored as its own year has it.
  return { ...edited, nilai_sidang: computeSidangScore(edited), ...computeNilaiAkhirPkl(edited, row.scheme ?? scheme) }
}

/** What follows from corrected scores, to be stored with them. */
export const resultsOf = (row: NilaiPkl, edit: GradeEdit, scheme: PklGradingScheme): GradeEdit => {
  if (!TYPED_SCORES.some((field) => field in edit)) return {}
  const { nilai_akhir_pkl, predikat_pkl } = withEdit(row, edit, scheme)
  return { nilai_akhir_pkl, predikat_pkl }
}

/** Typing that lies over this row, with a change. A field that is as it was read counts as untouched. */
export function changed(row: NilaiPkl, edit: GradeEdit | undefined, change: GradeEdit): GradeEdit | undefined {
  const fields = Object.entries({ ...edit, ...change }).filter(
    ([field, value]) => value !== row[field as keyof GradeEdit],
  )
  return fields.length ? Object.fromEntries(fields) : undefined
}

/** What is left to save once something has been: that which was typed meanwhile. */
export function unsent(edit: GradeEdit | undefined, sent: GradeEdit = {}): GradeEdit | undefined {
  const fields = Object.entries(edit ?? {}).filter(([field, value]) => value !== sent[field as keyof GradeEdit])
  return fields.length ? Object.fromEntries(fields) : undefined
}

/** What somebody types into a row. */
export type Typing = {
  edit: GradeEdit
  /** What these fields held when the typing began. */
  before: GradeEdit
  /** What has been sent from here, though its answer may have been lost: nobody else has written it. */
  sent?: GradeEdit
}

export const beforeTyping = (row: NilaiPkl, edit: GradeEdit, earlier?: Typing): GradeEdit =>
  Object.fromEntries(
    (Object.keys(edit) as (keyof GradeEdit)[]).map((field) => [
      field,
      earlier && field in earlier.edit ? earlier.before[field] : row[field],
    ]),
  )

/** The fields that people fill in. An examiner's id goes with the name. */
const TYPED = [
  ...INDUSTRY_COMPONENTS,
  ...SIDANG_ASPECTS,
  ...ABSENCES,
  { field: 'nilai_laporan', title: 'Nilai Laporan' },
  { field: 'penguji_nama', title: 'Penguji' },
  { field: 'catatan_sidang', title: 'Catatan sidang' },
  { field: 'catatan_pkl', title: 'Catatan' },
  { field: 'instruktur_nama', title: 'Instruktur' },
  { field: 'penanggung_jawab_nama', title: 'Pimpinan' },
] as const

/** What somebody else has meanwhile filled in where this would be saved. */
export const overtaken = (now: NilaiPkl, { edit, before, sent }: Typing) =>
  TYPED.filter(
    ({ field }) => field in edit && ![edit, before, sent].some((own) => own && own[field] === now[field]),
  ).map(({ field, title }) => `${title} ${now.nama_siswa}: ${String(now[field] ?? '') || 'kosong'}`)

const empty = (fields: readonly string[]) => Object.fromEntries(fields.map((field) => [field, null]))

/** Clearing the examination leaves the final score, the examiner and the signature. */
export const CLEARED: Record<GradeKind, Omit<PklScoreItem, 'siswa_pkl_id'>> = {
  dudi: empty([...PKL_SCORES, 'nilai_akhir_pkl', 'predikat_pkl']),
  sidang: empty([...SIDANG_SCORES, 'nilai_laporan', 'nilai_sidang', 'catatan_sidang']),
}

/**
 * All fields that are a row's own. What is written for its partner stays out: a copy would outlive a correction there.
 * Absences go only where somebody has typed them: a stored count stands still, the attendance goes on.
 */
export const toScoreItem = (row: NilaiPkl, period: GradePeriod, typed: GradeEdit = {}): PklScoreItem => ({
  siswa_pkl_id: row.siswa_pkl_id,
  ...Object.fromEntries(
    SENT.filter((field) => field in typed || !ABSENCES.some((absence) => absence.field === field)).map((field) => [
      field,
      row[field],
    ]),
  ),
  catatan_pkl: [row.catatan_pkl, row.catatan_mutasi].filter(Boolean).join('\n'),
  ...periodOfItem(row, period),
})

/** Of who has never checked in the daily attendance knows nothing: those days were typed from the company's paper. */
export const countedAbsences = (row: NilaiPkl): GradeEdit =>
  row.auto_hadir || ABSENCES.some(({ counted }) => row[counted])
    ? Object.fromEntries(ABSENCES.map(({ field, counted }) => [field, row[counted]]))
    : {}

/** Who works side by side with an intern. Two branches of a company may share its name, and one batch follows another there. */
export const colleaguesOf = (rows: NilaiPkl[], { siswa_pkl_id, mitra_id, mitra_nama }: NilaiPkl) =>
  batchOf(
    rows.filter((row) => row.mitra_id === mitra_id && row.mitra_nama === mitra_nama),
    (row) => row.siswa_pkl_id === siswa_pkl_id,
  )

/** Those of a partner's two names that are worth copying. */
export const namesToCopy = ({ instruktur_nama, penanggung_jawab_nama }: NilaiPkl): GradeEdit => ({
  ...(instruktur_nama.trim() && { instruktur_nama }),
  ...(penanggung_jawab_nama.trim() && { penanggung_jawab_nama }),
})
