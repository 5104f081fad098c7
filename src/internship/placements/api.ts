import { getList } from '@/core/lists'
import { dayOf } from '@/core/records'
import { getTenantToday } from '@/core/time'

import { readVisits, type Penempatan, type PenempatanFields, type PklAttendance } from './rules'

type RawPenempatan = PenempatanFields & { kunjungan_json?: unknown; AbsensiPkl?: PklAttendance[] | null }

const newestFirst = (a: PklAttendance, b: PklAttendance) =>
  Number(a.tanggal < b.tanggal) - Number(a.tanggal > b.tanggal)

export const cleanPenempatan = (raw: RawPenempatan): Penempatan => ({
  ...raw,
  id: raw.id ?? '',
  siswa_id: raw.siswa_id || raw.Siswa?.id || '',
  mitra_id: raw.mitra_id || raw.Mitra?.id || '',
  pembimbing_id: raw.pembimbing_id || raw.Pembimbing?.id || null,
  status: raw.status?.trim().toUpperCase() || 'AKTIF',
  kunjungan_json: readVisits(raw.kunjungan_json),
  AbsensiPkl: raw.AbsensiPkl?.toSorted(newestFirst) ?? [],
})

/** A transfer that is entered days ahead closes the old placement at once: its intern works there through the last day. */
function isStillThere(old: Penempatan, all: Penempatan[]) {
  const today = getTenantToday()
  return (
    old.status === 'SELESAI' &&
    dayOf(old.tanggal_selesai) >= today &&
    all.some(
      (next) =>
        next.siswa_id === old.siswa_id &&
        next.status === 'AKTIF' &&
        dayOf(next.tanggal_mulai) > today &&
        [old, next].some(({ catatan_pkl }) => catatan_pkl?.includes('Mutasi:')),
    )
  )
}

/** The signed-in student's own, or a supervisor's interns. Apart from all other requests: every student's home asks it. */
export async function getMyPenempatan() {
  const all = await getList('/hubin/penempatan/me', { clean: cleanPenempatan })
  return all.map((row) => (isStillThere(row, all) ? { ...row, status: 'AKTIF' } : row))
}
