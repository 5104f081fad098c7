/*
 * Builds the subject queries and a hook that offers subjects as options for a select.
 */
import { useQuery } from '@tanstack/react-query'

import { optionsOf, recordQueries, toOptions } from '@/core/records'

import { mapelApi } from './api'
import { mapelLabel } from './rules'

export const mapelQueries = recordQueries('mapel', mapelApi)

type Choice = { kelompok?: string; tingkat?: number | string | null; kelasId?: string; enabled?: boolean }

export const useMapelOptions = ({ kelompok, tingkat, kelasId, enabled = true }: Choice = {}) =>
  optionsOf(
    useQuery({
      ...mapelQueries.whole({ kelas_id: kelasId }),
      enabled,
      // Group and grade are filtered here, outside the query's arguments; only `kelasId` goes into
      // those. A subject without a grade passes for each grade, and `Number` lets '10' match 10.
      select: (rows) => {
        const isOffered = (mapel: (typeof rows)[number]) =>
          (!kelompok || mapel.kelompok === kelompok) &&
          (!tingkat || mapel.tingkat === null || mapel.tingkat === Number(tingkat))
        return toOptions(rows.filter(isOffered), mapelLabel)
      },
    }),
  )
