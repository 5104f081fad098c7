/*
 * Holds the remedial types, turns a status or a typed score into a label with a tone, and writes
 * two messages as plain text for a chat. Both messages gather their lines in one array, spread
 * optional parts into it so that an absent part leaves no blank line, and join it with line
 * breaks. Asterisks and underscores in them are chat markup for bold and italics.
 */
import type { SheetKey, SumatifSlot } from '@/grades/rules'

export type RemedialStatus = 'needs_remedial' | 'unassessed' | 'completed'

/** One student in one subject. The server applies the pass mark and sets the state. */
export type RemedialRadarRow = SheetKey &
  Record<
    'id' | 'siswa_id' | 'nama_siswa' | 'nis' | 'nama_kelas' | 'nama_mapel' | 'nama_guru' | 'catatan_remedial',
    string
  > & {
    /**
     * `string & {}` admits any text while editors still suggest the three known states;
     * `remedialState` copes with the rest.
     */
    status: RemedialStatus | (string & {})
    nilai_saat_ini: number | null
    kkm: number
  }

export type RemedialSingleInput = SheetKey &
  Record<SumatifSlot | 'nilai_rapor_final', number | null> & { siswa_id: string; catatan_remedial: string }

/**
 * `satisfies` makes a new status fail to compile until it has an entry here, while `as const`
 * keeps the tones literal enough to index a colour table.
 */
const states = {
  needs_remedial: { long: 'Butuh Remedial', short: 'Remedial', tone: 'danger' },
  unassessed: { long: 'Belum Ada Nilai', short: 'Kosong', tone: 'warning' },
  completed: { long: 'Tuntas Remedial', short: 'Tuntas', tone: 'success' },
} as const satisfies Record<RemedialStatus, object>

/**
 * The cast checks nothing: an unknown status finds no entry and is presented as 'completed'.
 */
export const remedialState = (status: string) => states[status as RemedialStatus] ?? states.completed

/**
 * Judges a score while it is text. With a pass mark of 75, '77,5' is read as 77.5 and passes, '75'
 * passes too, '74' is below, and 'abc' gets no hint at all.
 */
export function passHint(text: string, kkm: number) {
  // Has to come before the conversion, since `Number('')` is 0 and an empty field would count as a
  // failing score.
  if (!text.trim()) return { label: 'Kosong', tone: 'warning' } as const
  const score = Number(text.replace(',', '.'))
  if (Number.isNaN(score)) return undefined
  return score >= kkm ? ({ label: 'Tuntas', tone: 'success' } as const) : ({ label: '< KKM', tone: 'danger' } as const)
}

const rule = '-'.repeat(38)

/**
 * Expects rows that are already filtered and numbers them from 1 in the given order. A grade of 0
 * is printed as 0 and only a missing one as '-', whereas an empty `nis` also becomes '-'.
 */
export function remedialMessage(
  rows: RemedialRadarRow[],
  names: { semester?: string; tahun?: string; kelas?: string },
) {
  return [
    '*📋 RADAR KETUNTASAN & REMEDIAL SISWA*',
    `*Periode:* ${names.semester || 'Semester Ganjil'} ${names.tahun ?? ''}`,
    ...(names.kelas ? [`*Kelas:* ${names.kelas}`] : []),
    rule,
    ...rows.flatMap((row, place) => [
      `${place + 1}. *${row.nama_siswa}* (NIS: ${row.nis || '-'})`,
      `   • Mapel: ${row.nama_mapel}`,
      ...(row.nama_guru ? [`   • Pengajar: ${row.nama_guru}`] : []),
      `   • Nilai: *${row.nilai_saat_ini ?? '-'}* (Standar KKM: ${row.kkm})`,
    ]),
    rule,
    '_Mohon siswa yang bersangkutan segera menghubungi guru pengajar untuk jadwal remedial._',
  ].join('\n')
}

export type MatrixSemesterColumn = {
  index: number
  label: string
  sublabel: string
  is_current: boolean
  is_future: boolean
}

export type MatrixSubjectRow = {
  mapel_id: string
  nama_mapel: string
  kode_mapel?: string | null
  /** By the columns' `index`. */
  scores: Record<number, { nilai: number | null; status?: string | null } | undefined>
  rata_rata: number | null
  has_red: boolean
  red_semesters: number[]
  has_scores: boolean
}

export type MatrixSummary = { total_mapel_merah: number; daftar_mapel_merah: string[]; is_all_unassessed: boolean }

/** A student's report values over all semesters. */
export type GradeMatrix = {
  columns: MatrixSemesterColumn[]
  rows: MatrixSubjectRow[]
  summary: MatrixSummary
}

/**
 * Failing subjects take precedence over the flag for no grades, so the success line needs both a
 * count of 0 and at least some assessment.
 */
function verdictOf({ total_mapel_merah, daftar_mapel_merah, is_all_unassessed }: MatrixSummary) {
  if (total_mapel_merah > 0) {
    return ['*🚨 PERINGATAN BLOK NILAI MERAH:*', ...daftar_mapel_merah.map((name, place) => `   ${place + 1}. ${name}`)]
  }
  return is_all_unassessed
    ? ['*ℹ️ STATUS:* Belum ada input penilaian tersimpan untuk siswa ini.']
    : ['*✅ STATUS:* Seluruh semester tuntas di atas KKM.']
}

/**
 * Each subject is written along the columns, not along its own scores, so every line has the same
 * semesters in the same order. With columns 1 and 2 labelled 'Smt 1' and 'Smt 2' and a single
 * score of 80 under 1, the line reads `[Smt 1: 80 | Smt 2: -]`.
 */
export function matrixMessage({ columns, rows, summary }: GradeMatrix, student: RemedialRadarRow, jenjang: string) {
  const lines = [
    '*📋 MATRIKS RIWAYAT NILAI LINTAS SEMESTER*',
    `*Nama Siswa:* ${student.nama_siswa} (NIS: ${student.nis || '-'})`,
    `*Kelas Binaan:* ${student.nama_kelas || '-'}`,
    `*Jenjang:* ${jenjang} (${columns.length} Semester)`,
    `*Standar KKM:* ${student.kkm}`,
    rule,
    ...verdictOf(summary),
    rule,
    '*RINCIAN NILAI:* ',
    ...rows.flatMap(({ nama_mapel, rata_rata, scores }, place) => [
      `${place + 1}. *${nama_mapel}* (Rata2: ${rata_rata ?? '-'})`,
      `   [${columns.map(({ index, label }) => `${label}: ${scores[index]?.nilai ?? '-'}`).join(' | ')}]`,
    ]),
  ]
  return `${lines.join('\n')}\n`
}
