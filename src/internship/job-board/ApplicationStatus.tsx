/*
 * Holds the look of each application status and the two components that show it: a badge, and a
 * timeline of the status changes of one application. Both go through the same lookup, so a label,
 * colour or icon changed in the table changes in each of them. The timeline reads its own data by
 * the id it is given.
 */
import { useQuery } from '@tanstack/react-query'
import { CalendarClock, CircleCheck, CircleX, FileSearch, Send } from 'lucide-react'
import { memo } from 'react'

import { formatTanggalJam } from '@/core/dates'
import { formatTanggalJamZona } from '@/core/zoned'
import { OutsideLink } from '@/internship/Photos'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'

import { careerQueries } from './queries'
import type { LamaranStatus } from './rules'

/**
 * The type check demands an entry for each status, so a new status fails to compile until it has a
 * look here. The order of the keys is also the order of the choices in statusOptions.
 */
export const looks = {
  TERKIRIM: {
    label: 'Terkirim',
    variant: 'info',
    icon: Send,
    edge: 'border-l-blue-solid',
    dot: 'bg-blue-soft text-blue-ink',
  },
  PROSES: {
    label: 'Proses Adm.',
    variant: 'warning',
    icon: FileSearch,
    edge: 'border-l-amber-solid',
    dot: 'bg-amber-soft text-amber-ink',
  },
  INTERVIEW: {
    label: 'Interview',
    variant: 'info',
    icon: CalendarClock,
    edge: 'border-l-violet-solid',
    dot: 'bg-violet-soft text-violet-ink',
  },
  DITERIMA: {
    label: 'Diterima 🎉',
    variant: 'success',
    icon: CircleCheck,
    edge: 'border-l-emerald-solid',
    dot: 'bg-emerald-soft text-emerald-ink',
  },
  DITOLAK: {
    label: 'Ditolak',
    variant: 'error',
    icon: CircleX,
    edge: 'border-l-red-solid',
    dot: 'bg-red-soft text-red-ink',
  },
} as const satisfies Record<LamaranStatus, object>

/**
 * The fallback is for a status that arrives at run time without an entry here: it is shown as
 * 'Terkirim' instead of breaking the destructuring in the callers.
 */
export const lookOf = (status: LamaranStatus) => looks[status] ?? looks.TERKIRIM

export const statusOptions = Object.entries(looks).map(([value, { label }]) => ({ value, label }))

export function StatusBadge({ status }: { status: LamaranStatus }) {
  const { label, variant, icon: Icon } = lookOf(status)
  return (
    <Badge variant={variant}>
      <Icon aria-hidden className="size-3.5" /> {label}
    </Badge>
  )
}

/**
 * The only prop is a string, so memo spares the list a new render whenever the row around it
 * renders with the same id.
 */
export const BkkLamaranTimeline = memo(function BkkLamaranTimeline({ lamaranId }: { lamaranId: string }) {
  const history = useQuery(careerQueries.timeline(lamaranId))
  // Missing data covers both loading and a failed read; an empty list is a successful answer and
  // gets its own text below.
  if (!history.data) return <Reading query={history} name="Riwayat" />
  if (!history.data.length) return <p className="text-muted">Belum ada riwayat</p>
  return (
    <ol className="ml-3 text-sm">
      {history.data.map((entry) => {
        // Each entry is drawn by the status it moved to, not by the current status of the
        // application.
        const { icon: Icon, dot } = lookOf(entry.status_ke)
        return (
          <li key={entry.id} className="relative grid gap-1 border-l pb-3 pl-5 last:border-transparent last:pb-0">
            <span className={`absolute -left-3 grid size-6 place-items-center rounded-full ${dot}`}>
              <Icon aria-hidden className="size-3.5" />
            </span>
            <p className="flex flex-wrap items-center gap-2 text-muted">
              <StatusBadge status={entry.status_ke} /> {formatTanggalJam(entry.created_at, { day: 'numeric' })}
            </p>
            {entry.catatan && <p>{entry.catatan}</p>}
            {entry.interview_tanggal && (
              <div className="grid rounded-md bg-sunken px-3 py-2">
                <p className="font-medium">
                  {formatTanggalJamZona(entry.interview_tanggal, { weekday: 'short', day: 'numeric' })}
                </p>
                <p>{entry.interview_lokasi}</p>
                <OutsideLink link={entry.interview_link} className="break-all">
                  {entry.interview_link}
                </OutsideLink>
                <p>{entry.interview_narahubung}</p>
              </div>
            )}
          </li>
        )
      })}
    </ol>
  )
})
