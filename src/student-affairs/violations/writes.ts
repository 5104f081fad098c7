import { runBatch } from '@/core/bulk'
import { cache, useWrite } from '@/core/cache'
import { kesiswaanApi, type NewViolation } from '@/student-affairs/api'
import { kesiswaanQueries } from '@/student-affairs/queries'
import type { ViolationRecord } from '@/student-affairs/rules'

import { awaitsCoaching, noteWithAction } from './rules'

export const useSaveViolation = (id?: string) =>
  useWrite(
    (record: NewViolation): Promise<unknown> =>
      id ? kesiswaanApi.updatePelanggaran(id, record) : kesiswaanApi.createPelanggaran(record),
    ['violation'],
    { done: 'Catatan pelanggaran berhasil disimpan' },
  )

export const useDeleteViolation = () =>
  useWrite(({ id }: { id: string }) => kesiswaanApi.deletePelanggaran(id), ['violation'], {
    done: 'Catatan pelanggaran berhasil dihapus',
    failed: 'Gagal menghapus catatan pelanggaran',
  })

/** The same violation for several students. Tells for whom it was stored, and for whom not. */
export const useRecordViolations = () =>
  useWrite(
    ({ students, ...violation }: Omit<NewViolation, 'siswa_id'> & { students: string[] }) =>
      runBatch(students, (siswa_id) => kesiswaanApi.createPelanggaran({ ...violation, siswa_id })),
    ['violation'],
  )

type FollowUp = { records: ViolationRecord[]; action: string }

/** Closes those that are still open. The action is added to the note as it is now. */
async function followUp({ records, action }: FollowUp) {
  const query = kesiswaanQueries.pelanggaran.whole({ status: 'PERLU_PEMBINAAN' })
  const open = await cache.fetchQuery({ ...query, staleTime: 0 })
  const chosen = open.filter((one) => awaitsCoaching(one) && records.some(({ id }) => id === one.id))
  return runBatch(chosen, ({ id, keterangan }) =>
    kesiswaanApi.updatePelanggaran(id, { status: 'SELESAI', keterangan: noteWithAction(keterangan, action) }),
  )
}

/** Closes many records with one action. What a colleague has closed meanwhile is neither done nor failed. */
export const useMassFollowUp = () => useWrite(followUp, ['violation'])
