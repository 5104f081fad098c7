/*
 * Works out which colleagues a bank is shared with, by reading the assignments of its subject and
 * semester and passing them to a shared rule. The hook can be used alone; the dialog lists its
 * result.
 */
import { useQuery } from '@tanstack/react-query'

import { getSharedWithTeachers } from '@/exams/bank-duties/rules'
import type { BankSoal } from '@/exams/rules'
import { guruMapelQueries } from '@/teachers/assignments/queries'
import { Modal } from '@/ui/dialog/Modal'
import { Reading } from '@/ui/feedback/Feedback'

/**
 * May be called before there is a bank: the query then stays off and the rule gets an empty list.
 * A null semester becomes undefined, leaving it without a value in the filter.
 */
export function useRecipients(bank: BankSoal | undefined, guruId: string, tingkat = 0) {
  const filter = { mapel_id: bank?.mapel_id, semester_id: bank?.semester_id ?? undefined }
  const query = useQuery({ ...guruMapelQueries.list(filter), enabled: !!bank })
  return {
    query,
    teachers: getSharedWithTeachers({ mapelId: bank?.mapel_id ?? '', tingkat }, bank, guruId, query.data ?? []),
  }
}

/** The colleagues with whom a bank is shared. */
export function Recipients({ bank, guruId, onClose }: { bank: BankSoal; guruId: string; onClose: () => void }) {
  const { query, teachers } = useRecipients(bank, guruId)
  // The sentence for an empty list needs loaded data, so a pending or failed read is not shown as
  // "not shared".
  return (
    <Modal title="Rekan Penerima" description={bank.judul} onClose={onClose}>
      {!query.data ? (
        <Reading query={query} name="Rekan penerima" />
      ) : (
        <ul className="divide-y">
          {!teachers.length && <li className="text-muted">Naskah ini belum dibagikan kepada rekan guru.</li>}
          {teachers.map(({ id, nama, isSelf, kelasNames }) => (
            <li key={id} className="py-2">
              {nama} {isSelf && '(Anda)'}
              <p className="text-sm text-muted">{kelasNames.join(', ')}</p>
            </li>
          ))}
        </ul>
      )}
    </Modal>
  )
}
