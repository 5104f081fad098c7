/*
 * Shows one shift at a time, its mode and name on one side and its school day on the other, and
 * lets an editor change them. The panel keeps just the chosen id; the shift itself is read from
 * the configuration, and edits travel back through changeShift as a whole new configuration.
 * ShiftDays works on either the usual day or one weekday's own pattern, turns a bell edit into a
 * new shift and hands that up. Leaving out its onChange is what makes it read-only.
 */
import { CalendarDays, Minus, Plus, RotateCcw, Trash2 } from 'lucide-react'
import { useState } from 'react'

import { useJenjang } from '@/academic/state'
import { DAY_OPTIONS, getDayLabel } from '@/core/dates'
import {
  deriveShiftParams,
  getDefaultJamSlots,
  operationalMode,
  type DayPattern,
  type LessonHourShift,
} from '@/schedule/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Notice } from '@/ui/feedback/Feedback'

import { addSlot, MOST_SLOTS, patternOf, removeLastSlot, setSlotLength } from './bells'
import { BellTable } from './BellTable'
import { CountInput } from './inputs'
import type { PanelProps } from './JamKBMView'
import { addShift, changeShift, removeShift } from './rules'

const modes = [
  { value: 'SINGLE', label: 'Satu shift (reguler)' },
  { value: 'MULTI', label: 'Dua shift (pagi dan siang)' },
] as const

/** The school's shifts, one at a time. */
export default function JamKBMShiftPanel({ shiftConfig: config, onShiftConfigChange: change, readOnly }: PanelProps) {
  const [shiftId, setShiftId] = useState<string>()
  const { shifts } = config
  // Falls back to the first shift before one is chosen and after the chosen one has been removed.
  // It counts on there being at least one, which is why removal is offered from two shifts on.
  const shift = shifts.find(({ id }) => id === shiftId) ?? shifts[0]!
  // changeShift gets the shift as it was and as it becomes, because a daily maximum that equalled
  // the old number of hours has to rise with a further one.
  const edit = (next: LessonHourShift) => change(changeShift(config, shift, next))

  // Also the way into the MULTI mode while there is a single shift, so that choosing two shifts
  // brings the second one along.
  function add() {
    const next = addShift(config)
    change(next)
    // The new shift is the last of the list. Its id is read from next, because config still holds
    // the old shifts until the parent renders again.
    setShiftId(next.shifts.at(-1)!.id)
  }

  return (
    <div className="grid lg:grid-cols-[18rem_minmax(0,1fr)]">
      <div className="grid content-start gap-3 px-gutter py-3 max-lg:border-b lg:border-r lg:p-3">
        <FieldFrame label="Mode operasional">
          <Select
            options={modes}
            value={operationalMode(config)}
            disabled={readOnly}
            onChange={(mode) =>
              mode === 'MULTI' && shifts.length === 1 ? add() : change({ ...config, operational_mode: mode })
            }
          />
        </FieldFrame>
        {shifts.length > 1 && operationalMode(config) === 'SINGLE' && (
          <AppAlert variant="warning" size="sm">
            Kelas tetap mengikuti shift yang ditetapkan untuknya, sampai shift itu dihapus.
          </AppAlert>
        )}
        {shifts.length > 1 && (
          <FieldFrame label="Shift">
            <Select
              options={shifts.map(({ id, name }) => ({ value: id, label: name }))}
              value={shift.id}
              onChange={setShiftId}
            />
          </FieldFrame>
        )}
        <AppInput
          label="Nama shift"
          value={shift.name}
          disabled={readOnly}
          onChange={({ target }) => edit({ ...shift, name: target.value })}
        />
        {!readOnly && (
          <div className="flex flex-wrap gap-2">
            <AppButton variant="outline" size="sm" onClick={add}>
              <Plus aria-hidden /> Tambah Shift
            </AppButton>
            {shifts.length > 1 && (
              <AppButton variant="remove" size="sm" onClick={() => change(removeShift(config, shift.id))}>
                <Trash2 aria-hidden /> Hapus Shift
              </AppButton>
            )}
          </div>
        )}
      </div>
      <ShiftDays key={shift.id} shift={shift} onChange={readOnly ? undefined : edit} />
    </div>
  )
}

