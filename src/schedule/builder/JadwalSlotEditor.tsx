/*
 * A dialog that adds a lesson to a slot, or changes or empties one already there. What the user
 * enters sits in one form object; teacher, length, hours, clashes and the lessons to be replaced
 * are worked out from it at each render. useTeaching supplies the units on offer and the
 * assignments from which a teacher is suggested. Saving goes to one of two writes, for new hours
 * or for existing rows, and the dialog closes just when the write reports success.
 */
import { useQuery } from '@tanstack/react-query'
import { useState, type FormEvent } from 'react'

import { getDayLabel } from '@/core/dates'
import { guruMapelApi } from '@/teachers/assignments/api'
import { guruMapelQueries } from '@/teachers/assignments/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { Checkbox } from '@/ui/controls/Checkbox'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import type { SchoolWeek } from './queries'
import { findConflict, lessonsAt, slotRange, slotsBetween, timeRange, type Period, type ScheduleRow } from './rules'
import { useLessonChoices } from './useLessonChoices'
import type { LessonWrites } from './writes'

/**
 * An id in jadwal is what makes it an edit; without one, its fields merely fill in the form
 * beforehand.
 */
export type SlotEditorState = {
  day: string
  slotIndex: number
  /** The row being edited, or what a new lesson begins with. */
  jadwal: Partial<ScheduleRow>
  /** All hours of the edited lesson; none for a new one. */
  relatedJadwals: ScheduleRow[]
}

type Props = {
  state: SlotEditorState
  period: Period
  rows: ScheduleRow[]
  week: SchoolWeek
  writes: LessonWrites
  onClose: () => void
}

