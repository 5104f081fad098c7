import { runBatch } from '@/core/bulk'
import { cache, useWrite } from '@/core/cache'
import { errorText } from '@/core/request'
import { kesiswaanApi, type NewViolation } from '@/student-affairs/api'
import { kesiswaanQueries } from '@/student-affairs/queries'
import type { ViolationRecord } from '@/student-affairs/rules'

import { noteWithAction } from './rules'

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

const openRecords = () =>
  cache.fetchQuery({ ...kesiswaanQueries.pelanggaran.whole({ status: 'PERLU_PEMBINAAN' }), staleTime: 0 })

async function followUp({ records, action }: { records: ViolationRecord[]; action: string }) {
  // The action is added to the note as it is now; what a colleague has closed meanwhile keeps his action.
  const open = openRecords()
  const outcomes = await Promise.allSettled(
    records.map(async ({ id }) => {
      const now = (await open).find((one) => one.id === id)
      if (!now) return
      await kesiswaanApi.updatePelanggaran(id, {
        status: 'SELESAI',
        keterangan: noteWithAction(now.keterangan, action),
      })
    }),
  )
  return outcomes.flatMap((outcome, index) =>
    outcome.status === 'rejected'
      ? { id: records[index]!.id, reason: errorText(outcome.reason, 'Gagal memproses penindakan masal') }
      : [],
  )
}

/** Closes many records with one action. Answers with those that failed; the others are read again in any case. */
export const useMassFollowUp = () => useWrite(followUp, ['violation'])
