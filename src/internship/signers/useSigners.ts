import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'

import { strukturQueries } from '@/academic/organisation/queries'
import { tahunPelajaranQueries } from '@/academic/periods/queries'
import { signingDayIn } from '@/academic/periods/rules'
import { academicQueries } from '@/academic/queries'
import { useLiveQuery } from '@/core/live'
import { useSignersRead } from '@/print/signers/useDocumentSigners'

import { resolvePklSigners } from './resolve'

/** A school year that is not the active one, by its id or name. */
function useInactiveYear(year?: string | null) {
  const years = useQuery({ ...tahunPelajaranQueries.whole(), enabled: !!year })
  useSignersRead(years, !!year)
  return years.data?.find(({ id, tahun, is_active }) => [id, tahun].includes(year!) && !is_active)
}

/** Its id: those who held the posts then sign its papers. */
export const useOtherYear = (year?: string | null) => useInactiveYear(year)?.id

type Department = { id?: string | null; name?: string | null }

/**
 * Who signs a year's internship papers. The department is the one whose head of programme is meant. A failed read is no
 * answer: its signers' names are left to be written in. A paper waits for the result with `useDocumentRead`.
 */
export function usePklMatriksSigners({ id, name }: Department, year?: string | null) {
  const otherYear = useInactiveYear(year)
  const tahun_pelajaran_id = otherYear?.id
  const tree = useLiveQuery(strukturQueries.holders(tahun_pelajaran_id))
  const positions = useQuery(strukturQueries.posts(tahun_pelajaran_id))
  const profile = useQuery(academicQueries.sekolah(tahun_pelajaran_id))
  const signers = useMemo(
    () =>
      resolvePklSigners(
        { tree: tree.data, positions: positions.data, profile: profile.data, isOtherYear: !!tahun_pelajaran_id },
        id,
        name,
      ),
    [tree.data, positions.data, profile.data, tahun_pelajaran_id, id, name],
  )
  const isLoading = tree.isLoading || positions.isLoading || profile.isLoading
  return { ...signers, signingDay: signingDayIn(otherYear), isLoading, isError: false, refetch: tree.refetch }
}
