import { known, ownNip } from '@/core/format'
import type { KegiatanTapResult } from '@/student-affairs/programmes/rules'

export type TapMethod = 'RFID' | 'QR'

/** Somebody picked on the screen. The record fills in what the server's answer lacks. */
export type PickedPerson = Partial<
  Record<'displayName' | 'nama_guru' | 'nama_siswa' | 'nip' | 'nis' | 'foto' | 'subLabel' | 'entityType', string | null>
> & { Kelas?: { nama_kelas?: string | null } | null }

type Numbers = Partial<Record<'no_rfid' | 'nis' | 'nisn' | 'nip', string | null>> & { id: string }

/**
 * What the card of somebody who has none with him says. "Non PNS" is no code, but what several teachers have in place of a
 * number.
 */
export const cardCodeOf = ({ no_rfid, nis, nisn, nip, id }: Numbers) =>
  [no_rfid, nis, nisn, ownNip(nip)].map(known).find((code) => /\d/.test(code)) ?? id

export type Tap = { code: string; metode: TapMethod; jam: string; person?: PickedPerson }

function whoTapped({ guru, siswa }: KegiatanTapResult, { code, person = {} }: Tap) {
  if (guru) {
    return {
      nama: guru.nama_guru || person.displayName || person.nama_guru || 'Guru / Pembina',
      idNumber: guru.nip || person.nip || code,
      subLabel: guru.jenis_ptk || 'Pembina / Pendamping',
      foto: guru.foto || person.foto,
      entityType: 'GURU',
    }
  }
  if (siswa) {
    return {
      nama: siswa.nama_siswa || person.nama_siswa || person.displayName || 'Siswa',
      idNumber: siswa.nisn || siswa.nis || person.nis || code,
      subLabel: siswa.nama_kelas || person.Kelas?.nama_kelas || 'Peserta',
      foto: siswa.foto || person.foto,
      entityType: 'SISWA',
    }
  }
  return {
    nama: person.nama_guru || person.nama_siswa || person.displayName || `Personil (${code.slice(-4)})`,
    idNumber: person.nip || person.nis || code,
    subLabel: person.subLabel || 'Peserta / Panitia',
    foto: person.foto,
    entityType: person.entityType === 'SISWA' ? 'SISWA' : 'GURU',
  }
}

export const tapEntry = (answer: KegiatanTapResult, tap: Tap) => ({
  id: `tap-kegiatan-${Date.now()}`,
  ...whoTapped(answer, tap),
  status: answer.is_terlambat || answer.status === 'TERLAMBAT' ? 'TERLAMBAT' : 'HADIR',
  jam: tap.jam,
  syncedKbm: !!answer.synced_kbm,
  kbmCount: answer.jadwal_kbm_opened?.length || (answer.synced_kbm ? 1 : 0),
  message: answer.message || 'Presensi Berhasil Dicatat',
  metode: tap.metode,
})

export type TapEntry = ReturnType<typeof tapEntry>

/** What the operator hears and reads. Being late matters more than an opened lesson. */
export function tapSignal({ nama, subLabel, status, syncedKbm }: TapEntry) {
  if (status === 'TERLAMBAT') return { tone: 'error', text: `TERLAMBAT: ${nama} (${subLabel})`, icon: '⚠️' } as const
  if (syncedKbm) return { tone: 'kbm', text: `PRESENSI + KBM DIBUKA: ${nama}`, icon: '⚡' } as const
  return { tone: 'success', text: `HADIR: ${nama} (${subLabel})`, icon: '✅' } as const
}

const REPEAT_MS = 2500

/** The camera tells a code again and again while it is held there. This lets it through every few seconds. */
export function repeatFilter() {
  let last = { code: '', at: 0 }
  return (code: string, at = Date.now()) => {
    if (code === last.code && at - last.at < REPEAT_MS) return false
    last = { code, at }
    return true
  }
}

export function cameraProblem(error?: Error) {
  if (/permission|NotAllowedError/i.test(`${error?.name} ${error?.message}`)) {
    return 'Izin akses kamera ditolak oleh browser/perangkat. Berikan izin di setelan browser atau gunakan kamera sistem.'
  }
  // The viewfinder has Indonesian words for these two.
  if (error?.name === 'NotFoundError' || error?.name === 'NotReadableError') return undefined
  return error?.message || 'Gagal menyalakan kamera. Pastikan izin kamera telah diberikan.'
}
