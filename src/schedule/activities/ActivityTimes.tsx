/*
 * Edits the days and times of a draft that its parent owns. Each input sends a partial draft
 * through onChange, and the new value shows once the parent passes it back in draft. One helper
 * draws the start and end inputs both for the common times and for each day's own, and focusedDay
 * decides which line is highlighted and takes the focus.
 */
import clsx from 'clsx'
import { Copy } from 'lucide-react'
import { useEffect, useRef } from 'react'

import { DAY_OPTIONS, getDayLabel } from '@/core/dates'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { FieldFrame } from '@/ui/controls/FieldFrame'

import { durationText, timesOn, type Draft, type Times } from './rules'

type Props = { draft: Draft; onChange: (next: Partial<Draft>) => void; dayError?: string; timeError?: string }

/** An activity's days, with one pair of times for all or one for each. */
export function ActivityTimes({ draft, onChange, dayError, timeError }: Props) {
  const { days, isPerDay, focusedDay, perDay } = draft
  const focused = useRef<HTMLInputElement>(null)
  // Runs on mount and when focusedDay changes, so typing in another field does not lose the focus
  // to it. Without a matching line the ref is empty and nothing happens.
  useEffect(() => focused.current?.focus(), [focusedDay])

  // Calls change with both times, the untouched one carried over. The day is left out for the
  // common times; trim then removes the space that an empty day label would leave.
  const pair = (times: Times, change: (times: Times) => void, day?: string) => (
    <>
      <AppInput
        type="time"
        ref={day && day === focusedDay ? focused : undefined}
        aria-label={`Jam mulai ${getDayLabel(day)}`.trim()}
        className="w-30"
        value={times.start}
        onChange={({ target }) => change({ ...times, start: target.value })}
      />
      –
      <AppInput
        type="time"
        aria-label={`Jam selesai ${getDayLabel(day)}`.trim()}
        className="w-30"
        value={times.end}
        onChange={({ target }) => change({ ...times, end: target.value })}
      />
      <span className="grow text-sm text-muted">{durationText(times.start, times.end, 'long')}</span>
    </>
  )
  const line = 'flex flex-wrap items-center gap-2'
  // The checkbox sends only its flag, so switching modes discards neither times nor perDay here.
  // Copying rebuilds perDay from the chosen days alone, which drops entries kept for days no
  // longer chosen.
  return (
    <>
      <FieldFrame required label="Hari Pelaksanaan" error={dayError}>
        <div className={line}>
          {DAY_OPTIONS.map(({ id, label, short }) => {
            // A newly chosen day goes to the end, so the lines per day follow the order of
            // choosing: with A and C chosen, pressing B gives A, C, B.
            const isChosen = days.includes(id)
            return (
              <AppButton
                key={id}
                variant={isChosen ? 'default' : 'outline'}
                aria-label={label}
                aria-pressed={isChosen}
                onClick={() => onChange({ days: isChosen ? days.filter((day) => day !== id) : [...days, id] })}
              >
                {short}
              </AppButton>
            )
          })}
        </div>
      </FieldFrame>
      <FieldFrame required label="Waktu" error={timeError}>
        {!isPerDay && <div className={line}>{pair(draft.times, (times) => onChange({ times }))}</div>}
        {isPerDay &&
          days.map((day) => (
            <div key={day} className={clsx(line, 'rounded-md p-1', day === focusedDay && 'bg-pick-soft')}>
              <b className="w-full font-medium sm:w-16">{getDayLabel(day)}</b>
              {pair(timesOn(draft, day), (times) => onChange({ perDay: { ...perDay, [day]: times } }), day)}
              <IconButton
                icon={Copy}
                label="Samakan jam ini ke semua hari"
                onClick={() => onChange({ perDay: Object.fromEntries(days.map((one) => [one, timesOn(draft, day)])) })}
              />
            </div>
          ))}
        <Checkbox
          label="Jam berbeda tiap hari"
          checked={isPerDay}
          onCheckedChange={(isOn) => onChange({ isPerDay: isOn })}
        />
      </FieldFrame>
    </>
  )
}
