/*
 * Shows a date as a button that opens a calendar, and reports the choice as a day string. The
 * chosen day belongs to the caller; DatePicker itself holds only whether the calendar is open and
 * which day it stands on. Month draws the days around that one: arrow keys and month buttons
 * merely move it, while pressing a day reports it and closes the calendar. Moving about and
 * closing without a choice therefore leave the caller's value as it was.
 */
import clsx from 'clsx'
import { Calendar, ChevronLeft, ChevronRight, X } from 'lucide-react'
import { useEffect, useId, useRef, useState, type KeyboardEvent } from 'react'

import { formatTanggalIndonesia, MONTH_NAMES } from '@/core/dates'
import { addDays, addMonths, isDay, monthGrid, partsOf } from '@/core/days'
import { getTenantToday } from '@/core/time'
import { mergeClassNames } from '@/ui/theme/classNames'

import { IconButton } from './AppButton'
import { useFieldTies } from './FieldFrame'
import { Floating } from './Floating'

/**
 * Headings for the columns of `monthGrid`, which has to begin its weeks on the same day.
 */
const weekdays = ['Sen', 'Sel', 'Rab', 'Kam', 'Jum', 'Sab', 'Min']

/**
 * Where each key leads from the day shown: from 2026-01-31, ArrowDown goes to 2026-02-07. With
 * Shift, the page keys go a year instead of a month. A key that is not listed is left to the
 * browser.
 */
const moves: Record<string, (day: string, isFar: boolean) => string> = {
  ArrowLeft: (day) => addDays(day, -1),
  ArrowRight: (day) => addDays(day, 1),
  ArrowUp: (day) => addDays(day, -7),
  ArrowDown: (day) => addDays(day, 7),
  PageUp: (day, isFar) => addMonths(day, isFar ? -12 : -1),
  PageDown: (day, isFar) => addMonths(day, isFar ? 12 : 1),
}

type Props = {
  id?: string
  name?: string
  /** A calendar day, `2026-12-26`, or nothing. */
  value?: string | null
  /**
   * Hears an empty string when the date is cleared.
   */
  onChange: (day: string) => void
  placeholder?: string
  disabled?: boolean
  className?: string
  error?: boolean
  onBlur?: () => void
  /**
   * Points to the button that opens the calendar, so a form can focus it.
   */
  ref?: React.Ref<HTMLButtonElement>
  'aria-label'?: string
  'aria-describedby'?: string
  'aria-invalid'?: React.AriaAttributes['aria-invalid']
}

/** A date, chosen from a calendar. */
export function DatePicker(props: Props) {
  const { value, onChange, placeholder = 'Pilih tanggal', disabled, className, error, onBlur, ref, ...control } = props
  const [isOpen, open] = useState(false)
  const field = useRef<HTMLDivElement>(null)
  // Text that is no valid day counts as no choice and shows the placeholder. The clear button
  // depends on `value` itself, so such text can still be removed.
  const chosen = value && isDay(value) ? value : undefined
  const [shown, show] = useState(chosen ?? getTenantToday())
  const [known, setKnown] = useState(chosen)
  // Follows a `value` changed from outside during the render itself, so the calendar does not
  // first appear with the old month. `setKnown` is what ends this: without it the condition would
  // hold again in every render.
  if (chosen !== known) {
    setKnown(chosen)
    // After clearing there is no day to go to, so the calendar stays where it was.
    if (chosen) show(chosen)
  }
  const ties = useFieldTies(control)
  const calendar = useId()

  return (
    <div ref={field} className="relative">
      <button
        type="button"
        ref={ref}
        {...control}
        {...ties}
        aria-invalid={error || ties['aria-invalid']}
        role="combobox"
        aria-haspopup="dialog"
        aria-controls={calendar}
        aria-expanded={isOpen}
        disabled={disabled}
        className={mergeClassNames(
          'flex control items-center gap-2 text-left disabled:cursor-not-allowed disabled:opacity-60',
          value && !disabled && 'pr-10',
          className,
        )}
        onClick={() => open(!isOpen)}
        onBlur={onBlur}
      >
        <Calendar className="size-4 shrink-0 text-muted" aria-hidden />
        <span className={clsx('truncate', !chosen && 'text-faint')}>
          {chosen ? formatTanggalIndonesia(chosen) : placeholder}
        </span>
      </button>
      {value && !disabled && (
        <button
          type="button"
          aria-label="Hapus tanggal"
          className="absolute inset-y-0 right-0 grid w-10 place-items-center text-muted hover:text-ink touch:w-11"
          onClick={() => onChange('')}
        >
          <X className="size-4" aria-hidden />
        </button>
      )}
      {isOpen && (
        <Floating
          anchor={field}
          id={calendar}
          role="dialog"
          aria-label="Kalender"
          className="w-70 p-3"
          style={{ minWidth: 0 }}
          onClose={() => open(false)}
        >
          <Month
            shown={shown}
            chosen={chosen}
            onShow={show}
            onChoose={(day) => {
              onChange(day)
              open(false)
            }}
          />
        </Floating>
      )}
    </div>
  )
}

