// Who in the class needs attention: by absences, and by conduct.

import { dayOf } from '@/core/records'
import { getTenantToday } from '@/core/time'

/** An entry of the early-warning list: most of its fields have several names. */
export type RawEwsEntry = Record<string, string | number | null | undefined>

/**
 * The one shape that list and summary are both brought to. Name, NIS, status, advice and risk have
 * defaults; `id` is empty if the record has none.
 */
export type EwsEntry = Record<'id' | 'nama' | 'nis' | 'statusHariIni' | 'rekomendasi' | 'kategoriRisk', string> & {
  /**
   * 0 also where no absences were told or the value is not a number.
   */
  alfaCount: number
  /** Of some students only the absences are told. */
  persentase?: number
}

/**
 * Takes the first field that isn't empty, so '', 0 and null are passed over in favour of the next
 * name. Numbers become text, and '' tells the caller to use its default.
 */
const textOf = (raw: RawEwsEntry, ...fields: string[]) => String(fields.map((field) => raw[field]).find(Boolean) ?? '')

/** The first field that is there wins, also with 0. */
const absencesOf = (raw: RawEwsEntry, ...fields: string[]) =>
  Number(fields.map((field) => raw[field]).find((value) => value !== null && value !== undefined)) || 0

/**
 * Unlike with absences, a null counts as given here and ends the search: `{ persentase_kehadiran:
 * null, persentase: 90 }` yields 0, not 90.
 */
function percentOf(raw: RawEwsEntry, ...fields: string[]) {
  const given = fields.map((field) => raw[field]).find((value) => value !== undefined)
  // '80' becomes 80. A missing field or a text that is no number gives undefined, which
  // `isCritical` leaves out of account.
  return given === undefined || Number.isNaN(Number(given)) ? undefined : Number(given)
}

/**
 * The order of the names decides when an entry has several of them, so reordering them can change
 * what is shown.
 */
function fromList(raw: RawEwsEntry): EwsEntry {
  // Worked out first because the default risk below depends on it: from 3 absences on it is "Alpha
  // Tinggi", under that "Waspada".
  const alfaCount = absencesOf(raw, 'totalAlphaThisMonth', 'consecutiveDays', 'total_alfa', 'alfaCount')
  return {
    id: textOf(raw, 'studentId', 'siswa_id', 'id'),
    nama: textOf(raw, 'studentName', 'nama_siswa', 'nama') || 'Siswa',
    nis: textOf(raw, 'nis') || '-',
    alfaCount,
    persentase: percentOf(raw, 'persentase_kehadiran', 'persentase'),
    statusHariIni: textOf(raw, 'status_hari_ini', 'status') || 'BELUM_ADA',
    rekomendasi:
      textOf(raw, 'recommendation', 'rekomendasi_tindak_lanjut', 'atRiskReason', 'rekomendasi') ||
      'Perlu bimbingan wali kelas & koordinasi BP/BK',
    kategoriRisk:
      textOf(raw, 'riskCategory', 'kategori_risk', 'kategoriRisk') || (alfaCount >= 3 ? 'Alpha Tinggi' : 'Waspada'),
  }
}

/**
 * The summary has fewer names for its fields. Today's status isn't read from it, and an alert
 * without a category counts as "TINGGI" whatever its absences.
 */
const fromSummary = (raw: RawEwsEntry): EwsEntry => ({
  id: textOf(raw, 'siswaId', 'id'),
  nama: textOf(raw, 'nama', 'studentName') || 'Siswa',
  nis: textOf(raw, 'nis') || '-',
  alfaCount: absencesOf(raw, 'alfaCount'),
  persentase: percentOf(raw, 'persentase'),
  statusHariIni: 'BELUM_ADA',
  rekomendasi: textOf(raw, 'rekomendasi', 'recommendation') || 'Perlu bimbingan wali kelas',
  kategoriRisk: textOf(raw, 'kategoriRisk', 'riskCategory') || 'TINGGI',
})

