import { queryOptions } from '@tanstack/react-query'

import { getNisGenerationPlan } from '@/students/api'
import { fetchSiswaList } from '@/students/identity/api'
import { siswaListQuery } from '@/students/identity/queries'
import { siswaQueries } from '@/students/queries'

export const registerQueries = { list: siswaListQuery, whole: siswaQueries.whole }

// Both are read anew whenever their dialog opens: a check of yesterday's records is none.

export const studentsToCheckQuery = () =>
  queryOptions({
    queryKey: ['siswa', 'to-check'],
    queryFn: async () => (await fetchSiswaList({ page: 1, limit: 5000, status: 'AKTIF' })).rows,
    gcTime: 0,
  })

export const nisPlanQuery = () =>
  queryOptions({
    queryKey: ['siswa', 'nis-plan'],
    queryFn: getNisGenerationPlan,
    gcTime: 0,
  })
