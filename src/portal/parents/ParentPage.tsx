/*
 * The pieces the parents' pages are built from: the page frame, panels, the states of a query, a
 * stepper, and attendance badges and figures. A page wraps itself in ParentPage, sets Panels
 * inside, and gives Loaded a query along with a function that draws its data. Apart from
 * ParentPage, which reads the chosen child and navigates, the pieces use no hooks and depend on
 * their props alone.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { ArrowLeft, ChevronLeft, ChevronRight } from 'lucide-react'
import type { ReactNode } from 'react'
import { useNavigate } from 'react-router'

import { errorText } from '@/core/request'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'
import { Spinner } from '@/ui/feedback/Feedback'

import { attendanceLabel, type AttendanceCounts } from './rules'
import { useChosenChild } from './state'

export const DASHBOARD = '/parent-app/dashboard'

type PageProps = {
  title: string
  /** Back to the page before, not to the dashboard. */
  toPrevious?: boolean
  /** Words in place of the arrow. */
  backText?: string
  children: ReactNode
}

/** A page beside the dashboard. It always says whose records it shows. */
export function ParentPage({ title, toPrevious, backText, children }: PageProps) {
  const navigate = useNavigate()
  const child = useChosenChild()
  // Going back by one follows the browser's history, wherever the parent came from; the default
  // leads to the dashboard whatever came before.
  const back = () => void (toPrevious ? navigate(-1) : navigate(DASHBOARD))
  return (
    <div className="flex min-h-dvh flex-col">
      <header className="sticky top-0 z-10 flex min-h-14 items-center gap-1 border-b bg-surface px-1">
        {backText ? (
          <AppButton variant="ghost" size="sm" onClick={back}>
            {backText}
          </AppButton>
        ) : (
          <IconButton label="Kembali" icon={ArrowLeft} onClick={back} />
        )}
        <div className="min-w-0">
          <h1 className="text-lg font-semibold">{title}</h1>
          <p className="truncate text-xs text-muted">{child?.nama_siswa}</p>
        </div>
      </header>
      <div className="flex grow flex-col gap-3 p-gutter">{children}</div>
    </div>
  )
}

/**
 * `action` sits in the title's header, so a panel without a title does not show it.
 */
export const Panel = ({ title, action, children }: { title?: string; action?: ReactNode; children: ReactNode }) => (
  <section className="grid card grid-cols-1 gap-3 p-4">
    {title && (
      <header className="flex items-center justify-between gap-2">
        <h2 className="text-lg font-semibold">{title}</h2>
        {action}
      </header>
    )}
    {children}
  </section>
)

export const Nothing = ({ children }: { children: ReactNode }) => (
  <p className="py-6 text-center text-muted">{children}</p>
)

/**
 * `children` is a function rather than markup because it is called only once there is data, which
 * spares each caller its own check.
 */
type LoadedProps<Data> = {
  query: UseQueryResult<Data>
  loading?: string
  failed: string
  children: (data: Data) => ReactNode
}

/** What was read stays when a later read fails. A first one that fails says so, and can be tried again. */
export function Loaded<Data>({ query, loading, failed, children }: LoadedProps<Data>) {
  // Must stay ahead of the error check, or a failed refetch would wipe what is on screen.
  // Comparing with undefined lets an empty list count as read, so the caller can say that there is
  // nothing.
  if (query.data !== undefined) return children(query.data)
  // Neither data nor error: the first read is still to come or under way.
  if (!query.isError) return <Spinner text={loading} />
  return (
    <div role="alert" className="grid justify-items-center gap-2 py-6 text-center">
      <p className="font-medium text-danger-ink">{failed}</p>
      <p className="text-sm text-muted">{errorText(query.error, '')}</p>
      <AppButton variant="outline" isLoading={query.isFetching} onClick={() => void query.refetch()}>
        Coba lagi
      </AppButton>
    </div>
  )
}

/**
 * `onStep` receives -1 or 1 and the caller works out the new value. `isLast` closes only the way
 * forward; nothing here limits going back.
 */
type StepperProps = { unit: string; isLast: boolean; onStep: (by: number) => void; children: ReactNode }

export const Stepper = ({ unit, isLast, onStep, children }: StepperProps) => (
  <div className="flex card items-center justify-between p-1 text-center font-semibold">
    <IconButton label={`${unit} sebelumnya`} icon={ChevronLeft} onClick={() => onStep(-1)} />
    <div aria-live="polite">{children}</div>
    <IconButton label={`${unit} berikutnya`} icon={ChevronRight} disabled={isLast} onClick={() => onStep(1)} />
  </div>
)

/**
 * A status without an entry, such as TERLAMBAT, gets the neutral badge.
 */
const colours: Record<string, BadgeVariant> = { HADIR: 'green', SAKIT: 'blue', IZIN: 'purple', ALPA: 'red' }

/**
 * The default label is worked out only when none is passed; a caller that wants other words, or
 * the bare code, passes its own.
 */
export const StatusBadge = ({ status, label = attendanceLabel(status) }: { status: string; label?: string }) => (
  <Badge variant={colours[status] ?? 'neutral'}>{label}</Badge>
)

/**
 * The order here is the order on screen, and the four entries match the four grid columns below; a
 * fifth would wrap onto a second row.
 */
const counters = { HADIR: 'Hadir', IZIN: 'Izin', SAKIT: 'Sakit', ALPA: 'Alpa' } as const

/**
 * Lateness is no fifth column: it gets a sentence of its own, and only above zero. With TERLAMBAT
 * at 2 it reads "2x", with 0 the line is absent.
 */
export const Counters = ({ counts }: { counts: AttendanceCounts }) => (
  <>
    <dl className="grid grid-cols-4 text-center">
      {Object.entries(counters).map(([code, label]) => (
        <div key={code} className="flex flex-col-reverse">
          <dt className="text-sm text-muted">{label}</dt>
          <dd className="text-2xl font-semibold">{counts[code as keyof typeof counters]}</dd>
        </div>
      ))}
    </dl>
    {counts.TERLAMBAT > 0 && (
      <p className="rounded-md bg-warning-soft px-3 py-2 text-sm text-warning-ink">
        Tercatat <b>{counts.TERLAMBAT}x</b> keterlambatan bulan ini.
      </p>
    )}
  </>
)

/**
 * The number is printed as it comes, so zero and negative totals appear as well.
 */
export const Points = ({ title, note, points }: { title: string; note: string; points: number }) => (
  <div className="flex items-center justify-between gap-3">
    <div>
      <h3 className="font-semibold">{title}</h3>
      <p className="text-sm text-muted">{note}</p>
    </div>
    <p className="whitespace-nowrap">
      <b className="text-xl">{points}</b> Poin
    </p>
  </div>
)
