/*
 * Lists Dhuha attendance meeting by meeting, in the reverse of the order in which the server sends
 * the trend.
 */
import { useQuery } from '@tanstack/react-query'

import { HubCard } from '@/ui/cards/Hub'
import { Reading } from '@/ui/feedback/Feedback'

import { allMeetings, programmeQueries } from './queries'
import type { MeetingIds } from './rules'
import { TrendTable } from './TrendTable'

export default function DhuhaStatistikTab({ jadwalKegiatanId }: Pick<MeetingIds, 'jadwalKegiatanId'>) {
  // allMeetings is spread last and wins over an equal key. The trend is reversed with toReversed,
  // which copies; reversing in place would alter the cached answer.
  const stats = useQuery(programmeQueries.stats('dhuha', { jadwal_kegiatan_id: jadwalKegiatanId, ...allMeetings }))
  return (
    <HubCard title="Kehadiran Jamaah per Pertemuan" noPadding>
      {stats.data ? (
        <TrendTable programme="dhuha" meetings={stats.data.trend.toReversed()} />
      ) : (
        <Reading query={stats} name="Statistik" />
      )}
    </HubCard>
  )
}
