/*
 * Finds the sessions a teacher watches over. The scope is settled first, from the active event or
 * else from the current period; it then limits the requests for sessions, whose answer is filtered
 * once more here.
 */
import { semesterQueries, tahunPelajaranQueries } from '@/academic/periods/queries'
import { cache } from '@/core/cache'
import { cbtApi } from '@/exams/api'
import { eventIdOf, isProctorOf, resolveCbtEventPeriod } from '@/exams/rules'

/** An event names its own year, and needs no semester. */
async function currentScope() {
  // Key and stale time equal those of `cbtQueries.events()`, so both share one cached answer.
  const summary = await cache.fetchQuery({
    queryKey: ['event-ujian', 'summary'],
    queryFn: cbtApi.getEventsSummary,
    staleTime: 30_000,
  })
  const event = summary.active_event
  if (event) return { tahun_pelajaran_id: event.tahun_pelajaran_id, event_id: event.id }
  const [years, allSemesters] = await Promise.all([
    cache.fetchQuery(tahunPelajaranQueries.whole()),
    cache.fetchQuery(semesterQueries.whole()),
  ])
  const { effectiveTpId, effectiveSemId } = resolveCbtEventPeriod({
    activeTp: years.find(({ is_active }) => is_active),
    allSemesters,
  })
  return { tahun_pelajaran_id: effectiveTpId, semester_id: effectiveSemId }
}

export async function watchedSessions(guruId: string) {
  const filter = { limit: 500, ...(await currentScope()) }
  const asProctor = await cbtApi.getJadwalList({ ...filter, pengawas_guru_id: guruId })
  // The second request is sent only if the first finds nothing. Its answer, too, must pass
  // `isProctorOf` below.
  const found = asProctor.length ? asProctor : await cbtApi.getJadwalList({ ...filter, guru_id: guruId })
  return found.filter((jadwal) => !filter.event_id || eventIdOf(jadwal) === filter.event_id).filter(isProctorOf(guruId))
}
