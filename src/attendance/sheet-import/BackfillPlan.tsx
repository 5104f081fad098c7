/*
 * Edits the plan for a manual backfill: its title, agenda mode, direct sync, dates and classes.
 * The form keeps no copy of the plan; an edit leaves through onChange as a partial change and
 * comes back in as props. Dates holds only what is being typed and hands up a whole new list,
 * which BackfillPlan strips of duplicates and sorts before passing it on. The dates are ISO day
 * strings, so a plain text sort is chronological.
 */
import { X } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { romanGrade } from '@/academic/rules'
import { dayHeading } from '@/attendance/tracking/rules'
import { addDays, isDay, weekdayIndex } from '@/core/days'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'

import { GuardSwitch } from './GuardSwitch'
import { agendaModes, entryClassesOf, entryGradeOf, type AgendaMode, type StagingClassOption } from './rules'

/** Until classes are chosen, the plan is for the tenth grade. */
export type Plan = { title: string; mode: AgendaMode; isDirect: boolean; dates: string[]; kelasIds?: string[] }

type Props = {
  plan: Plan
  /**
   * Kept apart from plan.kelasIds, which may be undefined. The count, the ticks and the toggles
   * below work from this list.
   */
  kelasIds: string[]
  classes: StagingClassOption[]
  onChange: (change: Partial<Plan>) => void
}

const modes = (Object.keys(agendaModes) as AgendaMode[]).map((value) => ({ value, label: agendaModes[value] }))

export function BackfillPlan({ plan, kelasIds, classes, onChange }: Props) {
  const [entry, all] = [entryClassesOf(classes), classes.map(({ id }) => id)]
  const entryName = `Kelas ${romanGrade(entryGradeOf(classes))}`
  // Returns a click handler. The ids replace the whole choice rather than add to it, and an empty
  // array is a choice of no classes, which differs from leaving plan.kelasIds undefined.
  const choose = (ids: string[], message: string) => () => {
    onChange({ kelasIds: ids })
    toast.success(message)
  }
  return (
    <div className="grid grid-cols-1 gap-3">
      <div className="grid gap-x-3 gap-y-1 sm:grid-cols-2">
        <AppInput label="Judul" value={plan.title} onChange={({ target }) => onChange({ title: target.value })} />
        <FieldFrame label="Agenda">
          <Select options={modes} value={plan.mode} onChange={(mode) => onChange({ mode })} />
        </FieldFrame>
        <Checkbox
          label="Langsung sinkronkan ke presensi"
          checked={plan.isDirect}
          onChange={(isDirect) => onChange({ isDirect })}
        />
        <GuardSwitch />
      </div>
      <Dates dates={plan.dates} onChange={(dates) => onChange({ dates: [...new Set(dates)].sort() })} />
      <div className="flex flex-wrap items-center gap-2 border-t pt-3">
        <h3 className="grow font-semibold">{`${kelasIds.length} rombel, sekitar ${kelasIds.length * 36} siswa`}</h3>
        <AppButton variant="toolbarOutline" onClick={choose(entry, `Dipilih ${entry.length} Rombel ${entryName}.`)}>
          {entryName}
        </AppButton>
        <AppButton variant="toolbarOutline" onClick={choose(all, `Dipilih seluruh ${all.length} Rombel Kelas.`)}>
          Semua Rombel
        </AppButton>
        <AppButton variant="toolbarOutline" onClick={choose([], 'Pilihan rombel kelas dikosongkan.')}>
          Kosongkan
        </AppButton>
      </div>
      <div className="grid grid-cols-2 sm:grid-cols-5">
        {classes.map(({ id, nama_kelas }) => (
          <Checkbox
            key={id}
            label={nama_kelas}
            checked={kelasIds.includes(id)}
            onChange={(isOn) =>
              onChange({ kelasIds: isOn ? [...kelasIds, id] : kelasIds.filter((other) => other !== id) })
            }
          />
        ))}
      </div>
    </div>
  )
}

function Dates({ dates, onChange }: { dates: string[]; onChange: (dates: string[]) => void }) {
  // Typed values stay here until a button is pressed, so an unfinished date never reaches the
  // plan.
  const [typed, type] = useState({ start: '', end: '', single: '' })
  const [hasSundays, setSundays] = useState(false)
  const { start, end, single } = typed
  // Called as a plain function, not rendered as a component. A component defined in here would be
  // a new type on each render, and its input would remount and lose focus while typing.
  const field = (name: keyof typeof typed, label: string) => (
    <AppInput
      type="date"
      label={label}
      value={typed[name]}
      onChange={({ target }) => type({ ...typed, [name]: target.value })}
    />
  )
  function addRange() {
    if (!isDay(start) || !isDay(end)) return void toast.error('Mohon pilih tanggal mulai dan tanggal selesai')
    // Comparing the strings works because ISO days sort as text in date order.
    if (start > end) return void toast.error('Tanggal mulai tidak boleh lebih besar dari tanggal selesai')
    // A slip in the year would ask for thousands of columns.
    if (end > addDays(start, 365)) return void toast.error('Rentang tanggal paling lama satu tahun.')
    // Offsets 0 to 365 reach the furthest end allowed above, and the filter cuts the surplus.
    // Sunday is taken as index 6: from 2024-08-02 to 2024-08-05 this gives the 2nd, 3rd and 5th,
    // and with Sundays also the 4th.
    const days = Array.from({ length: 366 }, (_, n) => addDays(start, n)).filter(
      (day) => day <= end && (hasSundays || weekdayIndex(day) < 6),
    )
    // Days already listed may be sent again, since the parent's Set drops them. The toast counts
    // the days of the range, not only the new ones.
    onChange([...dates, ...days])
    toast.success(`Berhasil menambahkan ${days.length} tanggal pelaksanaan.`)
  }
  function addSingle() {
    if (!isDay(single)) return
    if (dates.includes(single)) return void toast.error('Tanggal ini sudah ada dalam daftar.')
    onChange([...dates, single])
    // Only the single date is cleared; a range being typed beside it stays.
    type({ ...typed, single: '' })
  }
  return (
    <>
      <div className="grid grid-cols-1 items-end gap-2 border-t pt-3 sm:grid-cols-2 md:grid-cols-4">
        {field('start', 'Tanggal mulai')}
        {field('end', 'Tanggal selesai')}
        <Checkbox label="Sertakan Minggu" checked={hasSundays} onChange={setSundays} />
        <AppButton variant="outline" onClick={addRange}>
          Tambah Rentang
        </AppButton>
        {field('single', 'Satu tanggal')}
        <AppButton variant="outline" onClick={addSingle}>
          Tambah Tanggal
        </AppButton>
      </div>
      <div className="flex max-h-40 flex-wrap gap-1.5 overflow-y-auto empty:hidden">
        {dates.map((date) => (
          <AppButton
            key={date}
            variant="secondary"
            size="xs"
            aria-label={`Hapus ${dayHeading(date, 'short')}`}
            onClick={() => onChange(dates.filter((other) => other !== date))}
          >
            {dayHeading(date, 'short')} <X aria-hidden />
          </AppButton>
        ))}
      </div>
    </>
  )
}
