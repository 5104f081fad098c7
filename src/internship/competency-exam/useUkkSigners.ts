/*
 * Works out who signs a competency exam's papers in a given school year. Both hooks pass the year
 * through `useOtherYear` and hand the result to their reads, so that people and year stay
 * together. The principal comes from the print signers alone, while the full set is resolved from
 * three reads at once.
 */
import { useQuery } from '@tanstack/react-query'

import { strukturQueries } from '@/academic/organisation/queries'
import { academicQueries } from '@/academic/queries'
import { useLiveQuery } from '@/core/live'
import { resolveUkkSigners } from '@/internship/signers/resolve'
import { useOtherYear } from '@/internship/signers/useSigners'
import { useDocumentSigners } from '@/print/signers/useDocumentSigners'

/** Who signs the exam's papers for the school. */
export function useExamPrincipal(tahun: string) {
  const { kepsek } = useDocumentSigners({ tahunPelajaranId: useOtherYear(tahun) })
  return { name: kepsek.personName ?? '', nip: kepsek.nip ?? '' }
}

/** Who signs the exam's papers. Whom no source names signs under the bare title. */
export function useUkkSigners(jurusanId: string, jurusanNama: string, year?: string) {
  const tahun_pelajaran_id = useOtherYear(year)
  const tree = useLiveQuery(strukturQueries.holders(tahun_pelajaran_id))
  const positions = useQuery(strukturQueries.posts(tahun_pelajaran_id))
  const profile = useQuery(academicQueries.sekolah(tahun_pelajaran_id))
  // An entry stays undefined until its read has answered, so the names can still change while
  // `isLoading` is true.
  const sources = { tree: tree.data, positions: positions.data, profile: profile.data }
  return {
    ...resolveUkkSigners({ ...sources, isOtherYear: !!tahun_pelajaran_id }, jurusanId, jurusanNama),
    isLoading: tree.isLoading || positions.isLoading || profile.isLoading,
    isError: false,
    refetch: tree.refetch,
  }
}
