/*
 * Shows the exam timetable as a grid, with slots grouped by day down the side and one column for
 * each grade, and lets the user plan, save and publish it. Days, cells and the way of publishing
 * are held by useTimetable; the edits made here go back through its change function, which is
 * handed only the parts that differ. What each grade may choose from is worked out from the desk,
 * and how far it is planned from the cells. Warnings above the grid ask for another round of
 * publishing when classes lack sessions or rooms have moved. The published sessions are listed
 * underneath.
 */
import { Eraser, Save } from 'lucide-react'
import { useMemo, type CSSProperties } from 'react'
import toast from 'react-hot-toast'

import { getTenantToday, getTimezoneLabel } from '@/core/time'
import type { Desk } from '@/exams/desk/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Select } from '@/ui/controls/Select'
import { ListTools } from '@/ui/data/ListTools'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'

import { bankOptionsOf, departmentsOf, needsPackage, subjectOptionsOf } from './options'
import { PublishedSessionList } from './PublishedSessionList'
import { cellKey, dayNameOfDate, type ExamDay } from './rules'
import { addDay, addSlot, slotNumbersOf } from './slotEdits'
import { SlotFields } from './SlotFields'
import { TimetableCell } from './TimetableCell'
import { useTimetable } from './useTimetable'

const modes = [
  { value: 'per_rombel_ruang', label: 'Satu sesi per rombel' },
  { value: 'per_tingkat', label: 'Satu sesi per tingkat' },
]
/**
 * Shared by the heading and every slot, so that their columns line up. The number of grades comes
 * from the --grades variable set on the grid's wrapper: three grades give four columns, the first
 * one for the times. On narrow screens everything is stacked.
 */
const row = 'grid grid-cols-1 gap-3 p-3 lg:grid-cols-[13rem_repeat(var(--grades),minmax(0,1fr))]'

type Props = {
  desk: Desk
  hasUnsavedRooms: boolean
  /** How many published sessions still name a room that their class has left. */
  movedCount: number
  /** The classes that have no session yet for a paper that was written later. */
  lacking: string[]
  /** What is changed and not saved, and how it is set. */
  edits: Parameters<typeof useTimetable>[2]
}

