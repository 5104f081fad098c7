/*
 * Draws a month as a grid of day buttons, with a heading to change the month and a legend below.
 * It keeps no state of its own: month, selection and events come in as props, and every press goes
 * out through a callback. The grid works out what belongs to each day and passes it to `Day`,
 * which chooses the look and shows the events in a tooltip. Days are compared as text, so the
 * selected date must be written exactly as `daysOf` writes its days.
 */
import clsx from 'clsx'
import { CalendarDays, ChevronLeft, ChevronRight } from 'lucide-react'

import { DAY_OPTIONS, formatTenantDateTime } from '@/core/dates'
import { getTenantToday } from '@/core/time'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Tooltip } from '@/ui/feedback/Tooltip'
import { mergeClassNames } from '@/ui/theme/classNames'

import {
  daysOf,
  eventKinds,
  eventsOn,
  kindOf,
  kindsAmong,
  monthOfDay,
  monthTitle,
  weekdayOf,
  type CalendarEvent,
} from './rules'

type Props = {
  calYear: number
  /** 0 is January. */
  calMonth: number
  /** Without it there is no way back. */
  onPrevMonth?: () => void
  /**
   * Without it the arrow stays in place but is disabled.
   */
  onNextMonth?: () => void
  /**
   * The button also hides while the current month is the one shown.
   */
  onGoToToday?: () => void
  /** `2026-12-26` */
  selectedDate?: string | null
  /**
   * Gets `null` when the selected day is pressed again or the selection is reset.
   */
  onSelectDate?: (day: string | null) => void
  events?: CalendarEvent[]
  /** The school's days, where they are to be told from the others. */
  hariSekolah?: string[]
  canManage?: boolean
  /** Is told the day of the month that was pressed twice. */
  onAddEventOnDate?: (day: number) => void
  /**
   * Stops adding even for those who may manage. Selecting a day still works.
   */
  readOnly?: boolean
  className?: string
}

/** One month with a dot for each kind of event on a day. */
export function CalendarMonthGrid(props: Props) {
  const { calYear: year, calMonth: month, events = [], selectedDate, onSelectDate, hariSekolah, readOnly } = props
  const today = getTenantToday()
  const now = monthOfDay(today)
  // `before` is the number of empty columns ahead of the first day. If it is 2, the first day is
  // placed in column 3 and the grid lets the others follow, so no blank cells are drawn.
  const { days, before } = daysOf({ year, month })
  // Left undefined unless managing is allowed and the calendar is not read-only; a double click
  // then does nothing. Otherwise it is called with index plus one, so the first cell reports day
  // 1.
  const add = props.canManage && !readOnly ? props.onAddEventOnDate : undefined
  return (
    <section className={mergeClassNames('card', props.className)}>
      <header className="flex min-h-12 items-center gap-2 border-b px-gutter py-1 lg:px-4">
        <CalendarDays className="size-5 text-muted" aria-hidden />
        <h2 className="grow text-lg font-semibold">{monthTitle({ year, month })}</h2>
        {props.onGoToToday && (now.year !== year || now.month !== month) && (
          <AppButton variant="ghost" size="sm" title="Kembali ke bulan ini" onClick={props.onGoToToday}>
            Bulan Ini
          </AppButton>
        )}
        <IconButton
          label="Bulan sebelumnya"
          icon={ChevronLeft}
          disabled={!props.onPrevMonth}
          onClick={props.onPrevMonth}
        />
        <IconButton
          label="Bulan berikutnya"
          icon={ChevronRight}
          disabled={!props.onNextMonth}
          onClick={props.onNextMonth}
        />
      </header>
      <div className="grid grid-cols-7 gap-1 px-2 py-2.5 text-center lg:px-3">
        {DAY_OPTIONS.map(({ id, shortLabel, isWeekend }) => (
          <div key={id} className={clsx('text-xs font-semibold', isWeekend ? 'text-amber-ink' : 'text-muted')}>
            {shortLabel}
          </div>
        ))}
        {days.map((day, i) => (
          <Day
            key={day}
            day={day}
            events={eventsOn(events, day)}
            isSelected={day === selectedDate}
            isToday={day === today}
            isFree={!!hariSekolah && !hariSekolah.includes(weekdayOf(day))}
            column={i === 0 ? before + 1 : undefined}
            onSelect={onSelectDate && (() => onSelectDate(day === selectedDate ? null : day))}
            onAdd={add && (() => add(i + 1))}
          />
        ))}
      </div>
      <footer className="flex min-h-11 flex-wrap items-center gap-x-4 gap-y-1 border-t px-gutter py-1.5 text-sm text-muted lg:px-4">
        {legend.map(([label, dot]) => (
          <span key={label} className="flex items-center gap-1.5">
            <span className={clsx('size-2 rounded-full', dot)} aria-hidden /> {label}
          </span>
        ))}
        {selectedDate && onSelectDate && (
          <AppButton variant="ghost" size="sm" className="ml-auto" onClick={() => onSelectDate(null)}>
            Reset Tgl
          </AppButton>
        )}
      </footer>
    </section>
  )
}

