import { mentions } from '@/core/search'
import { MISSING } from '@/grades/papers/rules'
import type { KnownAbsences, LegerStudent } from '@/grades/rules'

export type RaporCetakStudent = Omit<LegerStudent, 'siswa_id' | 'nilai' | 'total' | 'rank'> & {
  id: string
  rank: number | typeof MISSING
}

type ClassEntry = { id: string; nama_siswa?: string; nis?: string; nisn?: string; sekolah_asal?: string }

const noDays = { sakit: null, izin: null, alpa: null }

const rowOf = (id: string, entry?: LegerStudent, listed?: ClassEntry): RaporCetakStudent => ({
  ...noDays,
  is_pindahan: false,
  rata_rata: 0,
  catatan_wali: '',
  catatan_kokurikuler: '',
  keputusan_transisi: '',
  referensi_absensi_harian: noDays,
  dokumen_eligibility: null,
  riwayat_semester: [],
  ...entry,
  id,
  nama_siswa: entry?.nama_siswa || listed?.nama_siswa || MISSING,
  nis: entry?.nis || listed?.nis || MISSING,
  nisn: entry?.nisn || listed?.nisn || '',
  sekolah_asal: entry?.sekolah_asal || listed?.sekolah_asal || '',
  rank: entry?.rank ?? MISSING,
})

/** The ledger's students, or those of the class list while the ledger has none. */
export function deskRows(leger: LegerStudent[], classList: ClassEntry[]) {
  if (!leger.length) return classList.map((listed) => rowOf(listed.id, undefined, listed))
  return leger.map((entry) =>
    rowOf(
      entry.siswa_id,
      entry,
      classList.find(({ id }) => id === entry.siswa_id),
    ),
  )
}

const allDays = ({ sakit, izin, alpa }: KnownAbsences) => (sakit ?? 0) + (izin ?? 0) + (alpa ?? 0)

/** Days of absence since the homeroom teacher's notes: these keep the count of their day, and the report card prints it. */
export const absencesSince = (row: RaporCetakStudent) =>
  row.sakit === null ? 0 : Math.max(0, allDays(row.referensi_absensi_harian) - allDays(row))

export function searchRows(rows: RaporCetakStudent[], search: string) {
  return rows.filter(({ nama_siswa, nis }) => mentions(search, nama_siswa, nis))
}

/** The choice that a stored decision opens as: in a final grade "NAIK" graduates. Any other text stays as it is. */
export function decisionOf(stored: string) {
  if (/MENETAP|TINGGAL/i.test(stored)) return 'MENETAP'
  return /^\s*(NAIK|LULUS|$)/i.test(stored) ? 'NAIK' : stored
}

export const legerFileName = (kelas: string, tahun: string, semester: string) =>
  `Leger_${kelas || 'Kelas'}_TP_${tahun.replace(/[/\\?%*:|"<>]/g, '-') || 'TP'}_Sem_${semester || 'Sem'}.xlsx`
