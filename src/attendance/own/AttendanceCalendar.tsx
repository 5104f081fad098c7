/*
 * Draws one month as a grid of day buttons under a row of totals, with ways to step or jump to
 * another month. It keeps no state: month, selected day and totals come in as props, and clicks go
 * back out through the callbacks. buildCalendar turns the props into cells and leading blanks, and
 * everything below it, the shown month included, is read from that result.
 */
import clsx from 'clsx'
import { ChevronLeft, ChevronRight } from 'lucide-react'

import { totalsOrder } from '@/attendance/recap/rules'
import { attendanceLabels, isMonth, type AttendanceCounts } from '@/attendance/rules'
import { dayHeading, monthLabel } from '@/attendance/tracking/rules'
import { addMonths } from '@/core/days'
import { LetterBox, statusInk } from '@/pickers/AttendanceMarks'
import { IconButton } from '@/ui/controls/AppButton'
import { MonthInput } from '@/ui/controls/MonthInput'
import { Spinner } from '@/ui/feedback/Feedback'

import { buildCalendar, type CalendarInput } from './rules'

type Props = CalendarInput & {
  selectedDate?: string
  /**
   * Without this callback the month picker is left out and both arrows are disabled, so the month
   * is fixed.
   */
  onBulanChange?: (bulan: string) => void
  onDateSelect?: (date: string) => void
  /**
   * Totals are passed in, not counted from the cells; a missing status shows as 0.
   */
  statistik?: AttendanceCounts
  isLoading?: boolean
  title?: string
  showMonthPicker?: boolean
  className?: string
}

/**
 * Sunday is left out here because its place depends on startOfWeek: it is put in front for
 * 'MINGGU' and at the end otherwise.
 */
const week = ['SEN', 'SEL', 'RAB', 'KAM', 'JUM', 'SAB']

/** A month with each day's mark, and how many there are of each. */
export function AttendanceCalendar(props: Props) {
  const {
    selectedDate,
    onBulanChange,
    onDateSelect,
    statistik,
    title = 'Kalender Visual Presensi',
    showMonthPicker = true,
  } = props
  if (props.isLoading) return <Spinner />
  const { blanks, cells } = buildCalendar(props)
  // The month is cut from the first cell, so "2025-03-01" gives "2025-03". This relies on
  // buildCalendar returning at least one cell, with its date starting in year-month form.
  const bulan = cells[0]!.date.slice(0, 7)
  // Gives an arrow button its props: step(-1) leads to the month before and step(1) to the one
  // after, counted from the month on display.
  const step = (by: number) => ({ disabled: !onBulanChange, onClick: () => onBulanChange?.(addMonths(bulan, by)) })
  // Day 1 alone is placed by hand and the other days flow after it: with 3 blanks it starts in
  // column 4. The blanks therefore have to be counted from the same first weekday as the header
  // row. The month input passes a value on only once isMonth accepts it, so a half-typed month
  // does not reach the parent.
  return (
    <div className={clsx('grid grid-cols-1 gap-3', props.className)}>
      <div className="flex flex-wrap items-center justify-between gap-2">
        <div>
          <h2 className="text-lg font-semibold">{title}</h2>
          <p className="text-sm text-muted">Klik tanggal pada kalender untuk memfilter timeline harian</p>
        </div>
        {showMonthPicker && onBulanChange && (
          <MonthInput
            aria-label="Pilih bulan"
            className="w-48"
            value={bulan}
            onChange={(next) => isMonth(next) && onBulanChange(next)}
          />
        )}
      </div>
      <dl className="grid grid-cols-2 gap-1.5 sm:grid-cols-5">
        {totalsOrder.map((status) => (
          <div key={status} className="flex items-baseline justify-between rounded-md bg-sunken px-2.5 py-1">
            <dt className="text-sm text-muted">{attendanceLabels[status]}</dt>
            <dd className={clsx('text-lg font-semibold', statusInk[status])}>{statistik?.[status] ?? 0}</dd>
          </div>
        ))}
      </dl>
      <div className="flex items-center justify-between font-semibold uppercase">
        <IconButton label="Bulan sebelumnya" icon={ChevronLeft} {...step(-1)} />
        {monthLabel(bulan)}
        <IconButton label="Bulan berikutnya" icon={ChevronRight} {...step(1)} />
      </div>
      <div className="grid grid-cols-7 gap-1 text-center">
        {(props.startOfWeek === 'MINGGU' ? ['MIN', ...week] : [...week, 'MIN']).map((name) => (
          <span key={name} className={clsx('rounded-sm py-1 text-xs text-muted', /SAB|MIN/.test(name) && 'bg-holiday')}>
            {name}
          </span>
        ))}
        {cells.map(({ date, day, mark, status, isWeekend }) => (
          <button
            key={date}
            type="button"
            aria-label={[dayHeading(date), status && attendanceLabels[status]].filter(Boolean).join(': ')}
            aria-pressed={date === selectedDate}
            style={day === 1 ? { gridColumnStart: blanks + 1 } : undefined}
            className={clsx(
              'grid h-13 content-start justify-items-center gap-0.5 rounded-md border pt-1 text-sm aria-pressed:border-pick aria-pressed:bg-pick-soft',
              isWeekend && 'bg-holiday',
            )}
            onClick={() => onDateSelect?.(date)}
          >
            {day}
            {mark && <LetterBox letter={mark} />}
          </button>
        ))}
      </div>
    </div>
  )
}
