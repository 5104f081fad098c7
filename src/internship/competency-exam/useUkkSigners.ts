import { useQuery } from '@tanstack/react-query'

import { strukturQueries } from '@/academic/organisation/queries'
import { tahunPelajaranQueries } from '@/academic/periods/queries'
import { academicQueries } from '@/academic/queries'
import { useLiveQuery } from '@/core/live'
import { resolveUkkSigners } from '@/internship/signers/rules'
import { useDocumentSigners, useSignersRead } from '@/print/signers/useDocumentSigners'

/** The school year of an exam that is over: its papers are signed by those who held the posts then. */
function usePastYear(tahun?: string) {
  const years = useQuery(tahunPelajaranQueries.whole())
  useSignersRead(years)
  return years.data?.find((year) => year.tahun === tahun && !year.is_active)?.id
}

/** Who signs the exam's papers for the school. */
export function useExamPrincipal(tahun: string) {
  const { kepsek } = useDocumentSigners({ tahunPelajaranId: usePastYear(tahun) })
  return { name: kepsek.personName ?? '', nip: kepsek.nip ?? '' }
}

/** Who signs the exam's papers. Whom no source names signs under the bare title. */
export function useUkkSigners(jurusanId: string, jurusanNama: string, year?: string) {
  const tahun_pelajaran_id = usePastYear(year)
  const tree = useLiveQuery(strukturQueries.tree(tahun_pelajaran_id))
  const positions = useQuery(strukturQueries.units({ is_active: true, tahun_pelajaran_id }))
  const profile = useQuery(academicQueries.sekolah())
  const sources = { tree: tree.data, positions: positions.data, profile: profile.data }
  return {
    ...resolveUkkSigners({ ...sources, isOtherYear: !!tahun_pelajaran_id }, jurusanId, jurusanNama),
    isLoading: tree.isLoading || positions.isLoading || profile.isLoading,
    isError: false,
    refetch: tree.refetch,
  }
}
