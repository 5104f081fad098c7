import { useQuery } from '@tanstack/react-query'

import { HubCard } from '@/ui/cards/Hub'
import { BarList } from '@/ui/charts/BarList'
import { ColumnChart } from '@/ui/charts/ColumnChart'
import { Reading } from '@/ui/feedback/Feedback'

import { supervisiQueries } from './queries'
import { analysisOf, type SupervisiRecord } from './rules'

/** Figures that the school does not tell are worked out of the visits. */
export function SupervisiAnalytics({ isReader }: { isReader: (visit: SupervisiRecord) => boolean }) {
  const analytics = useQuery(supervisiQueries.analytics())
  const isTold = !!analytics.data?.sebaran
  const visits = useQuery({ ...supervisiQueries.list({}), enabled: analytics.isSuccess && !isTold })
  const figures = isTold ? analytics.data : visits.data && analysisOf(visits.data.filter(isReader))
  if (!figures) return <Reading query={analytics.isSuccess ? visits : analytics} name="Analitik supervisi" />
  const { total, selesai, rata_rata, sebaran = [], per_mapel = [] } = figures
  return (
    <div className="grid items-start gap-3 xl:grid-cols-2">
      <HubCard
        title="Sebaran Nilai"
        subtitle={`${selesai} dari ${total} supervisi selesai · rata-rata ${rata_rata ?? '-'}`}
      >
        <ColumnChart title="Sebaran nilai observasi" bars={sebaran} />
      </HubCard>
      <HubCard title="Rata-rata per Mata Pelajaran">
        <BarList title="Rata-rata nilai per mata pelajaran" bars={per_mapel} max={100} limit={75} />
      </HubCard>
    </div>
  )
}
