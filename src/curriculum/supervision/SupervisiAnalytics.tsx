import { useQuery } from '@tanstack/react-query'

import { present } from '@/core/records'
import { HubCard } from '@/ui/cards/Hub'
import { BarList } from '@/ui/charts/BarList'
import { ColumnChart } from '@/ui/charts/ColumnChart'
import { Reading } from '@/ui/feedback/Feedback'

import { supervisiQueries } from './queries'
import { analysisOf, type SupervisiRecord } from './rules'

/** Where the server's answer has other fields, the visits themselves tell. */
export function SupervisiAnalytics({ isReader }: { isReader: (visit: SupervisiRecord) => boolean }) {
  const analytics = useQuery(supervisiQueries.analytics())
  const isTold = !!analytics.data?.sebaran
  const visits = useQuery({ ...supervisiQueries.list({}), enabled: analytics.isSuccess && !isTold })
  const awaited = [analytics, visits].find(({ isSuccess }) => !isSuccess)
  if (awaited && !isTold) return <Reading query={awaited} name="Analitik supervisi" />
  const own = visits.data && analysisOf(visits.data.filter(isReader))
  const { total, selesai, rata_rata, sebaran = [], per_mapel = [] } = { ...own, ...present(analytics.data) }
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
