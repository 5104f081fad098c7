/*
 * Offers the hooks that change a recorded day: one for its journal, one for its verification. Both
 * name the same kinds of data as changed, and bring their own words for success and failure.
 */
import { useWrite, type Kind } from '@/core/cache'
import { hubinApi } from '@/internship/api'

import { saveJournalChange } from './api'

/** Days travel within their placements, and count towards grades. */
export const dayKinds: Kind[] = ['absensi-pkl', 'penempatan-pkl']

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
