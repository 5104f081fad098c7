/*
 * Gathers four live reads and hands their results to the cards of the desk. Three reads follow the
 * chosen period, while the fourth feeds the chart of the calendar year. When one of them has
 * nothing to show and is not fetching, a single message replaces the care, trend and class cards;
 * today's widgets stay, since they take nothing from these reads.
 */
import { useState } from 'react'

import { useSemesterOptions } from '@/academic/periods/queries'
import { useLiveQuery } from '@/core/live'
import { getTenantToday } from '@/core/time'
import { NoPeriod } from '@/pickers/period/NoPeriod'
import { kesiswaanQueries } from '@/student-affairs/queries'
import { HubCard } from '@/ui/cards/Hub'
import { Reading } from '@/ui/feedback/Feedback'

import CareSpotlightSection, { type SpotlightTab } from './CareSpotlightSection'
import { KesiswaanTodayWidgets } from './KesiswaanTodayWidgets'
import { MonthlyTrendChart } from './MonthlyTrendChart'
import type { Period } from './queries'
import { RombelDisiplinCard } from './RombelDisiplinCard'
import { careList, trendOf } from './rules'

type Props = { period: Period; onViolations: (siswaId?: string) => void; refetchInterval?: number }

/** Today at the duty desk, and the discipline of a semester. */
export default function Overview({ period, onViolations, refetchInterval }: Props) {
  const [tab, setTab] = useState<SpotlightTab>('violations')
  // Only its loading state is used: the request to choose a period waits until the semester
  // options have loaded.
  const semesters = useSemesterOptions()
  // An empty semester id switches the period's reads off. It is spread last into each of them, so
  // it wins over the same settings in the query options.
  const when = { enabled: !!period.semester_id, refetchInterval }
  const violations = useLiveQuery({ ...kesiswaanQueries.pelanggaran.whole(period), ...when })
  const analytics = useLiveQuery({ ...kesiswaanQueries.analytics(period), ...when })
  const leaders = useLiveQuery({ ...kesiswaanQueries.leaderboard({ ...period, limit: 10 }), ...when })
  // The chart shows the calendar year, whatever the period.
  const year = useLiveQuery({ ...kesiswaanQueries.analytics(), refetchInterval })
  // Empty until the year's read arrives. The leading 0 in `Math.max` below then gives 0 instead of
  // -Infinity.
  const trend = year.data ? trendOf(year.data, getTenantToday()) : []
  // Without a semester the first three are never asked: then the reason is shown in their place.
  const failed = [violations, analytics, leaders, year].find(({ data, isFetching }) => !data && !isFetching)
  // One failed read hides the results of the others too, because an empty list in its place would
  // look like good discipline. A refetch that fails while earlier data is still held does not
  // count.
  return (
    <div className="grid grid-cols-1 gap-2 lg:grid-cols-2 lg:gap-3">
      <KesiswaanTodayWidgets />
      {failed ? (
        <HubCard className="col-span-full">
          <Reading
            query={failed}
            name="Data kedisiplinan"
            loading={
              period.semester_id || semesters.isLoading ? undefined : (
                <NoPeriod title="Pilih tahun pelajaran dan semester" />
              )
            }
          />
        </HubCard>
      ) : (
        <>
          <CareSpotlightSection
            spotlightTab={tab}
            setSpotlightTab={setTab}
            careStudents={careList(violations.data ?? [])}
            leaderboardData={leaders.data ?? []}
            isLoading={!violations.data}
            isLoadingLeaderboard={!leaders.data}
            onNavigateToPelanggaran={onViolations}
          />
          <MonthlyTrendChart
            monthlyTrend={trend}
            maxCases={Math.max(0, ...trend.map(({ total_kasus }) => total_kasus))}
            isLoadingAnalytics={!year.data}
          />
          {violations.data && analytics.data && (
            <RombelDisiplinCard violations={violations.data} analytics={analytics.data} />
          )}
        </>
      )}
    </div>
  )
}
