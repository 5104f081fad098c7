/*
 * Shows the day's lesson counts and the teachers' attendance groups, where each figure doubles as
 * a filter. Wide screens get cards plus a panel with a proportional bar; phones get two scrolling
 * rows of buttons made from the same counts. Both filters live in the parent and are independent
 * of each other. Pressing a figure that is already chosen sets its filter back to ALL.
 */
import clsx from 'clsx'
import { CalendarDays, CircleCheck, NotebookPen, Radio } from 'lucide-react'

import { useIsPhoneFrame } from '@/core/breakpoints'
import { percentOf } from '@/core/percent'
import { AnalyticsCard, AnalyticsRow } from '@/ui/cards/AnalyticsCard'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'

import type { KbmMonitoringStats, StatusFilter, TeacherGroup } from './rules'

type Props = {
  stats: KbmMonitoringStats
  /**
   * The badge is left out only when this is undefined; a score of 0 is still shown.
   */
  healthScore?: number
  statusFilter: StatusFilter
  setStatusFilter: (filter: StatusFilter) => void
  teacherStatusFilter: TeacherGroup | 'ALL'
  setTeacherStatusFilter: (filter: TeacherGroup | 'ALL') => void
}

/** The day in figures. Each of them narrows the list to what it counts. */
export function KbmStatCards(props: Props) {
  const { stats, statusFilter, setStatusFilter } = props
  const { total, live, withJournal, finished } = stats
  // One list feeds both layouts, so ids, titles and values cannot drift apart. The constant
  // assertion keeps each id a literal, as setStatusFilter requires. Both percentages are shares of
  // all sessions: 30 finished out of 40 is 75%.
  const cards = [
    ['ALL', 'TOTAL SESI', total, 'Jadwal Aktif Hari Ini', CalendarDays],
    ['LIVE', 'SESI LIVE', live, 'Sesi Aktif di Kelas', Radio],
    ['JURNAL', 'JURNAL TERISI', withJournal, `${percentOf(withJournal, total)}% dari Total Sesi`, NotebookPen],
    ['FINISHED', 'SESI SELESAI', finished, `${percentOf(finished, total)}% Tuntas Terlaksana`, CircleCheck],
  ] as const
  // The hook sits in the condition itself and so runs on each render, which keeps the hook order
  // stable. Phones drop the subtitles and icons.
  if (useIsPhoneFrame())
    return <ChipRows {...props} cards={cards.map(([id, title, value]) => ({ id, title, value }))} />
  // The icon of the live card pulses only while at least one lesson is live. The outline is drawn
  // inward, so marking a card does not shift its neighbours.
  return (
    <>
      <AnalyticsRow>
        {cards.map(([id, title, value, subtitle, Icon]) => (
          <AnalyticsCard
            key={id}
            variant="compact-premium"
            {...{ title, value, subtitle }}
            icon={<Icon className={clsx(id === 'LIVE' && live > 0 && 'animate-pulse')} />}
            className={clsx(id === statusFilter && 'outline-2 -outline-offset-2 outline-pick')}
            onClick={() => setStatusFilter(id === statusFilter ? 'ALL' : id)}
          />
        ))}
      </AnalyticsRow>
      <TeacherRadar {...props} />
    </>
  )
}

/**
 * What a phone button needs of a card. Its title is shortened when drawn: "SESI LIVE" becomes
 * "Live", while "TOTAL SESI" becomes "Total sesi", because only "SESI" followed by a space is
 * removed.
 */
type Chip = { id: StatusFilter; title: string; value: number }

/** On a phone the lessons come first: the figures are two rows that one pushes aside. */
const ChipRows = ({ cards, stats, ...props }: Props & { cards: Chip[] }) => (
  <div className="grid gap-1.5 pt-2 *:flex *:*:shrink-0 *:gap-1.5 *:overflow-x-auto *:px-gutter">
    <div role="group" aria-label="Sesi">
      {cards.map(({ id, title, value }) => (
        <AppButton
          key={id}
          size="sm"
          variant={id === props.statusFilter ? 'primary' : 'outline'}
          aria-pressed={id === props.statusFilter}
          onClick={() => props.setStatusFilter(id === props.statusFilter ? 'ALL' : id)}
        >
          {title
            .replace('SESI ', '')
            .toLowerCase()
            .replace(/^./, (letter) => letter.toUpperCase())}{' '}
          {value}
        </AppButton>
      ))}
    </div>
    <div role="group" aria-label="Radar Guru & Inval">
      <GroupButtons stats={stats} chosen={props.teacherStatusFilter} choose={props.setTeacherStatusFilter} />
    </div>
  </div>
)

