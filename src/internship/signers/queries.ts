import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'

import { strukturQueries } from '@/academic/organisation/queries'
import { academicQueries } from '@/academic/queries'
import { useLiveQuery } from '@/core/live'

import { resolvePklSigners } from './rules'

/**
 * Who signs internship papers. The arguments name the department whose head of programme is meant. A failed read is no
 * answer: its signers' names are left to be written in. A paper waits for the result with `useDocumentRead`.
 */
export function usePklMatriksSigners(unitId?: string | null, department?: string | null) {
  const tree = useLiveQuery(strukturQueries.tree())
  const positions = useQuery(strukturQueries.units({ is_active: true }))
  const profile = useQuery(academicQueries.sekolah())
  const signers = useMemo(
    () => resolvePklSigners({ tree: tree.data, positions: positions.data, profile: profile.data }, unitId, department),
    [tree.data, positions.data, profile.data, unitId, department],
  )
  const isLoading = tree.isLoading || positions.isLoading || profile.isLoading
  return { ...signers, isLoading, isError: false, refetch: tree.refetch }
}
