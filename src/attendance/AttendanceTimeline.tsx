/*
 * Draws one day's attendance entries as a vertical list, in the order they are given.
 * `AttendanceTimeline` chooses between the spinner, the empty notice and the list; `Entry` draws a
 * row and finds a substitute for each value that is missing.
 */
import clsx from 'clsx'
import { Clock } from 'lucide-react'

import { statusColours } from '@/attendance/own/rules'
import { dayHeading } from '@/attendance/tracking/rules'
import { formatPukul } from '@/core/dates'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Spinner } from '@/ui/feedback/Feedback'

import { attendanceLabels, type AttendanceEntry, type AttendanceStatus } from './rules'

/**
 * Any field may be absent, even the id; the row's position then serves as its key.
 */
type Item = Partial<AttendanceEntry>
type Props = Partial<Record<'selectedDate' | 'title' | 'emptyTitle' | 'emptyDescription', string>> & {
  items?: Item[]
  isLoading?: boolean
  showTitle?: boolean
}

/** The taps, activities and lessons of one day. */
export function AttendanceTimeline({
  items = [],
  selectedDate,
  isLoading,
  title = 'Timeline Aktivitas',
  showTitle = true,
  ...empty
}: Props) {
  // These defaults replace only undefined: an empty string passed by the caller stays empty.
  const {
    emptyTitle = 'Belum Ada Aktivitas',
    emptyDescription = 'Tidak ada data presensi untuk tanggal ini. Pilih tanggal lain pada kalender.',
  } = empty
  // While loading, the title and any items already present are hidden too.
  if (isLoading) return <Spinner />
  return (
    <div className="max-w-2xl">
      {showTitle && (
        <h2 className="mb-2 text-lg font-semibold">{selectedDate ? `${title}: ${dayHeading(selectedDate)}` : title}</h2>
      )}
      {!items.length && <Notice icon={Clock} title={emptyTitle} text={emptyDescription} />}
      <ol className="ml-1 border-l">
        {items.map((item, i) => (
          <Entry key={item.id ?? i} {...item} />
        ))}
      </ol>
    </div>
  )
}

function Entry({ status = '', jenis_kegiatan, mapel, waktu, lokasi, keterangan }: Item) {
  // `||` rather than `??`, so an empty activity name also gives way to the subject.
  const name = jenis_kegiatan || mapel || 'Aktivitas Presensi'
  // Judged by the displayed name, case-sensitively: `Presensi Gerbang Pagi` gets the shaded row
  // and the extra badge, `gerbang` does not.
  const isGate = name.includes('Gerbang')
  // A status without a colour of its own is shown in slate, and its badge prints the raw status,
  // or `Tercatat` when that is empty.
  const colour = statusColours[status as AttendanceStatus] ?? 'slate'
  // Trimmed so that a note of blanks counts as none; `LOG TRANSAKSI`, in any case, is not shown
  // either.
  const note = keterangan?.trim()
  return (
    <li className={clsx('relative flex items-start gap-3 py-2 pr-2 pl-4', isGate && 'bg-sunken')}>
      <span
        className="absolute top-3.5 -left-1 size-2 rounded-full"
        style={{ background: `var(--color-${colour}-solid)` }}
      />
      <span className="font-semibold">{waktu ? formatPukul(waktu) : '--:--'}</span>
      <div className="min-w-0 grow">
        <span className="font-medium">{name}</span> {lokasi && <span className="text-sm text-muted">• {lokasi}</span>}{' '}
        {isGate && <Badge variant="outline">Presensi Gerbang</Badge>}
        {note && note.toUpperCase() !== 'LOG TRANSAKSI' && (
          <p className="line-clamp-2 text-sm text-muted">{`"${note}"`}</p>
        )}
      </div>
      <Badge variant={colour}>{attendanceLabels[status as AttendanceStatus] ?? (status || 'Tercatat')}</Badge>
    </li>
  )
}
