/*
 * Draws the head that both programmes share: the schedule strip and the four headline figures. The
 * strip needs only the guard, while the figures combine guard and stats. The figures are built
 * once by figuresOf, shaped for the page by pageFigures and given click targets by DeskFigures, so
 * page and desk show the same numbers.
 */
import { Activity, CalendarCheck, RefreshCw, ShieldCheck, Users } from 'lucide-react'

import { getTimezoneLabel } from '@/core/time'
import { AppButton } from '@/ui/controls/AppButton'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Skeleton } from '@/ui/feedback/Skeleton'
import { PageFigures } from '@/ui/frame/PageParts'

import { Shown } from './Badges'
import type { ProgrammeState } from './queries'
import type { Programme } from './rules'
import { programmeFigures, programmeState, scheduleText } from './rules'

type Props = { of: Programme; programme: ProgrammeState }

/**
 * Used when the schedule carries no name of its own.
 */
const names = { dhuha: 'Pembiasaan Dhuha', cadet: 'Program Ketarunaan' }

/** When the programme meets, and whether it runs now. */
export function ScheduleStrip({ of, programme: { guard, refresh } }: Props) {
  // Waiting is tested before missing data, so the failure appears only after a read has ended
  // without an answer. When a later refresh fails, the data already read keeps the strip on
  // screen.
  if (guard.isPending) return <Skeleton className="h-12" />
  if (!guard.data) return <FailedRead query={guard} name="Status program" />
  return (
    <div className="flex card flex-wrap items-center gap-x-3 gap-y-1 px-4 py-2 print:hidden">
      <p className="min-w-0 grow basis-56 text-sm">
        <span className="font-semibold">{guard.data.jadwal_nama || names[of]}</span> •{' '}
        <span className="text-muted">
          {guard.data.hari_aktif.length || guard.data.jadwal_waktu_mulai
            ? `${scheduleText(guard.data)} ${getTimezoneLabel()}`
            : 'Belum dijadwalkan di Jadwal Kegiatan'}
        </span>
      </p>
      <Shown as={programmeState(guard.data)} />
      <AppButton variant="ghost" size="sm" isLoading={guard.isFetching} onClick={() => void refresh()}>
        {!guard.isFetching && <RefreshCw aria-hidden />} Segarkan
      </AppButton>
    </div>
  )
}

const icons = { students: Users, companions: ShieldCheck, status: Activity, meetings: CalendarCheck }
/**
 * This order is the order on screen, and the ids are the keys that icons, programmeFigures and the
 * desk's sections must all provide.
 */
const figureIds = ['students', 'companions', 'status', 'meetings'] as const

function figuresOf({ of, programme: { guard, stats } }: Props) {
  // The last argument is true when the guard has no data, even if it is still being read, or when
  // the stats failed with nothing read before. A failed refresh of stats that are already there
  // leaves it false.
  const figures = programmeFigures(of, guard.data, stats.data, !guard.data || (stats.isError && !stats.data))
  return figureIds.map((id) => ({ id, Icon: icons[id], ...figures[id] }))
}

/**
 * Only the status figure takes this colour, and only while the programme is active.
 */
const activeLooks = { dhuha: 'from-success-soft', cadet: 'from-warning-soft' }

/** The headline figures, for the frame of the programme's page. */
export const pageFigures = (props: Props) =>
  figuresOf(props).map(({ id, Icon, ...figure }) => ({
    ...figure,
    id,
    icon: <Icon />,
    gradient: id === 'status' && props.programme.isActive ? activeLooks[props.of] : undefined,
  }))

/**
 * The Record type demands a section for every figure, so none can be left without a target.
 */
type DeskProps = Props & { sections: Record<(typeof figureIds)[number], string>; onOpen: (section: string) => void }

/** The same figures on a desk, where each leads to a section. */
export const DeskFigures = ({ sections, onOpen, ...props }: DeskProps) => (
  <PageFigures
    isLoading={props.programme.isLoading}
    stats={pageFigures(props).map(({ id, ...figure }) => ({ ...figure, onClick: () => onOpen(sections[id]) }))}
  />
)

/**
 * Stands in for a section that is still loading, with one bar per headline figure.
 */
export const TabPlaceholder = () => (
  <div className="grid gap-2" aria-busy>
    {figureIds.map((id) => (
      <Skeleton key={id} className="h-16" />
    ))}
  </div>
)
