/*
 * Describes how the job board's data is read and under which cache keys. Each key starts with the
 * kind of record it holds, and `meta.shows` names further kinds whose data appears in the result.
 * The full lists are gathered through allPages, while the desk combines four small reads into one
 * set of figures. The write hooks reuse the applications query to look up an applicant's current
 * step.
 */
import { queryOptions, useQuery } from '@tanstack/react-query'

import { cache } from '@/core/cache'
import { allPages } from '@/core/lists'
import { percentText } from '@/core/percent'
import { optionsOf, toOptions } from '@/core/records'
import { orNone } from '@/core/request'
import { dashboardApi } from '@/dashboards/api'
import { hubinApi } from '@/internship/api'
import { mitraQueries } from '@/internship/partners/queries'
import { newestFirst } from '@/internship/rules'

import type {
  BkkCounts,
  BkkDashboardStats,
  Lamaran,
  LamaranTimelineEntry,
  Lowongan,
  TefaOrder,
  TracerStats,
  TracerStudyEntry,
} from './rules'

const limit = 200

/** The four reads may fail one by one; `isComplete` tells whether any has. */
async function readDeskStats(): Promise<BkkDashboardStats> {
  // A failed read becomes undefined, so Promise.all does not reject because of it. A null answer
  // from the tracer stays null and is not counted as a failure by `isComplete`.
  const nothing = () => undefined
  const answers = await Promise.all([
    dashboardApi.getBkkStats<BkkCounts>().catch(nothing),
    hubinApi.getTracerStats<TracerStats | null>().catch(nothing),
    hubinApi.getLowongan<Lowongan>({ limit: 5 }).catch(nothing),
    hubinApi.getMitra({ limit: 1 }).catch(nothing),
  ])
  const [counts, tracer, jobs, partners] = answers
  // The figures keep "not read" apart from "nothing there": if the counts fail, total_applicants
  // is undefined, but if they arrive with null in that field it is 0. The number of partners falls
  // back to the total of the partner list, which is why that read asks for a single row.
  return {
    active_jobs: counts?.active_jobs ?? jobs?.rows.length,
    total_applicants: counts && (counts.total_applicants ?? 0),
    pending_interviews: counts && (counts.pending_interviews ?? 0),
    total_mitra: counts?.total_mitra ?? partners?.total,
    tracer_absorbed_pct: typeof tracer?.serapan_persen === 'number' ? percentText(tracer.serapan_persen) : undefined,
    alumni_working: tracer?.persen_bekerja,
    alumni_studying: tracer?.persen_kuliah,
    alumni_entrepreneur: tracer?.persen_wirausaha,
    alumni_seeking: tracer?.persen_mencari,
    recent_jobs: jobs?.rows,
    isComplete: !answers.includes(undefined),
  }
}

async function readOrders() {
  // The orders are essential, so their failure rejects the query. A failure to read the partners
  // is handed to orNone instead, and an order without a matching partner simply has no mitra_nama.
  const orders = await allPages(hubinApi.getTefaOrders<TefaOrder>)
  const partners = await cache.fetchQuery(mitraQueries.whole()).catch(orNone)
  return orders.map((order) => ({ ...order, mitra_nama: partners.find(({ id }) => id === order.mitra_id)?.nama }))
}

export const careerQueries = {
  vacancies: () =>
    queryOptions({
      queryKey: ['hubin-lowongan', 'whole'],
      queryFn: () => allPages(hubinApi.getLowongan<Lowongan>),
    }),
  /** A student is answered only their own. */
  applications: () =>
    queryOptions({
      queryKey: ['hubin-lamaran', 'whole'],
      queryFn: () => allPages(hubinApi.getLamaran<Lamaran>),
      meta: { shows: ['hubin-lowongan', 'siswa'] },
    }),
  // An empty id keeps the query idle, so a caller can use it before an application has been
  // picked.
  timeline: (id: string) =>
    queryOptions({
      queryKey: ['hubin-lamaran', 'timeline', id],
      queryFn: () => hubinApi.getLamaranTimeline<LamaranTimelineEntry>(id),
      enabled: !!id,
    }),
  tracer: () =>
    queryOptions({
      queryKey: ['hubin-tracer', 'whole'],
      queryFn: () => allPages(hubinApi.getTracerStudy<TracerStudyEntry>),
      meta: { shows: ['siswa'] },
    }),
  /** A graduate's own answers, if they may be read, the latest first. */
  ownTracer: () =>
    queryOptions({
      queryKey: ['hubin-tracer', 'own'],
      // Sorting waits until all pages are in, and toSorted returns a new array. Readers may take
      // the first element as the latest answer.
      queryFn: async () => {
        const answers = await allPages(hubinApi.getTracerStudy<TracerStudyEntry>).catch(orNone)
        return answers.toSorted((a, b) => newestFirst(a.created_at, b.created_at))
      },
    }),
  tracerStats: () =>
    queryOptions({
      queryKey: ['hubin-tracer', 'stats'],
      // A null answer becomes an empty object, so readers can take fields without a check. Unlike
      // in the desk's figures, a failed read is an error here.
      queryFn: async (): Promise<TracerStats> => (await hubinApi.getTracerStats<TracerStats | null>()) ?? {},
    }),
  orders: () =>
    queryOptions({
      queryKey: ['hubin-tefa', 'whole'],
      queryFn: readOrders,
      meta: { shows: ['mitra'] },
    }),
  // Stays fresh for 300,000 ms, which is five minutes.
  desk: () =>
    queryOptions({
      queryKey: ['bkk-dashboard', 'stats'],
      queryFn: readDeskStats,
      meta: { shows: ['hubin-lowongan', 'hubin-lamaran', 'hubin-tracer', 'mitra'] },
      staleTime: 300_000,
    }),
}

/**
 * The status is part of the key, so the options for each status are cached apart.
 */
export const useBkkLowonganOptions = (status = 'BUKA') =>
  optionsOf(
    useQuery({
      queryKey: ['hubin-lowongan', 'options', status],
      queryFn: () => hubinApi.getLowongan<Lowongan>({ status, limit }),
      // Runs on the cached page of rows, so the cache keeps whole vacancies while the caller gets
      // options labelled with position and company.
      select: ({ rows }) => toOptions(rows, (job) => `${job.judul_posisi} — ${job.perusahaan_nama}`),
      staleTime: 300_000,
    }),
  )
