import { queryOptions, skipToken } from '@tanstack/react-query'

import { cache } from '@/core/cache'
import { present } from '@/core/records'
import { orNull } from '@/core/request'

import * as api from './api'
import type { PlenoCandidate, PlenoClass, PlenoRombel } from './rules'

/** Why the council did not simply promote somebody stands in the dossier. */
const withReason = (id: string) => async (one: PlenoCandidate) => {
  const isKnown = !one.keputusan_akhir || one.keputusan_akhir === 'NAIK' || one.alasan_keputusan !== undefined
  if (isKnown) return one
  // Whoever has left since may have none: the record of all the others is printed nevertheless.
  const dossier = await api.getPlenoDossier(id, one.siswa_id).catch(orNull)
  return { ...one, ...present(dossier?.decision) }
}

export const plenoQueries = {
  sessions: () => queryOptions({ queryKey: ['pleno', 'list'], queryFn: () => api.getPlenoSessions() }),
  session: (id: string) =>
    queryOptions({
      queryKey: ['pleno', id],
      queryFn: () => api.getPlenoSession(id),
      meta: { shows: ['surat-keluar'] }, // the record is signed there
    }),
  rombels: (id: string) => queryOptions({ queryKey: ['pleno', id, 'rombels'], queryFn: () => api.getPlenoRombels(id) }),
  attendance: (id: string) =>
    queryOptions({ queryKey: ['pleno', id, 'attendance'], queryFn: () => api.getPlenoAttendance(id) }),
  minutes: (id: string) => queryOptions({ queryKey: ['pleno', id, 'minutes'], queryFn: () => api.getPlenoMinutes(id) }),
  candidates: (id: string, rombel?: string) =>
    queryOptions({
      queryKey: ['pleno', id, 'candidates', rombel],
      queryFn: rombel ? () => api.getPlenoCandidates(id, rombel) : skipToken,
    }),
  /** Of all classes, for what is said of the whole meeting. */
  classes: (id: string, rombels: PlenoRombel[]) =>
    queryOptions({
      queryKey: ['pleno', id, 'classes', rombels.map((one) => one.id)],
      queryFn: () =>
        Promise.all(
          rombels.map(async (one): Promise<PlenoClass> => ({
            rombel: one.Kelas?.nama_kelas ?? '',
            candidates: await api.getPlenoCandidates(id, one.id),
          })),
        ),
    }),
  /** The same for the official record, which gives the reasons. */
  verdicts: (id: string, rombels: PlenoRombel[]) =>
    queryOptions({
      queryKey: ['pleno', id, 'verdicts', rombels.map((one) => one.id)],
      queryFn: async () => {
        const classes = await cache.fetchQuery(plenoQueries.classes(id, rombels))
        return Promise.all(
          classes.map(async ({ rombel, candidates }): Promise<PlenoClass> => ({
            rombel,
            candidates: await Promise.all(candidates.map(withReason(id))),
          })),
        )
      },
    }),
  /** Never kept: a decision is saved only over the one that was just read. */
  dossier: (id: string, siswa: string) =>
    queryOptions({
      queryKey: ['pleno', id, 'dossier', siswa],
      queryFn: () => api.getPlenoDossier(id, siswa),
      gcTime: 0,
    }),
}
