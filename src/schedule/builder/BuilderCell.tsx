/*
 * Draws one cell of the timetable grid: a lesson, an activity, or an empty place that can be
 * filled. `BuilderCell` holds the table cell and its buttons and leaves the inside to `Filled` or
 * `Empty`, depending on whether the run has an item. `Filled` takes its texts from `timeOf` and
 * `whoOf`, which depend on the view and on the kind of item. The cell keeps no state: saving,
 * conflicts and clicks come in through the props.
 */
import clsx from 'clsx'
import { Plus, Trash2 } from 'lucide-react'

import { formatPukul } from '@/core/dates'

import { accentOf, HABITUATION_ACCENT, subjectOf, type ColorByMode } from './colours'
import {
  slotRange,
  teacherName,
  timeRange,
  type ResolveSlotTime,
  type ScheduleRow,
  type SlotConflict,
  type SlotRun,
} from './rules'

/**
 * What is the same across the grid, kept apart from what belongs to a single cell.
 */
export type CellLook = {
  viewMode: 'KELAS' | 'GURU'
  colorByMode?: ColorByMode
  selectedKelasId: string
  resolveSlotTime: ResolveSlotTime
}

type Props = CellLook & {
  day: string
  run: SlotRun
  /** Lessons of several hours are one cell, which has room for more. */
  isJoined: boolean
  /** Tells the subjects of this week apart in few letters. */
  shorten: (subject: string) => string
  /** Further lessons in the same hour: split groups, or a teacher booked twice. */
  hidden: number
  /**
   * While true, the cell pulses and is marked busy, but its buttons still react.
   */
  isSaving: boolean
  /**
   * Shows in an empty cell alone; where there is an item, neither the colour nor the message is
   * used.
   */
  conflict?: SlotConflict
  onClick: () => void
  onDelete: () => void
}

export function BuilderCell(props: Props) {
  const { day, run, isSaving, conflict, onClick, onDelete } = props
  // `span` is the number of hours the run covers, and so the number of columns the cell takes up.
  const { item, span } = run
  // Names day and hours for screen readers, as the position in the grid says nothing to them.
  const place = `${day} jam ${slotRange(run.startSlot, run.endSlot)}`
  const remove = span > 1 ? `Hapus ${span} JP` : 'Hapus jadwal'
  // The delete button stands beside the main button, not inside it: buttons must not be nested,
  // and a click on it would otherwise also trigger `onClick`. Activities get none. It stays
  // invisible until the cell is hovered or the button has keyboard focus, and on touch screens it
  // is left out.
  return (
    <td
      colSpan={span}
      aria-busy={isSaving}
      className={clsx('group relative h-full border-b p-0.5', isSaving && 'animate-pulse bg-pick-line')}
    >
      <button
        type="button"
        aria-label={`${place}: ${item ? subjectOf(item) : 'kosong'}`}
        title={
          item
            ? [subjectOf(item), item.Kelas?.nama_kelas, teacherName(item)].filter(Boolean).join(' · ')
            : conflict?.message
        }
        className={clsx('block size-full text-left -outline-offset-2', props.isJoined ? 'min-h-20' : 'min-h-14')}
        onClick={onClick}
      >
        {item ? <Filled {...props} item={item} /> : <Empty conflict={conflict} />}
      </button>
      {item && !item.is_pembiasaan && (
        <button
          type="button"
          title={remove}
          aria-label={`${remove} ${place}`}
          className="absolute top-1 right-1 grid size-6 place-items-center rounded-sm bg-danger-soft text-danger-ink opacity-0 group-hover:opacity-100 focus-visible:opacity-100 touch:hidden"
          onClick={onDelete}
        >
          <Trash2 className="size-3.5" aria-hidden />
        </button>
      )}
    </td>
  )
}

/**
 * Shared by filled and empty places, so that they keep the same size and padding.
 */
const card = 'flex size-full flex-col gap-0.5 overflow-hidden rounded-sm border px-1.5 py-1'

function Empty({ conflict }: Pick<Props, 'conflict'>) {
  // A teacher who is booked elsewhere is shown as danger, with the class in question. Other
  // conflicts get the warning colour and `TIMPA`.
  const isClash = conflict?.type === 'TEACHER'
  const tint = isClash ? 'bg-danger-soft text-danger-ink' : 'bg-warning-soft text-warning-ink'
  return (
    <span className={clsx(card, 'items-center justify-center border-dashed', conflict ? tint : 'text-faint')}>
      <span className="text-center text-2xs opacity-0 group-focus-within:opacity-100 group-hover:opacity-100 touch:opacity-100">
        {!conflict && <Plus className="size-4" aria-hidden />}
        {conflict && <b className="block">{isClash ? 'GURU BENTROK' : 'TIMPA'}</b>}
        {isClash && `di ${conflict.kelasName}`}
      </span>
    </span>
  )
}

