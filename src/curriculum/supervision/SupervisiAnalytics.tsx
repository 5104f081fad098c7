/*
 * Reads the supervision analytics and draws two cards, the spread of scores and the averages per
 * subject. Until there is data, Reading receives the query itself and takes the place of both.
 */
import { useQuery } from '@tanstack/react-query'

import { HubCard } from '@/ui/cards/Hub'
import { BarList } from '@/ui/charts/BarList'
import { ColumnChart } from '@/ui/charts/ColumnChart'
import { Reading } from '@/ui/feedback/Feedback'

import { supervisiQueries } from './queries'

export function SupervisiAnalytics() {
  const analytics = useQuery(supervisiQueries.analytics())
  if (!analytics.data) return <Reading query={analytics} name="Analitik supervisi" />
  // The empty lists stand in where the reply leaves a list undefined, though not where it sends
  // null. Missing figures become dashes in the subtitle, while a 0 stays a 0.
  const { total, selesai, rata_rata, sebaran = [], per_mapel = [] } = analytics.data
  return (
    <div className="grid items-start gap-3 xl:grid-cols-2">
      <HubCard
        title="Sebaran Nilai"
        subtitle={`${selesai ?? '-'} dari ${total ?? '-'} supervisi selesai · rata-rata ${rata_rata ?? '-'}`}
      >
        <ColumnChart title="Sebaran nilai observasi" bars={sebaran} />
      </HubCard>
      <HubCard title="Rata-rata per Mata Pelajaran">
        <BarList title="Rata-rata nilai per mata pelajaran" bars={per_mapel} max={100} limit={75} />
      </HubCard>
    </div>
  )
}