/**
 * `shown` is a full day and not just a month: it decides which month is drawn and which day takes
 * the focus.
 */
type MonthProps = { shown: string; chosen?: string; onShow: (day: string) => void; onChoose: (day: string) => void }

function Month({ shown, chosen, onShow, onChoose }: MonthProps) {
  const { year, month } = partsOf(shown)
  const today = getTenantToday()
  const grid = useRef<HTMLDivElement>(null)
  // Exactly the day shown has tabindex 0, so Tab stops once in the grid and this finds the day the
  // keys stand on.
  const focusDay = () => grid.current?.querySelector<HTMLElement>('[tabindex="0"]')?.focus({ preventScroll: true })
  // Month exists only while the calendar is open, so this moves the focus in at each opening. It
  // must not run again when `shown` changes, or the month buttons would lose the focus at every
  // click.
  useEffect(focusDay, [])

  function move(event: KeyboardEvent) {
    const next = moves[event.key]?.(shown, event.shiftKey)
    // Returning before `preventDefault` keeps Tab, Enter and Escape working; the keys handled here
    // would otherwise scroll the page.
    if (!next) return
    event.preventDefault()
    onShow(next)
    // The new day gets its tabindex only when `onShow` has rendered, so the focus waits for the
    // next frame.
    requestAnimationFrame(focusDay)
  }

  return (
    <>
      <div className="flex items-center justify-between">
        <IconButton small icon={ChevronLeft} label="Bulan sebelumnya" onClick={() => onShow(addMonths(shown, -1))} />
        <span className="text-base font-semibold" aria-live="polite">
          {MONTH_NAMES[month]} {year}
        </span>
        <IconButton small icon={ChevronRight} label="Bulan berikutnya" onClick={() => onShow(addMonths(shown, 1))} />
      </div>
      <div className="mt-2 grid grid-cols-7 text-center text-xs text-muted" aria-hidden>
        {weekdays.map((name) => (
          <span key={name}>{name}</span>
        ))}
      </div>
      {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- arrows move along the days in it */}
      <div ref={grid} className="mt-1 grid grid-cols-7" onKeyDown={move}>
        {monthGrid(shown).map((day) => (
          <button
            key={day}
            type="button"
            aria-label={formatTanggalIndonesia(day)}
            aria-pressed={day === chosen}
            aria-current={day === today ? 'date' : undefined}
            tabIndex={day === shown ? 0 : -1}
            className={clsx(
              'grid h-9 place-items-center rounded-md text-base touch:h-11',
              day === chosen ? 'bg-pick font-semibold text-white' : 'hover:bg-hover',
              day !== chosen && day === today && 'font-bold text-pick-ink ring-1 ring-pick ring-inset',
              day !== chosen && day !== today && partsOf(day).month !== month && 'text-faint',
            )}
            onClick={() => onChoose(day)}
          >
            {partsOf(day).day}
          </button>
        ))}
      </div>
    </>
  )
}