/**
 * An empty result tells `Filled` that the bell times have nothing for these hours.
 */
function timeOf({ day, run, selectedKelasId, resolveSlotTime }: Props, item: ScheduleRow) {
  // An activity keeps its own times: it stands before the first hour even if it is in the afternoon.
  if (item.is_pembiasaan) return formatPukul(item.jam_mulai, item.jam_selesai)
  // `||` and not `??`, since a row without a class carries an empty text there. The selected class
  // then decides which times apply.
  return timeRange(resolveSlotTime, item.kelas_id || selectedKelasId, day, [run.startSlot, run.endSlot])
}

/**
 * Says what the view does not already show. An empty text makes the line vanish through
 * `empty:hidden`.
 */
function whoOf({ viewMode, isJoined }: Props, item: ScheduleRow) {
  // A teacher who is set but has no name reads differently from a lesson without a teacher.
  const teacher = teacherName(item) || (item.guru_id ? 'Guru Terjadwal' : '(Belum Set Guru)')
  // A narrow cell has no room for the teacher. This return comes before the check for foreign
  // lessons, so `Oleh:` appears in the teacher view alone.
  if (viewMode === 'KELAS') return isJoined ? teacher : ''
  if (item.isForeign) return `Oleh: ${teacherName(item) || 'Guru Lain'}`
  // A joined cell in the teacher view names the class, or its id if the name is missing.
  return isJoined ? item.Kelas?.nama_kelas || `Kelas ${item.kelas_id}` : teacher
}

/**
 * `item` is passed apart from `run` because it is known to be present here, while `run.item` may
 * be empty.
 */
function Filled({ item, ...props }: Props & { item: ScheduleRow }) {
  const { run, hidden, colorByMode = 'MAPEL' } = props
  const time = timeOf(props, item)
  // Starts with a space, as it is put straight after the time or the word before it. A single hour
  // adds nothing.
  const hours = run.span > 1 ? ` (${run.span} JP)` : ''
  if (item.is_pembiasaan) {
    return (
      <span
        className={clsx(card, 'border-l-3 bg-amber-soft px-1! text-2xs text-amber-ink')}
        style={{ borderLeftColor: HABITUATION_ACCENT }}
      >
        <span className="truncate tracking-tighter">PEMBIASAAN{hours}</span>
        <b className="line-clamp-2">{item.Mapel?.nama_mapel || item.nama}</b>
        <span className="mt-auto">{time}</span>
      </span>
    )
  }
  // A foreign lesson has a dashed border and no accent colour, which sets it off from those that
  // can be coloured by `colorByMode`. The marks add what the colours cannot tell: the length, a
  // lesson without `asc_id`, one without a time, and how many others lie hidden in the same hour.
  return (
    <span
      className={clsx(
        card,
        item.isForeign ? 'border-dashed border-line-strong text-muted' : 'border-l-3 bg-neutral-soft',
      )}
      style={item.isForeign ? undefined : { borderLeftColor: accentOf(item, colorByMode) }}
    >
      <span className="flex flex-wrap items-center gap-x-1 gap-y-0.5">
        <b className="line-clamp-4 max-w-full font-semibold wrap-break-word">{props.shorten(subjectOf(item))}</b>
        {run.span > 1 && <Mark>{`${run.span} JP`}</Mark>}
        {!item.asc_id && <Mark className="bg-info-soft text-info-ink">MANUAL</Mark>}
        {!time && <Mark className="bg-danger-soft text-danger-ink">DI LUAR BEL</Mark>}
        {hidden > 0 && <Mark className="bg-danger-soft text-danger-ink">{`+${hidden} lain`}</Mark>}
      </span>
      <span className="truncate text-2xs italic empty:hidden">{item.UnitPengajaran?.nama_unit}</span>
      <span className="truncate text-2xs text-muted empty:hidden">{whoOf(props, item)}</span>
      <span className="mt-auto text-2xs text-muted">{time + hours}</span>
    </span>
  )
}

/**
 * A `className` replaces the default colours instead of joining them, so it should bring both
 * background and text colour.
 */
export const Mark = ({ className = 'bg-surface text-neutral-ink', children }: MarkProps) => (
  <span className={`rounded-sm px-1 text-2xs font-medium whitespace-nowrap ${className}`}>{children}</span>
)

/**
 * `children` is one text. Mixed content such as `{n} JP` would be several children, which is why
 * callers use a template string.
 */
type MarkProps = { className?: string; children: string }