/** Fills an empty slot, or changes or empties a lesson. */
export function JadwalSlotEditor({ state, period, rows, week, writes, onClose }: Props) {
  const { day, slotIndex, jadwal, relatedJadwals: related } = state
  const { kelas, mapel, guru, namesOf } = useLessonChoices()
  // Reads jadwal at the first render alone, so the dialog has to be mounted anew to show another
  // slot.
  const [form, setForm] = useState({
    kelasId: jadwal.kelas_id ?? '',
    mapelId: jadwal.mapel_id ?? '',
    /** Whom the user has chosen, or whose timetable the new lesson is for. */
    guruId: (!jadwal.id && jadwal.guru_id) || '',
    unitId: jadwal.unit_pengajaran_id ?? '',
    durasiJp: 1,
    applyToAllSpans: true,
  })
  // Holds back the messages about empty fields until the first attempt to save; after that they
  // follow the input.
  const [wasSent, setSent] = useState(false)
  const { kelasId, mapelId, unitId, applyToAllSpans } = form
  // Builds on the form of the current render, so fields that change together have to go into one
  // call: a second call in the same event would undo the first.
  const change = (next: Partial<typeof form>) => setForm({ ...form, ...next })
  const { units, assignments } = useTeaching(period, kelasId, mapelId)
  // Undefined while the units are being read, or when the lesson's unit is not among those on
  // offer.
  const unit = units.find(({ id }) => id === unitId)
  const assignment = assignments.find((one) => one.mapel_id === mapelId && one.kelas_id === kelasId)
  // A lesson keeps its teacher as long as it keeps its subject and unit.
  const isAnother = mapelId !== jadwal.mapel_id || (!!unitId && unitId !== jadwal.unit_pengajaran_id)
  // The user's choice wins. After a change of subject or unit the teacher of the unit comes next,
  // or without a unit the one assigned to subject and class; last comes the lesson's own teacher.
  // So a lesson of teacher A moved to a subject assigned to B suggests B, and going back to the
  // old subject and unit brings A again.
  const guruId = form.guruId || (isAnother && (unit ?? assignment)?.guru_id) || jadwal.guru_id || ''

  const isNew = !jadwal.id
  // With 8 as the last lesson slot, a start at 6 leaves 8 - 6 + 1 = 3 hours. With no slots at all
  // the inner maximum is -Infinity, and the outer one lifts the result to 1.
  const longest = Math.max(1, Math.max(...week.lessonSlots(kelasId, day)) - slotIndex + 1)
  // Limited here and not in the form: a wish for 4 hours shrinks to 2 in a class with 2 left, and
  // is 4 again once there is room.
  const durasiJp = Math.min(form.durasiJp, longest)
  const edited = applyToAllSpans ? related : related.filter(({ id }) => id === jadwal.id)
  // Both saving and emptying work on these ids, so the checkbox governs both: with it off, a
  // lesson of 3 hours loses or changes just the one that was opened.
  const ids = edited.map(({ id }) => id)
  // New hours run on from the opened slot, so 2 hours from slot 3 are 3 and 4. An edited lesson
  // keeps the slots of its rows.
  const slots = isNew ? slotsBetween(slotIndex, slotIndex + durasiJp - 1) : edited.map((row) => row.slot_index)
  // Falls back on the opened slot if there are no rows. The heading relies on the related rows
  // being in order of their slots.
  const [first = slotIndex, last = slotIndex] = [slots[0], slots.at(-1)]
  const time = timeRange(week.resolveSlotTime, kelasId, day, slots)
  // No time means that no bell was found for these slots in the class. That stops a new lesson but
  // not an edit, so a lesson that already stands there can still be changed or removed.
  const isSilent = isNew && !!kelasId && !time

  const names = namesOf(kelasId, mapelId, guruId)
  const brush = { mapelId, guruId, guruName: names.Guru?.nama_guru }
  const lessons = { ...week, rows: week.atPresentBells(rows) }
  // Looks at each hour and takes the first clash of the teacher. Other kinds are passed over here;
  // lessons in the way of a new one are listed by `replaced`. This one informs the user, and save
  // does not depend on it.
  const clash = slots
    .map((slot) => findConflict(lessons, brush, { day, slot, kelasId }))
    .find((found) => found?.type === 'TEACHER')
  const replaced = isNew ? slots.flatMap((slot) => lessonsAt(rows, { day, slot, kelasId })) : []

  // A write that answers false leaves the dialog open with the input intact for another try.
  const closeAfter = async (write: Promise<boolean>) => (await write) && onClose()
  function save(event: FormEvent) {
    // Keeps the browser from sending the form itself, which would reload the page.
    event.preventDefault()
    setSent(true)
    // Comes after setSent, so that a refused attempt still brings up the messages. The test of
    // isSaving keeps a second submit from writing twice.
    if (!kelasId || !mapelId || !guruId || isSilent || writes.isSaving) return
    // The form holds '' for no unit, but the record takes null.
    const choice = { guru_id: guruId, mapel_id: mapelId, unit_pengajaran_id: unitId || null }
    const shown = {
      ...names,
      UnitPengajaran: unit ? { id: unit.id, nama_unit: unit.nama_unit, guru_id: guruId } : null,
    }
    // New lessons are addressed by class, day and slots, existing ones by their row ids; `shown`
    // carries the names that belong to the ids.
    void closeAfter(
      isNew
        ? writes.addSlotLessons({ ...choice, kelas_id: kelasId, hari: day }, slots, shown)
        : writes.saveSlotChanges(ids, choice, shown),
    )
  }

  // For the teacher it is given the derived id, so a suggested teacher satisfies it without a
  // choice by the user.
  const missing = (value: string, name: string) => wasSent && !value && `${name} wajib dipilih.`
  const searchable = { emptyMessage: 'Tidak ditemukan.' }
  const kelasName = kelas.options.find(({ value }) => value === kelasId)?.label ?? jadwal.Kelas?.nama_kelas ?? kelasId
  // Class and subject determine the units, so changing either clears the unit. Choosing a unit
  // also drops a teacher chosen by hand, to let the unit's own teacher come forward; "Tanpa unit"
  // leaves that choice alone. The class can be picked just when the slot was opened without one.
  return (
    <Modal
      size="lg"
      title={isNew ? 'Tambah Pelajaran' : 'Ubah Pelajaran'}
      description={[kelasName, `${getDayLabel(day)}, jam ke-${slotRange(first, last)}${time && ` (${time})`}`]
        .filter(Boolean)
        .join(' · ')}
      disableClose={writes.isSaving}
      onClose={onClose}
    >
      <form onSubmit={save}>
        <div className="grid gap-3.5">
          {!jadwal.kelas_id && (
            <FieldFrame label="Kelas" required error={missing(kelasId, 'Kelas')}>
              <SearchableSelect
                {...kelas}
                {...searchable}
                placeholder="Pilih kelas"
                emptyMessage="Tidak ditemukan."
                value={kelasId}
                onValueChange={(id) => change({ kelasId: id, unitId: '' })}
              />
            </FieldFrame>
          )}
          <FieldFrame label="Mata Pelajaran" required error={missing(mapelId, 'Mata pelajaran')}>
            <SearchableSelect
              {...mapel}
              {...searchable}
              placeholder="Pilih mata pelajaran"
              emptyMessage="Tidak ditemukan."
              value={mapelId}
              onValueChange={(id) => change({ mapelId: id, unitId: '' })}
            />
          </FieldFrame>
          {(units.length > 0 || unitId) && (
            <FieldFrame label="Unit Pengajaran">
              <Select
                options={[
                  { value: '', label: 'Tanpa unit' },
                  ...units.map(({ id, nama_unit }) => ({ value: id, label: nama_unit })),
                ]}
                placeholder={jadwal.UnitPengajaran?.nama_unit}
                value={unitId}
                onChange={(id) => change({ unitId: id, guruId: id ? '' : form.guruId })}
              />
            </FieldFrame>
          )}
          <FieldFrame label="Guru Pengampu" required error={missing(guruId, 'Guru')}>
            <SearchableSelect
              {...guru}
              {...searchable}
              placeholder={jadwal.Guru?.nama_guru ?? 'Pilih guru'}
              emptyMessage="Tidak ditemukan."
              value={guruId}
              onValueChange={(id) => change({ guruId: id })}
            />
          </FieldFrame>
          {isNew && (
            <FieldFrame label="Durasi">
              <Select
                options={slotsBetween(1, longest).map((hours) => ({ value: hours, label: `${hours} JP` }))}
                value={durasiJp}
                onChange={(hours) => change({ durasiJp: hours })}
              />
            </FieldFrame>
          )}
          {related.length > 1 && (
            <Checkbox
              label={`Terapkan ke seluruh ${related.length} JP pelajaran ini`}
              checked={applyToAllSpans}
              onCheckedChange={(isOn) => change({ applyToAllSpans: isOn })}
            />
          )}
          {isSilent && (
            <AppAlert variant="destructive">
              Jam ini tidak ada pada jam pelajaran kelas tersebut. Pilih jam lain.
            </AppAlert>
          )}
          {clash && <AppAlert variant="destructive">{clash.message}</AppAlert>}
          {replaced.length > 0 && (
            <AppAlert variant="warning">
              Akan menimpa:{' '}
              {replaced.map((row) => `${row.Mapel?.nama_mapel ?? 'pelajaran'} (jam ke-${row.slot_index})`).join(', ')}.
            </AppAlert>
          )}
        </div>
        <ModalFooter>
          {!isNew && (
            <AppButton
              variant="remove"
              className="sm:mr-auto"
              disabled={writes.isSaving}
              onClick={() => void closeAfter(writes.clearSlotLessons(ids))}
            >
              {`Kosongkan ${ids.length} JP`}
            </AppButton>
          )}
          <AppButton variant="outline" disabled={writes.isSaving} onClick={onClose}>
            Batal
          </AppButton>
          <AppButton type="submit" isLoading={writes.isSaving}>
            Simpan
          </AppButton>
        </ModalFooter>
      </form>
    </Modal>
  )
}

/** Who is assigned to what, and the teaching units of a subject that are open to a class. */
function useTeaching(period: Period, kelasId: string, mapelId: string) {
  // Empty until the assignments are read, so until then no teacher is suggested from them.
  const assignments = useQuery(guruMapelQueries.list(period)).data ?? []
  const filter = { ...period, mapel_id: mapelId, is_active: true }
  // The filter is part of the key, so each period and subject has its own cached answer; without a
  // subject nothing is asked.
  const all = useQuery({
    queryKey: ['guru-mapel', 'units-of-subject', filter],
    queryFn: () => guruMapelApi.getGuruMapelUnits(filter),
    enabled: !!mapelId,
  })
  // A unit assigned to class X is not offered to class Y, while an assignment that names no class
  // closes its units to nobody.
  const ofOthers = assignments
    .filter(({ kelas_id }) => kelas_id && kelas_id !== kelasId)
    .flatMap(({ UnitPengajaran }) => UnitPengajaran.map(({ id }) => id))
  return { assignments, units: all.data?.filter(({ id }) => !ofOthers.includes(id)) ?? [] }
}
