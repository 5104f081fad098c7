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

/**
 * Some servers close the old placement as soon as its transfer is entered, also days ahead: its intern works there through
 * the last day. Either of the two may bear the note of the transfer.
 */
function isStillThere({ siswa_id, status, tanggal_selesai, catatan_pkl }: Penempatan, all: Penempatan[]) {
  const today = getTenantToday()
  return (
    status === 'SELESAI' &&
    dayOf(tanggal_selesai) >= today &&
    all.some(
      ({ tanggal_mulai, ...next }) =>
        next.siswa_id === siswa_id &&
        next.status === 'AKTIF' &&
        [catatan_pkl, next.catatan_pkl].some((note) => note?.includes('Mutasi:')) &&
        dayOf(tanggal_mulai) > today &&
        dayOf(tanggal_mulai) >= dayOf(tanggal_selesai),
    )
  )
}

/** The signed-in student's own. Apart from all other requests: every student's home asks it. */
export async function getMyPenempatan() {
  const all = await getList('/hubin/penempatan/me', { clean: cleanPenempatan })
  return all.map((row) => (isStillThere(row, all) ? { ...row, status: 'AKTIF' } : row))
}
