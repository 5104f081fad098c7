import { queryOptions, useQuery } from '@tanstack/react-query'

import { optionsOf, toOptions } from '@/core/records'

import { sarprasApi } from './api'
import { ruanganLabel } from './rules'

const ruanganQueries = {
  whole: () => queryOptions({ queryKey: ['ruangan', 'whole'], queryFn: sarprasApi.getLocations, staleTime: 300_000 }),
}

/** A room without an id is chosen by its name. */
export const useRuanganOptions = () =>
  optionsOf(
    useQuery({
      ...ruanganQueries.whole(),
      select: (rooms) =>
        toOptions(
          rooms.map((room) => ({ ...room, id: room.id || room.nama_ruangan || room.nama_lokasi || '' })),
          ruanganLabel,
        ),
    }),
  )
