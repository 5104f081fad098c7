import { dataChanged } from '@/core/cache'
import { Failure } from '@/core/request'
import { toastWarning } from '@/core/toasts'
import { placementsApi } from '@/internship/api'

import { reviewOf, type PklLogbookReviewRow } from './rules'

/** An approved journal is closed to the intern, who may have gone on writing since the supervisor's list was read. */
export async function approveJournal(rows: PklLogbookReviewRow[], dayId: string) {
  const read = rows.find(({ id }) => id === dayId)
  const days = read ? await placementsApi.getAbsensi(read.penempatan_id) : []
  const now = days.find(({ id }) => id === dayId)
  if (read && now && reviewOf(now)?.kegiatan !== read.kegiatan) {
    void dataChanged('penempatan-pkl')
    toastWarning('Siswa baru saja mengubah jurnal ini. Baca kembali sebelum menyetujuinya.')
    throw new Failure('Jurnal berubah.')
  }
  return placementsApi.verifyAbsensi(dayId)
}
