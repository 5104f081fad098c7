/*
 * Defines what a visit holds and the small decisions made from it: its state, whether it has been
 * scored, whether it is still ahead, and the file name of its minutes. Dates are text, and the
 * check for a coming lesson compares their first ten characters with today's date.
 */
import { fileWord } from '@/core/fileNames'
import { getTenantToday } from '@/core/time'

/** One visit to a teacher's lesson. */
export type SupervisiRecord = {
  id: string
  guru_id: string
  /** A teacher's id. */
  supervisor_id?: string | null
  tanggal: string
  jam_ke: number
  kelas: string
  mapel: string
  status: string
  nilai?: number | null
  catatan?: string | null
  foto_kegiatan?: string | null
  target_pembelajaran?: string | null
  nilai_self?: number | null
  catatan_self?: string | null
  Guru?: Person | null
  Supervisor?: Person | null
}

type Person = { nama_guru: string; nip?: string | null }

export type SupervisiSlotRecommendation = Pick<SupervisiRecord, 'id' | 'jam_ke' | 'kelas' | 'mapel'> & {
  jam_mulai: string
  jam_selesai: string
  /** Those who do not teach at that time. */
  recommended_supervisors: { id: string; nama_guru: string }[]
}

export type SupervisiAnalytics = {
  total?: number
  selesai?: number
  rata_rata?: number | null
  sebaran?: { name: string; value: number }[]
  per_mapel?: { name: string; value: number }[]
}

/**
 * Accepts the English and the Indonesian word in any case, but as the whole text: 'completed'
 * gives SELESAI. Null and unknown words give BELUM.
 */
export function supervisiState(status?: string | null) {
  if (/^(COMPLETED|SELESAI)$/i.test(status ?? '')) return 'SELESAI'
  return /^(SCHEDULED|TERJADWAL)$/i.test(status ?? '') ? 'TERJADWAL' : 'BELUM'
}

/**
 * A score of 0 counts as scored, which is why the type is tested and not the truth of the value.
 */
export const isScored = (visit: SupervisiRecord) => visit.status === 'COMPLETED' || typeof visit.nilai === 'number'

/** Nothing can be said yet of a lesson that is still to come. */
export const isAhead = ({ tanggal }: Pick<SupervisiRecord, 'tanggal'>) => tanggal.slice(0, 10) > getTenantToday()

export function minutesFileName({ Guru, tanggal }: Pick<SupervisiRecord, 'Guru' | 'tanggal'>) {
  const name = `${Guru?.nama_guru || 'Guru'}_${tanggal || 'tanggal'}`
  return `BERITA_ACARA_SUPERVISI_${fileWord(name)}.pdf`
}
