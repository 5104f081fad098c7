import { keepPreviousData, queryOptions, useQuery } from '@tanstack/react-query'

import { allPages } from '@/core/lists'
import { optionsOf, toOptions } from '@/core/records'
import { hubinApi } from '@/internship/api'

import type { MitraFilter } from './api'
import { computeMouStats, mitraLabel, withPlaces, type MouStats } from './rules'

const countsInterns = { shows: ['penempatan-pkl'] } as const

export const mitraQueries = {
  /** The first that are found: the others are reached by searching. */
  found: (search = '') =>
    queryOptions({
      queryKey: ['mitra', 'found', search],
      queryFn: async () => (await hubinApi.getMitra({ limit: 200, search })).rows,
      meta: countsInterns,
      placeholderData: keepPreviousData,
      staleTime: 600_000,
    }),
  /** Their places as they are taken from now on, or in the period that is planned. */
  whole: (period: Pick<MitraFilter, 'tanggal_mulai' | 'tanggal_selesai'> = {}) =>
    queryOptions({
      queryKey: ['mitra', 'whole', period],
      queryFn: () => allPages((paging) => hubinApi.getMitra({ ...period, ...paging })),
      meta: countsInterns,
      placeholderData: keepPreviousData,
    }),
  /** The same with its counts, for the register, where it is searched, filtered and sorted. */
  register: () =>
    queryOptions({
      queryKey: ['mitra', 'register'],
      queryFn: async () => {
        let stats: Partial<MouStats> | null | undefined
        const rows = await allPages(async (paging) => {
          const answer = await hubinApi.getMitra(paging)
          stats ??= answer.stats
          return answer
        })
        return { rows, stats: computeMouStats(stats, rows) }
      },
      meta: countsInterns,
    }),
  /** The latest first. */
  agreements: (mitraId: string) =>
    queryOptions({
      queryKey: ['mitra', 'agreements', mitraId],
      queryFn: async () => {
        const all = await hubinApi.getMoUHistory(mitraId)
        return all.toSorted((a, b) => b.mou_tanggal_berakhir.localeCompare(a.mou_tanggal_berakhir))
      },
    }),
}

export const useDudiOptions = ({ search = '', enabled = true } = {}) =>
  optionsOf(
    useQuery({
      ...mitraQueries.found(search),
      enabled,
      select: (partners) => toOptions(partners.map(withPlaces), mitraLabel),
    }),
  )

/** Every partner by its name alone, where its places for interns do not matter. */
export const usePartnerNames = () =>
  optionsOf(useQuery({ ...mitraQueries.whole(), select: (partners) => toOptions(partners, ({ nama }) => nama) }))