/** The summary's alerts stand in for an empty list. */
export const ewsEntries = (list: RawEwsEntry[], alerts?: RawEwsEntry[] | null) =>
  list.length ? list.map(fromList) : (alerts ?? []).map(fromSummary)

/**
 * Either sign is enough. The bounds are 3 absences, which is critical, and 75 percent, which is
 * not, while 74 is. Without a percentage the absences decide alone.
 */
export const isCritical = ({ persentase, alfaCount }: EwsEntry) =>
  alfaCount >= 3 || (persentase !== undefined && persentase < 75)

type Texts<Field extends string> = Partial<Record<Field, string | null>>
type OfClass = { nama_kelas?: string | null } | null
/**
 * The student may be told on the record itself or under `Siswa`; `studentOf` looks in both.
 */
type AboutStudent = Texts<'id' | 'siswa_id' | 'nama_siswa' | 'nis' | 'status' | 'keterangan'> & {
  poin?: number | string | null
  Siswa?: (Texts<'id' | 'nama_siswa' | 'nis'> & { Kelas?: OfClass }) | null
  Kelas?: OfClass
}
type Violation = AboutStudent & Texts<'tanggal' | 'jenis_pelanggaran' | 'sumber'>
/**
 * `created_at` dates a case before `tanggal_kasus` does. A value with a time is turned into the
 * school's day; a plain date goes to `dayOf`.
 */
type Case = AboutStudent & Texts<'created_at' | 'tanggal_kasus' | 'kategori' | 'judul' | 'deskripsi' | 'catatan'>

/**
 * Violations and cases side by side in one list. A case's id gets the prefix "bk-", so case 17 and
 * violation 17 stay apart; a violation without an id is numbered by its place, as in "tatib-0".
 */
export type DisiplinEntry = Record<'id' | 'siswaId' | 'nama' | 'nis' | 'kelas' | 'tanggal', string> &
  Record<'jenisPelanggaran' | 'status' | 'keterangan' | 'sumber', string> & { poin: number }

/**
 * For name and NIS the nested student wins over the record, for the id it is the other way round.
 * Points of '10' become 10, missing or unreadable ones 0.
 */
const studentOf = (record: AboutStudent) => ({
  siswaId: record.siswa_id || record.Siswa?.id || '',
  nama: record.Siswa?.nama_siswa || record.nama_siswa || 'Siswa',
  nis: record.Siswa?.nis || record.nis || '',
  poin: Number(record.poin) || 0,
})

/** The day of a moment at the school: when lessons begin in the east, UTC is still at yesterday. */
const schoolDayOf = (moment?: string | null) =>
  moment?.includes('T') && Date.parse(moment) ? getTenantToday(new Date(moment)) : dayOf(moment)

/** The violations, then the counselling cases. */
export const disciplineEntries = (violations: Violation[], cases: Case[], kelasNama: string): DisiplinEntry[] => [
  ...violations.map((one, n) => ({
    ...studentOf(one),
    id: one.id || `tatib-${n}`,
    kelas: one.Kelas?.nama_kelas || one.Siswa?.Kelas?.nama_kelas || kelasNama,
    tanggal: dayOf(one.tanggal),
    jenisPelanggaran: one.jenis_pelanggaran || one.keterangan || '-',
    status: one.status?.toUpperCase() || 'BARU',
    keterangan: one.keterangan || '',
    sumber: one.sumber || 'TATIB',
  })),
  ...cases.map((one) => ({
    ...studentOf(one),
    id: `bk-${one.id}`,
    kelas: one.Kelas?.nama_kelas || kelasNama,
    tanggal: schoolDayOf(one.created_at || one.tanggal_kasus),
    jenisPelanggaran: one.kategori || one.judul || 'Konseling Kasus Siswa',
    status: one.status?.toUpperCase() || 'PROSES',
    keterangan: one.deskripsi || one.catatan || one.keterangan || '',
    sumber: 'BK',
  })),
]