export default function ExamTimetableMatrix({ desk, hasUnsavedRooms, movedCount, lacking, edits }: Props) {
  const { grades, assignments, banks, rooms } = desk
  // What remains in timetable are the actions and flags, such as publish, dropDay and isChanged.
  const { days, matrix, change, isBusy, ...timetable } = useTimetable(desk, hasUnsavedRooms, edits)
  // Depends on the desk alone, not on days or matrix, so filling a cell does not build all the
  // options again.
  const offers = useMemo(
    () =>
      grades.map((grade) => {
        // A grade that has no classes at all is still offered packages. Only classes that are
        // there and have no majors rule them out.
        const classes = rooms.filter(({ tingkat }) => tingkat === grade)
        const departments = departmentsOf(classes)
        // Where classes have no majors, there are no packages.
        const hasPackages = !classes.length || departments.length > 0
        return {
          grade,
          classCount: classes.length,
          departments,
          subjects: subjectOptionsOf(grade, assignments, banks, hasPackages),
          banks: bankOptionsOf(grade, assignments, banks),
        }
      }),
    [grades, assignments, banks, rooms],
  )
  // Kept out of the memo because it counts filled cells and so changes with each edit.
  const columns = offers.map((offer) => {
    // Goes through the slots that exist instead of through the matrix, so a cell whose slot is
    // gone is not counted. Empty cells vanish through the empty array. A subject placed twice
    // counts twice, which is why the badge caps the number: nine placed of eight expected shows
    // 8/8.
    const placed = days.flatMap((day) =>
      day.sessions.flatMap((slot) => matrix[cellKey(day.day_index, slot.session_index, offer.grade)] || []),
    )
    // All majors share one package, so it adds a single paper however many majors there are: seven
    // subjects and a package make eight expected.
    const hasPackage = offer.departments.length > 0 && needsPackage(offer.subjects, offer.banks)
    return { ...offer, placed, expected: offer.subjects.length + Number(hasPackage) }
  })
  const numbers = slotNumbersOf(days)
  // Finds the day by its day_index, so an edit may change anything about a day except that number.
  const setDay = (changed: ExamDay) =>
    change({ days: days.map((day) => (day.day_index === changed.day_index ? changed : day)) })

  function addToAll() {
    // Every day gets the same new number, one above the last in use anywhere. If one day has slots
    // 1 and 2 and another 1 to 3, both get 4, and the first day skips 3. With no slots at all,
    // numbering starts at 1. A shared number is what lets the list at the bottom remove a slot
    // from all days at once.
    change({ days: days.map((day) => addSlot(day, (numbers.at(-1) ?? 0) + 1)) })
    toast.success('Slot sesi baru berhasil ditambahkan ke seluruh hari ujian!')
  }

  // Some handlers below have rules of their own. Clearing a date is ignored, since a day has to
  // keep one, and a new date brings its weekday name along so that the two agree. A changed slot
  // is found by identity, so it must be the very object from day.sessions. dropSlot is given the
  // day when one slot is removed, and only the number when it is to go from all days.
  return (
    <section className="grid grid-cols-1 gap-3">
      <div className="flex flex-wrap items-center gap-2">
        <div className="w-52">
          <Select
            aria-label="Cara menerbitkan"
            options={modes}
            value={timetable.generationMode}
            onChange={(generationMode) => change({ generationMode })}
          />
        </div>
        <span className="text-sm text-warning-ink empty:hidden">
          {timetable.isChanged && 'Rancangan belum disimpan'}
        </span>
        <fieldset disabled={isBusy} className="ml-auto flex gap-2">
          <ListTools
            tools={[
              { label: 'Simpan Rancangan', icon: Save, onClick: () => void timetable.save() },
              { label: 'Kosongkan Jadwal Terbit', icon: Eraser, onClick: () => void timetable.clear() },
            ]}
          />
        </fieldset>
        <AppButton className="max-lg:ml-auto" disabled={isBusy} onClick={timetable.publish}>
          Terbitkan Jadwal
        </AppButton>
      </div>
      {lacking.length > 0 && (
        <AppAlert variant="warning" size="sm">
          Jadwal terbit belum lengkap untuk {lacking.join(', ')}. Terbitkan jadwal lagi.
        </AppAlert>
      )}
      {movedCount > 0 && (
        <AppAlert variant="warning" size="sm">
          Ruang {movedCount} sesi berubah sejak jadwal terbit. Kartu login sudah memakai ruang baru, sesinya belum.{' '}
          <button
            type="button"
            className="target font-semibold underline"
            disabled={isBusy}
            onClick={timetable.publish}
          >
            Terbitkan lagi
          </button>
        </AppAlert>
      )}
      <div
        className="divide-y divide-line overflow-hidden rounded-lg border border-line bg-surface"
        style={{ '--grades': grades.length } as CSSProperties}
      >
        <div className={`${row} text-sm`}>
          <span className="text-muted">Mulai, selesai ({getTimezoneLabel()}), menit</span>
          {columns.map(({ grade, classCount, placed: { length }, expected }) => (
            <p key={grade}>
              <b>Kelas {grade}</b> <span className="text-muted">{classCount} Rombel</span>{' '}
              <Badge variant={expected && length >= expected ? 'success' : 'neutral'}>
                {Math.min(length, expected)}/{expected} Terplot
              </Badge>
            </p>
          ))}
        </div>
        {days.map((day) => (
          <div key={day.day_index} className="divide-y divide-line">
            <div className="flex flex-wrap items-center gap-3 bg-sunken px-3 py-2">
              <h3 className="font-semibold">
                Hari {day.day_index} • {day.nama_hari}
              </h3>
              <div className="w-40">
                <AppInput
                  type="date"
                  aria-label={`Tanggal hari ke-${day.day_index}`}
                  value={day.tanggal}
                  onChange={({ target: { value } }) =>
                    value && setDay({ ...day, tanggal: value, nama_hari: dayNameOfDate(value) })
                  }
                />
              </div>
              <AppButton
                variant="ghost"
                size="sm"
                onClick={() => {
                  // No number is passed here, unlike when a slot is added to all days, so addSlot
                  // picks one from this day alone.
                  setDay(addSlot(day))
                  toast.success(`Slot sesi baru ditambahkan ke Hari ke-${day.day_index}`)
                }}
              >
                + Sesi
              </AppButton>
              <AppButton
                variant="ghost"
                size="sm"
                aria-label={`Hapus hari ke-${day.day_index}`}
                onClick={() => void timetable.dropDay(day)}
              >
                Hapus Hari
              </AppButton>
            </div>
            {day.sessions.map((slot) => (
              <div key={slot.session_index} className={row}>
                <SlotFields
                  slot={slot}
                  dayName={day.nama_hari}
                  onChange={(changed) =>
                    setDay({ ...day, sessions: day.sessions.map((one) => (one === slot ? changed : one)) })
                  }
                  onRemove={() => void timetable.dropSlot(slot.session_index, day)}
                />
                {columns.map((column) => {
                  // The same key reads the cell, writes it and identifies it to React. It contains
                  // the day, the slot and the grade, so cells of different grades in one slot do
                  // not overwrite each other. A change copies the matrix and replaces this one
                  // entry.
                  const key = cellKey(day.day_index, slot.session_index, column.grade)
                  return (
                    <TimetableCell
                      key={key}
                      {...{ desk, day, slot, column }}
                      value={matrix[key] ?? ''}
                      onChange={(value) => change({ matrix: { ...matrix, [key]: value } })}
                    />
                  )
                })}
              </div>
            ))}
          </div>
        ))}
      </div>
      <div className="flex flex-wrap gap-2">
        <AppButton variant="outline" onClick={() => change({ days: addDay(days, getTenantToday()) })}>
          Tambah Hari
        </AppButton>
        <AppButton variant="outline" onClick={addToAll}>
          Tambah Sesi di Semua Hari
        </AppButton>
        <div className="w-60">
          <Select
            aria-label="Hapus sesi dari semua hari"
            placeholder="Hapus sesi dari semua hari..."
            value={null}
            options={numbers.map((value) => ({ value, label: `Sesi ${value}` }))}
            onChange={(n: number) => void timetable.dropSlot(n)}
          />
        </div>
      </div>
      <PublishedSessionList sessions={desk.sessions} rooms={rooms} />
    </section>
  )
}