/**
 * Ties each teacher group to its label, the statistic that counts it and its colour. Buttons and
 * bar both run through this list, so a colour in the bar can be looked up on the button, and a new
 * group has to be added only here.
 */
const groups: [TeacherGroup, label: string, count: keyof KbmMonitoringStats, colour: string][] = [
  ['TEPAT_WAKTU', 'Tepat', 'teacherOnTime', 'bg-emerald-solid'],
  ['TERLAMBAT', 'Telat', 'teacherLate', 'bg-amber-solid'],
  ['BELUM_MASUK', 'Belum Masuk', 'teacherNotArrived', 'bg-slate-solid'],
  ['INVAL', 'Inval', 'teacherInval', 'bg-violet-solid'],
  ['DINAS_LUAR', 'Dinas', 'teacherDinasLuar', 'bg-teal-solid'],
  ['IZIN', 'Izin', 'teacherIzinSakit', 'bg-blue-solid'],
  ['ALPA', 'Alpa', 'teacherAlpa', 'bg-rose-solid'],
]

/**
 * Plain names for the value and its setter, so that the phone rows and the radar can share the
 * buttons.
 */
type Choice = Pick<Props, 'stats'> & { chosen: TeacherGroup | 'ALL'; choose: Props['setTeacherStatusFilter'] }

/**
 * Returns a bare array without a wrapper, leaving the row layout to the parent element.
 */
const GroupButtons = ({ stats, chosen, choose }: Choice) =>
  groups.map(([id, label, count, colour]) => (
    <AppButton
      key={id}
      size="sm"
      variant={id === chosen ? 'primary' : 'outline'}
      aria-pressed={id === chosen}
      onClick={() => choose(id === chosen ? 'ALL' : id)}
    >
      <span className={`size-2 rounded-full ${colour}`} aria-hidden /> {label} {stats[count]}
    </AppButton>
  ))

/**
 * The health bounds are exclusive: 81 is success and pulses, 80 is warning, 50 is danger. In the
 * bar each group takes its share of all sessions, so 10 late teachers in 40 sessions fill 25%.
 * Sessions that fall in none of the groups leave the grey track visible. With no sessions the
 * divisor becomes 1, and counts of 0 give a width of 0% instead of NaN. Reset does the same as
 * pressing the chosen button again.
 */
const TeacherRadar = ({ stats, healthScore, teacherStatusFilter: chosen, setTeacherStatusFilter: choose }: Props) => (
  <section className="grid card gap-2.5 px-gutter py-3 lg:px-4">
    <header className="flex min-h-control-sm items-center gap-2">
      <h2 className="grow font-semibold">Radar Guru & Inval</h2>
      {chosen !== 'ALL' && (
        <AppButton variant="ghost" size="sm" onClick={() => choose('ALL')}>
          Reset
        </AppButton>
      )}
      {healthScore !== undefined && (
        <Badge
          variant={healthScore > 80 ? 'success' : healthScore > 50 ? 'warning' : 'danger'}
          title="Bagian dari sesi yang sudah waktunya dan telah dibuka"
        >
          <span className={clsx('size-1.5 rounded-full bg-current', healthScore > 80 && 'animate-pulse')} aria-hidden />
          Health: {healthScore}%
        </Badge>
      )}
    </header>
    <div className="flex flex-wrap gap-1.5">
      <GroupButtons {...{ stats, chosen, choose }} />
    </div>
    <div className="flex h-2 overflow-hidden rounded-full bg-neutral-soft">
      {groups.map(([id, label, count, colour]) => (
        <span
          key={id}
          title={`${label}: ${stats[count]}`}
          className={colour}
          style={{ width: `${(100 * stats[count]) / (stats.total || 1)}%` }}
        />
      ))}
    </div>
  </section>
)
