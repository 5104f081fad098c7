/*
 * Shows what was recorded for one child on one day and lets the parent step from day to day. The
 * chosen day drives the query, and the query's result is handed to the timeline. The timeline
 * takes the query itself and not a date, so it can be placed wherever a tracking query is at hand.
 */
import type { UseQueryResult } from '@tanstack/react-query'

import { addDays } from '@/core/days'
import { useChosen } from '@/core/useToday'
import { Badge } from '@/ui/feedback/Badge'

import { dateAt, dayAt, timeAt } from './clock'
import { Loaded, Nothing, Panel, ParentPage, Stepper } from './ParentPage'
import { useTracking } from './queries'
import type { ParentChild, ParentDailyTracking } from './rules'

export function ParentTrackingHarian({ child }: { child: ParentChild }) {
  // Today at the child's school, which may differ from the phone's date. Days are strings like
  // 2026-12-26, so comparing them as text also orders them by date.
  const today = dayAt(child)
  const [day, setDay] = useChosen(today)
  const tracking = useTracking(child.siswa_id, day)
  return (
    <ParentPage title="Tracking Harian" toPrevious>
      <Stepper unit="Hari" isLast={day >= today} onStep={(by) => setDay(addDays(day, by))}>
        {dateAt(child, day, { weekday: 'long' })}
        {day === today && <p className="text-xs font-medium text-work-ink">Hari Ini</p>}
      </Stepper>
      <Panel>
        <DayTimeline child={child} tracking={tracking} />
      </Panel>
    </ParentPage>
  )
}

/**
 * Pairs the badge's variant with the class of the dot on the line. The last entry serves statuses
 * that have no look of their own.
 */
const looks = {
  HADIR: ['green', 'bg-green-solid'],
  TERLAMBAT: ['orange', 'bg-orange-solid'],
  PULANG: ['blue', 'bg-blue-solid'],
  other: ['neutral', 'bg-neutral'],
} as const

/**
 * An answer without activities gets a sentence in place of an empty list. A line with a timestamp
 * shows the time in the child's zone, with 06.45 turned into 06:45; one without shows its waktu as
 * it came.
 */
export const DayTimeline = ({
  child,
  tracking,
}: {
  child: ParentChild
  tracking: UseQueryResult<ParentDailyTracking>
}) => (
  <Loaded query={tracking} failed="Gagal memuat data tracking harian.">
    {({ kegiatan }) =>
      kegiatan.length ? (
        <ol className="ml-1.5 grid grid-cols-1 gap-4 border-l">
          {kegiatan.map(({ jenis_kegiatan, status, timestamp, waktu }, n) => {
            // The cast only quiets the type checker. A status such as IZIN finds nothing here and
            // falls back to the neutral look.
            const [colour, dot] = looks[status as keyof typeof looks] ?? looks.other
            return (
              <li key={n} className="flex items-start gap-3">
                <span className={`mt-1.5 -ml-1.5 size-3 shrink-0 rounded-full ${dot}`} />
                <div className="min-w-0 grow">
                  <p className="font-medium">{jenis_kegiatan}</p>
                  <p className="text-sm text-muted">{timestamp ? timeAt(child, timestamp).replace('.', ':') : waktu}</p>
                </div>
                <Badge variant={colour}>{status}</Badge>
              </li>
            )
          })}
        </ol>
      ) : (
        <Nothing>Tidak ada aktivitas tercatat</Nothing>
      )
    }
  </Loaded>
)
