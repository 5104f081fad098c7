/*
 * Shows the counselling figures and a ring chart of students by risk level. The two come from
 * separate queries, so either can load or fail without the other. The early-warning entries are
 * reduced to a count per level here, and nothing else from them reaches the screen.
 */
import { useQuery } from '@tanstack/react-query'
import { BellRing, ClipboardList, HeartHandshake, Siren } from 'lucide-react'

import { told } from '@/dashboards/rules'
import { bpbkQueries } from '@/student-affairs/counselling/queries'
import { HubCard } from '@/ui/cards/Hub'
import { RingChart } from '@/ui/charts/RingChart'
import { Reading } from '@/ui/feedback/Feedback'

import { KepsekMetricGrid } from './KepsekMetricGrid'

/**
 * HIGH and CRITICAL share a slice: two of one and one of the other give 'Tinggi' 3. A code not
 * listed here is counted in no slice. `codes` is taken out before the rest of an entry is passed
 * to the chart.
 */
const levels = [
  { name: 'Rendah', codes: ['LOW'], color: 'text-emerald-solid' },
  { name: 'Sedang', codes: ['MEDIUM'], color: 'text-amber-solid' },
  { name: 'Tinggi', codes: ['HIGH', 'CRITICAL'], color: 'text-red-solid' },
]

/** Counts only: who is counselled about what stays with the counsellors. */
export default function KepsekBkTab() {
  const [read, risks] = [useQuery(bpbkQueries.stats()), useQuery(bpbkQueries.earlyWarning())]
  // Undefined until the query has data, hence the `?.` on each figure.
  const stats = read.data
  // Three cases follow. Null hides the whole card, undefined means no data yet and shows the state
  // of the query, and a list draws the chart. An empty list is truthy, so it still draws the
  // chart, with every slice at 0.
  const atRisk = risks.data
  return (
    <>
      <KepsekMetricGrid
        reads={[read]}
        items={[
          { label: 'Kasus Aktif', value: told(stats?.activeCasesCount, ' Kasus'), icon: ClipboardList, color: 'amber' },
          {
            label: 'Konseling Berjalan',
            value: told(stats?.activeCounselingCount, ' Sesi'),
            icon: HeartHandshake,
            color: 'emerald',
          },
          {
            label: 'Pemanggilan Orang Tua',
            value: told(stats?.pendingCallsCount, ' Menunggu'),
            icon: BellRing,
            color: 'blue',
          },
          { label: 'Siswa Kritis', value: told(stats?.criticalStudentsCount, ' Siswa'), icon: Siren, color: 'rose' },
        ]}
      />
      {atRisk !== null && (
        <HubCard title="Sebaran Risiko Siswa dalam Pantauan">
          {atRisk ? (
            <RingChart
              title="Sebaran risiko"
              caption="Siswa"
              slices={levels.map(({ codes, ...level }) => ({
                ...level,
                value: atRisk.filter(({ riskLevel }) => codes.includes(riskLevel)).length,
              }))}
            />
          ) : (
            <Reading query={risks} name="Sebaran risiko" />
          )}
        </HubCard>
      )}
    </>
  )
}
