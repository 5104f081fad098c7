/*
 * Offers the activity types as options labelled with their names.
 */
import { useQuery } from '@tanstack/react-query'

import { optionsOf, toOptions } from '@/core/records'

import { jenisKegiatanMasterApi } from './api'

/** The school's activity types, lessons among them. */
export const useJenisKegiatanMaster = () =>
  optionsOf(
    useQuery({
      queryKey: ['jenis-kegiatan'],
      // Called without arguments so that the default limit applies; passed directly, it would
      // receive the query's context as its params.
      queryFn: () => jenisKegiatanMasterApi.getAll(),
      select: (types) => toOptions(types, ({ nama }) => nama),
    }),
  )
