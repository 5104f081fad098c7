import { useWrite, type Kind } from '@/core/cache'
import { hubinApi, type VisitBody } from '@/internship/assessment/api'

import { saveJournalChange } from './api'

/** Days travel within their placements, and count towards grades. */
export const dayKinds: Kind[] = ['absensi-pkl', 'penempatan-pkl']

/** A teacher's record says how many interns they have. */
export const placementKinds: Kind[] = ['penempatan-pkl', 'guru']

export const useJournalChange = () =>
  useWrite(saveJournalChange, dayKinds, {
    done: 'Jurnal kegiatan berhasil diperbarui!',
    failed: 'Gagal memperbarui jurnal kegiatan',
  })

export const useVerifyDay = () =>
  useWrite((dayId: string) => hubinApi.verifyAbsensi(dayId), dayKinds, {
    done: 'Presensi berhasil diverifikasi.',
    failed: 'Gagal memverifikasi presensi',
  })

/** `id` is the visit's own, or its place in the list where it has none. */
export type VisitKey = { placementId: string; id: string }

export const useSaveVisit = () =>
  useWrite(
    ({ placementId, id, visit }: { placementId: string; id?: string; visit: VisitBody }) =>
      id === undefined ? hubinApi.addKunjungan(placementId, visit) : hubinApi.updateKunjungan(placementId, id, visit),
    ['penempatan-pkl'],
    { done: 'Laporan kunjungan berhasil disimpan.', failed: 'Gagal menyimpan kunjungan' },
  )

export const useDeleteVisit = () =>
  useWrite(({ placementId, id }: VisitKey) => hubinApi.deleteKunjungan(placementId, id), ['penempatan-pkl'], {
    done: 'Catatan kunjungan berhasil dihapus.',
    failed: 'Gagal menghapus kunjungan',
  })
