/*
 * Builds the TanStack Query options for the ceremony roster, its candidates and its WhatsApp
 * settings, pairing each cache key with the call that fills it. Query keys match element by
 * element, so a refresh of `pembina-upacara` leaves the `pembina-upacara-wa` entries alone.
 */
import { queryOptions } from '@tanstack/react-query'

import { pembinaUpacaraApi } from './api'
import type { CeremonyFilter } from './ceremonies'

export const pembinaUpacaraQueries = {
  // The filter is part of the key, so each distinct filter has its own cached list, fresh for five
  // minutes.
  list: (filter: CeremonyFilter = {}) =>
    queryOptions({
      queryKey: ['pembina-upacara', 'list', filter],
      meta: { shows: ['guru', 'kelas'] },
      queryFn: () => pembinaUpacaraApi.getAll(filter),
      staleTime: 300_000,
    }),
  /** Read anew for each rotation. */
  candidates: (tahun_pelajaran_id: string, semester_id: string) =>
    queryOptions({
      queryKey: ['struktur', 'ceremony-candidates', tahun_pelajaran_id, semester_id],
      queryFn: () => pembinaUpacaraApi.getCandidateGroups({ tahun_pelajaran_id, semester_id }),
      staleTime: 0,
    }),
  waConfig: () =>
    queryOptions({ queryKey: ['pembina-upacara-wa', 'config'], queryFn: pembinaUpacaraApi.getWaConfig, staleTime: 0 }),
  waGroups: () =>
    queryOptions({ queryKey: ['pembina-upacara-wa', 'groups'], queryFn: () => pembinaUpacaraApi.getWaGroups() }),
}