type DaysProps = { shift: LessonHourShift; onChange?: (shift: LessonHourShift) => void }

/** A shift's usual day, and the weekdays that differ from it. */
function ShiftDays({ shift, onChange }: DaysProps) {
  const { jenjang } = useJenjang()
  // The choice belongs to one shift: the panel passes the shift's id as key, so another shift
  // starts at the usual day again.
  const [day, setDay] = useState('')
  // A pattern without slots counts as none, so its weekday is shown as following the usual day.
  const ownPattern = (code: string) => (shift.day_patterns?.[code]?.slots.length ? shift.day_patterns[code] : undefined)
  // Undefined for a weekday that follows the usual day; the notice then takes the place of the
  // table, and the buttons for single hours are left out.
  const bells = day ? ownPattern(day) : shift
  const days = [
    { value: '', label: 'Hari biasa' },
    ...DAY_OPTIONS.map(({ id, label }) => ({ value: id, label: ownPattern(id) ? `${label} (pola khusus)` : label })),
  ]

  // On the usual day the pattern's fields are spread over the shift, which keeps its id, name and
  // weekday patterns. On a weekday the pattern replaces what stood under that code, and the usual
  // day stays as it was.
  const edit =
    onChange &&
    ((pattern: DayPattern) =>
      onChange(day ? { ...shift, day_patterns: { ...shift.day_patterns, [day]: pattern } } : { ...shift, ...pattern }))
  // Removes the weekday's entry itself, not just its slots. The weekday stays chosen, so the
  // notice with the button for a new pattern appears.
  function dropPattern() {
    const others = Object.entries(shift.day_patterns ?? {}).filter(([code]) => code !== day)
    onChange?.({ ...shift, day_patterns: Object.fromEntries(others) })
  }

  return (
    <div className="min-w-0">
      <div className="grid grid-cols-[3fr_2fr] items-end gap-3 border-b px-gutter py-3 sm:max-w-none sm:grid-cols-[14rem_9rem] lg:p-3">
        <FieldFrame label="Hari">
          <Select options={days} value={day} onChange={setDay} />
        </FieldFrame>
        {bells && edit && (
          <CountInput
            label="Menit per JP"
            min={20}
            max={120}
            value={deriveShiftParams(bells.slots).slot_duration}
            onChange={(minutes) => edit(setSlotLength(bells, minutes))}
          />
        )}
      </div>
      {bells ? (
        <BellTable bells={bells} onChange={edit} />
      ) : (
        <Notice icon={CalendarDays} title={`${getDayLabel(day)} mengikuti jam hari biasa`}>
          {edit && (
            <AppButton variant="outline" onClick={() => edit(patternOf(shift.slots, shift.breaks))}>
              <Plus aria-hidden /> Buat Pola Khusus
            </AppButton>
          )}
        </Notice>
      )}
      {bells && edit && (
        <div className="flex flex-wrap gap-2 border-t px-gutter py-3 lg:p-3">
          <AppButton
            variant="outline"
            size="sm"
            disabled={bells.slots.length >= MOST_SLOTS}
            onClick={() => edit(addSlot(bells))}
          >
            <Plus aria-hidden /> Tambah JP
          </AppButton>
          <AppButton
            variant="outline"
            size="sm"
            disabled={bells.slots.length <= 1}
            onClick={() => edit(removeLastSlot(bells))}
          >
            <Minus aria-hidden /> Hapus JP Terakhir
          </AppButton>
          {day ? (
            <AppButton variant="remove" size="sm" onClick={dropPattern}>
              <Trash2 aria-hidden /> Hapus Pola Khusus
            </AppButton>
          ) : (
            <AppButton variant="ghost" size="sm" onClick={() => edit(patternOf(getDefaultJamSlots(jenjang)))}>
              <RotateCcw aria-hidden /> Pakai Jam Standar {jenjang}
            </AppButton>
          )}
        </div>
      )}
    </div>
  )
}
