/*
 * Records a companion's attendance through the API of the chosen programme, confirms it with a
 * toast, and names the kinds of data the write touches, lessons included.
 */
import toast from 'react-hot-toast'

import { useWrite } from '@/core/cache'

import { programmeApi, type Mark } from './api'
import type { MeetingIds, Programme } from './rules'

/** The operator marks an accompanying teacher by hand, which may also open that teacher's lesson. */
export const useMarkCompanion = (programme: Programme, { sesiId, jadwalKegiatanId }: MeetingIds) =>
  useWrite(
    async ({ guru_id, status }: Pick<Mark, 'guru_id' | 'status'>) => {
      // An empty or null id becomes undefined, so it is not passed on as if it named a meeting.
      const meeting = { sesi_id: sesiId || undefined, jadwal_kegiatan_id: jadwalKegiatanId || undefined }
      const { message, synced_kbm } = await programmeApi[programme].tap({ guru_id, status, ...meeting })
      toast.success(message || 'Presensi dicatat')
      if (synced_kbm) {
        toast.success('⚡ 1 Tap 2 Record Berhasil: Sesi KBM reguler telah dibuka otomatis!', { duration: 5000 })
      }
    },
    ['kegiatan', 'kegiatan-feed', 'sesi', 'guru-attendance'],
    { failed: 'Gagal mencatat presensi' },
  )
