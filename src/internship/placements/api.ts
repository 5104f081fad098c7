import { getList } from '@/core/lists'

import { readVisits, type Penempatan, type PenempatanFields, type PklAttendance } from './rules'

type RawPenempatan = PenempatanFields & { kunjungan_json?: unknown; AbsensiPkl?: PklAttendance[] | null }

export const cleanPenempatan = (raw: RawPenempatan): Penempatan => ({
  ...raw,
  id: raw.id ?? '',
  siswa_id: raw.siswa_id || raw.Siswa?.id || '',
  mitra_id: raw.mitra_id || raw.Mitra?.id || '',
  pembimbing_id: raw.pembimbing_id || raw.Pembimbing?.id || null,
  status: raw.status?.trim().toUpperCase() || 'AKTIF',
  kunjungan_json: readVisits(raw.kunjungan_json),
  AbsensiPkl: raw.AbsensiPkl ?? [],
})

/** The signed-in student's own, or a supervisor's interns. Apart from all other requests: every student's home asks it. */
export const getMyPenempatan = () => getList('/hubin/penempatan/me', { clean: cleanPenempatan })