/**
 * A short selection with its own labels: the dot of `PTS` stands for exams here. `as const` keeps
 * each entry a pair, so that label and dot can be taken apart with their own types.
 */
const legend = [
  ['Libur Nas', eventKinds.LIBUR_NASIONAL.dot],
  ['Libur Sek', eventKinds.LIBUR_SEKOLAH.dot],
  ['Ujian', eventKinds.PTS.dot],
  ['Kegiatan', eventKinds.KEGIATAN.dot],
] as const

type DayProps = {
  /**
   * Must be in the form `2026-12-05`: the number shown is cut from the ninth character on, and
   * `Number` turns `05` into 5.
   */
  day: string
  events: CalendarEvent[]
  isSelected: boolean
  isToday: boolean
  /** The school is closed on this weekday. */
  isFree: boolean
  /** Where the month begins. */
  column?: number
  onSelect?: () => void
  /**
   * The browser sends two clicks before a double click, so `onSelect` runs twice before this does.
   */
  onAdd?: () => void
}

function Day({ day, events, isSelected, isToday, isFree, column, onSelect, onAdd }: DayProps) {
  // Dots count kinds, not events: four events of one kind give one dot, while five kinds give
  // three dots and a plus sign.
  const kinds = kindsAmong(events)
  // The first match wins: selected, today, with events, then free. A free day that has events
  // therefore looks like any other day with events.
  const look = isSelected
    ? 'bg-emerald-solid font-semibold text-white ring-2 ring-emerald-solid ring-offset-2 ring-offset-surface'
    : isToday
      ? 'bg-emerald-soft font-semibold text-emerald-ink'
      : events.length
        ? 'bg-sunken hover:bg-emerald-soft'
        : isFree
          ? 'text-faint hover:bg-hover'
          : 'hover:bg-hover'
  const cell = (
    <button
      type="button"
      title={events.length ? `${events.length} event` : undefined}
      aria-label={formatTenantDateTime(day, { weekday: 'long' })}
      aria-pressed={isSelected}
      aria-current={isToday && 'date'}
      className={clsx(
        'flex aspect-square max-h-14 w-full flex-col items-center justify-center gap-1 rounded-md text-base',
        look,
      )}
      onClick={onSelect}
      onDoubleClick={onAdd}
    >
      {Number(day.slice(8))}
      {events.length > 0 && (
        <span className="flex h-1.5 items-center gap-0.5">
          {kinds.slice(0, 3).map((kind) => (
            <span key={kind} className={clsx('size-1.5 rounded-full', isSelected ? 'bg-white' : kindOf(kind).dot)} />
          ))}
          {kinds.length > 3 && <span className="text-2xs leading-none font-semibold">+</span>}
        </span>
      )}
    </button>
  )
  // The column is set on this wrapper because it is the grid's direct child; on the button inside
  // it would have no effect.
  return (
    <div style={{ gridColumnStart: column }}>
      {events.length ? (
        <Tooltip className="w-full" content={<DayEvents day={day} events={events} />}>
          {cell}
        </Tooltip>
      ) : (
        cell
      )}
    </div>
  )
}

/**
 * Lists every event by name, including those for which the cell has no dot of their own.
 */
const DayEvents = ({ day, events }: { day: string; events: CalendarEvent[] }) => (
  <div className="grid gap-1.5 text-left">
    <div className="font-semibold">{formatTenantDateTime(day, { weekday: 'long' })}</div>
    {events.map(({ id, judul, jenis }) => (
      <div key={id} className="flex gap-2">
        <span className={clsx('mt-1.5 size-2 shrink-0 rounded-full', kindOf(jenis).dot)} aria-hidden />
        <div>
          <div className="font-semibold">{judul}</div>
          <div className="opacity-80">{kindOf(jenis).label}</div>
        </div>
      </div>
    ))}
  </div>
)
