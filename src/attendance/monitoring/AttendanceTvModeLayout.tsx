/*
 * Lays out the school's attendance for a large screen: date and clock, headline figures, a chart
 * of student statuses and the lesson feed. It fetches nothing itself but renders the day object
 * its parent already holds, while the clock hook makes it redraw between data updates.
 */
import { formatPukul } from '@/core/dates'
import { dayText, formatTenantTime, getTimezoneLabel } from '@/core/time'
import { useNow } from '@/core/useNow'
import { TvModeToggle } from '@/navigation/embeds'
import { ColumnChart } from '@/ui/charts/ColumnChart'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Reading } from '@/ui/feedback/Feedback'

import { KbmFeedPanel } from './AttendanceDashboardComponents'
import { schoolBars, type SchoolAttendance } from './useSchoolAttendance'

/** The school's day on a monitor in the hall, to be read from some metres. */
export default function AttendanceTvModeLayout({ day: { figures, gate, classes, feed } }: { day: SchoolAttendance }) {
  // Heading and clock are both made from this one value, so they cannot disagree around midnight.
  const now = new Date(useNow(5000))
  // The two error tests differ on purpose. A failed gate query has no other notice in this layout,
  // so any error counts, whereas a failed first load of the classes is already reported by Reading
  // in the chart's place and only a failed refetch needs the banner.
  return (
    <div className="grid grid-cols-1 gap-4">
      <header className="flex flex-wrap items-center gap-x-6 max-lg:px-gutter">
        <h1 className="grow text-2xl font-semibold">Presensi {dayText(now)}</h1>
        <p className="text-3xl font-semibold">
          {formatPukul(formatTenantTime(now))} {getTimezoneLabel()}
        </p>
        <TvModeToggle />
      </header>
      {(gate.isError || classes.isRefetchError) && (
        <AppAlert variant="warning">Server sekolah tidak menjawab. Angka di layar mungkin tertinggal.</AppAlert>
      )}
      <div className="grid grid-cols-2 gap-4 lg:grid-cols-4">
        {figures.map(({ title, value }) => (
          <p key={title} className="card p-4">
            <span className="block text-xl text-muted">{title}</span>
            <span className="text-3xl font-semibold xl:text-display">{value}</span>
          </p>
        ))}
      </div>
      <div className="grid grid-cols-1 gap-4 xl:grid-cols-[1fr_3fr]">
        <div className="card p-4">
          {classes.data ? (
            <ColumnChart title="Status siswa hari ini" height={340} bars={schoolBars(classes.data)} />
          ) : (
            <Reading query={classes} name="Statistik harian" />
          )}
        </div>
        <KbmFeedPanel feed={feed} />
      </div>
    </div>
  )
}
