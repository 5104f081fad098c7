/*
 * Gives the name and NIP for a supervisor's signature, from the placement or else from the list of
 * teachers.
 */
import { useQuery } from '@tanstack/react-query'

import { DOTTED_NAME } from '@/internship/papers/parts'
import type { Penempatan } from '@/internship/placements/rules'
import { useDocumentRead } from '@/print/preview/readiness'
import { guruQueries } from '@/teachers/queries'

/** An intern's supervisor. Not every server tells the number within a placement. */
export function useSupervisorSigner({ Pembimbing, pembimbing_id }: Partial<Penempatan> = {}) {
  // The long list is read only if there is a supervisor whose NIP is missing; otherwise the paper
  // has nothing to wait for.
  const enabled = !!pembimbing_id && !Pembimbing?.nip
  const teachers = useQuery({ ...guruQueries.whole({ jenis_ptk: 'PENDIDIK', limit: 500 }), enabled })
  useDocumentRead('Daftar guru', teachers, { isOptional: true, enabled })
  return {
    personName: Pembimbing?.nama_guru || DOTTED_NAME,
    nip: Pembimbing?.nip || teachers.data?.find(({ id }) => id === pembimbing_id)?.nip,
  }
}
