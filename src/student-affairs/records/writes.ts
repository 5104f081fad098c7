/*
 * Turns changes of violations and achievements into write hooks, naming for `useWrite` the kind of
 * record that each one touches. Saving an achievement updates when an id is given and creates
 * otherwise.
 */
import { useWrite } from '@/core/cache'
import { errorText } from '@/core/request'
import { kesiswaanApi, type NewAchievement } from '@/student-affairs/discipline/api'
import type { ViolationRecord } from '@/student-affairs/discipline/rules'

import { noteWithAction } from './rules'

async function followUp({ records, action }: { records: ViolationRecord[]; action: string }) {
  // `allSettled` waits for every update and never rejects, so one refusal neither hides the
  // others' results nor fails the whole write.
  const outcomes = await Promise.allSettled(
    records.map(({ id, keterangan }) =>
      kesiswaanApi.updatePelanggaran(id, { status: 'SELESAI', keterangan: noteWithAction(keterangan, action) }),
    ),
  )
  // Outcomes keep the order of `records`, so the index finds the id. If the second of three fails,
  // the answer is one item with the id of `records[1]`; successes add nothing.
  return outcomes.flatMap((outcome, index) =>
    outcome.status === 'rejected'
      ? { id: records[index]!.id, reason: errorText(outcome.reason, 'Gagal memproses penindakan masal') }
      : [],
  )
}

/** Closes many records with one action. Answers with those that failed; the others are read again in any case. */
export const useMassFollowUp = () => useWrite(followUp, ['violation'])

export const useSaveAchievement = (id?: string) =>
  useWrite(
    (record: NewAchievement) =>
      id ? kesiswaanApi.updatePrestasiSiswa(id, record) : kesiswaanApi.createPrestasiSiswa(record),
    ['achievement'],
    { done: id ? 'Prestasi berhasil diperbarui' : 'Prestasi berhasil dicatat' },
  )

export const useDeleteAchievement = () =>
  useWrite(({ id }: { id: string }) => kesiswaanApi.deletePrestasiSiswa(id), ['achievement'], {
    done: 'Prestasi berhasil dihapus',
    failed: 'Gagal menghapus prestasi',
  })
