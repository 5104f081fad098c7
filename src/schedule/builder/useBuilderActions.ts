/*
 * Decides what a click on the timetable grid leads to: a write, a message, the lesson editor or
 * the clash dialog. The current tool and the chosen class, subject and teacher come from the view,
 * while this hook holds the cells being saved and the state of the two dialogs. Writes go through
 * useLessonWrites, which runs them one after another and reports their outcome. The result is
 * grouped by the part of the screen that uses it.
 */
import { useMemo, useState } from 'react'
import toast from 'react-hot-toast'

import { useAuthStore } from '@/core/session'
import { useConfirm } from '@/ui/dialog/Confirm'

import { ACTIVITY_IS_NO_LESSON, askToDelete } from './askToDelete'
import type { BuilderView } from './BuilderToolbar'
import type { SlotEditorState } from './JadwalSlotEditor'
import type { SchoolWeek } from './queries'
import {
  cellKey,
  findConflict,
  freeSlots,
  freeTeachers,
  isOfBrush,
  lessonRows,
  lessonsAt,
  type ClashResolutionState,
  type Period,
  type Place,
  type ScheduleRow,
} from './rules'
import type { LessonChoices } from './useLessonChoices'
import { useLessonWrites } from './writes'

type Builder = {
  period: Period
  view: BuilderView
  changeView: (next: Partial<BuilderView>) => void
  rows: ScheduleRow[]
  cells: Map<string, ScheduleRow[]>
  week: SchoolWeek
  choices: LessonChoices
  onChange?: () => void
}

/** What a click on the grid does with each tool, and the dialogs that it leads to. */
export function useBuilderActions({ period, view, changeView, rows, cells, week, choices, onChange }: Builder) {
  const { viewMode, toolMode, kelasId, guruId, mapelId } = view
  const confirm = useConfirm()
  const tenant_id = useAuthStore(({ user }) => user?.tenant_id) ?? ''
  const writes = useLessonWrites(period, week.resolveSlotTime, onChange)
  const [savingSlots, setSavingSlots] = useState<string[]>([])
  const [editor, setEditor] = useState<SlotEditorState>()
  const [clash, setClash] = useState<ClashResolutionState>()

  const names = choices.namesOf(kelasId, mapelId, guruId)
  const brush = { mapelId, guruId, guruName: names.Guru?.nama_guru }
  const { atPresentBells, resolveSlotTime } = week
  // The searches for clashes and for free teachers and hours use these rows at the present bells;
  // the editor and deletion take `rows` as they are.
  const lessons = useMemo(
    () => ({ rows: atPresentBells(rows), resolveSlotTime }),
    [rows, atPresentBells, resolveSlotTime],
  )
  // A teacher missing from the list has no name here, so a click with such a brush opens the
  // editor instead of painting.
  const isPainting = toolMode === 'PAINT' && !!mapelId && !!names.Guru && !!kelasId
  const checkConflict = (day: string, slot: number, inKelas: string) =>
    isPainting ? findConflict(lessons, brush, { day, slot, kelasId: inKelas }) : undefined

  // Locks a cell while its write runs. This relies on `write` answering false on failure: if it
  // rejected, the key would stay and the cell would ignore further clicks. The updates build on
  // the latest keys because several cells may be saving at once.
  async function saving(day: string, slot: number, write: Promise<boolean>) {
    const key = cellKey(day, slot)
    setSavingSlots((keys) => [...keys, key])
    await write
    setSavingSlots((keys) => keys.filter((other) => other !== key))
  }

  // The teacher is passed in, as the one in the view may not be the one meant.
  function paint(day: string, slot: number, teacher: string, texts?: [string, string]) {
    const lesson = { tenant_id, kelas_id: kelasId, hari: day, mapel_id: mapelId, guru_id: teacher }
    void saving(day, slot, writes.addSlotLessons(lesson, [slot], choices.namesOf(kelasId, mapelId, teacher), texts))
  }

  // The order of the checks matters: period, lock and activity come before any tool, and the
  // eraser ends before clashes are looked for.
  function handleSlotClick(day: string, slot: number) {
    if (!period.tahun_pelajaran_id || !period.semester_id) {
      return void toast.error('Tahun Pelajaran atau Semester belum dipilih.')
    }
    if (savingSlots.includes(cellKey(day, slot))) return
    const row = cells.get(cellKey(day, slot))?.[0]
    if (row?.is_pembiasaan) return void toast(ACTIVITY_IS_NO_LESSON)
    if (toolMode === 'ERASER') {
      // Erases this one hour without asking, unlike deleteLesson.
      if (row) void saving(day, slot, writes.clearSlotLessons([row.id], 'Gagal menghapus slot jadwal.'))
      return
    }
    const conflict = checkConflict(day, slot, kelasId)
    // Only a teacher who is taken stops the brush. Otherwise painting goes on, and the write
    // replaces what stands in the hour.
    if (conflict?.type === 'TEACHER') {
      return setClash({
        ...conflict,
        day,
        slotIndex: slot,
        mapelId,
        guruId,
        targetKelasId: kelasId,
        targetKelasName: names.Kelas?.nama_kelas ?? kelasId,
        mapelName: names.Mapel?.nama_mapel ?? '',
        conflictKelasName: conflict.kelasName,
      })
    }
    // Painting a lesson over itself would change nothing, so that click opens the editor.
    if (isPainting && !(row && isOfBrush(row, brush))) return paint(day, slot, guruId)
    // Who has left is given no further lesson.
    const blank = viewMode === 'KELAS' ? { kelas_id: kelasId } : names.Guru ? { guru_id: guruId } : {}
    // Clicking hour 2 of a lesson in hours 1-2 hands both rows to the editor; an empty cell hands
    // over none.
    setEditor({ day, slotIndex: slot, jadwal: row ?? blank, relatedJadwals: row ? lessonRows(row, rows) : [] })
  }

  // `hours` must not be empty. All of them are deleted, but only the first one's cell is marked as
  // saving.
  async function deleteLesson(hours: ScheduleRow[]) {
    if (!(await confirm(askToDelete(hours)))) return
    await saving(hours[0]!.hari, hours[0]!.slot_index, writes.clearSlotLessons(hours.map(({ id }) => id)))
  }

  function waysOut(place: Place) {
    const { day, slot } = place
    const inSlot = lessonsAt(rows, place)
    // Closes the dialog before acting. The choice is optional because deleting passes none.
    const closing =
      <Choice>(act: (choice: Choice) => void) =>
      (choice?: Choice) => {
        setClash(undefined)
        act(choice as Choice)
      }
    return {
      alternativeTeachers: freeTeachers(lessons, choices.guru.rawList, place, mapelId),
      availableSlots: freeSlots(lessons, brush, place, week.lessonSlots(kelasId, day)),
      onSelectAlternativeTeacher: closing((id: string) => {
        // The new view arrives only with the next render, so `paint` gets the id directly;
        // `guruId` here is still the old teacher.
        changeView({ guruId: id })
        paint(day, slot, id, ['Berhasil ganti guru pengganti!', 'Gagal memperbarui guru pengampu.'])
      }),
      onMoveToSlot: closing((to: number) =>
        paint(day, to, guruId, [`Berhasil dipindahkan ke Jam ke-${to}!`, 'Gagal memindahkan slot jam.']),
      ),
      onDeleteConflictSlot: inSlot.length ? closing(() => void deleteLesson(inSlot)) : undefined,
    }
  }

  // `editor` and `clash` are undefined while closed, and the ways out are worked out only while a
  // clash is open, for the place that was clicked.
  return {
    writes,
    grid: { savingSlots, checkConflict, onSlotClick: handleSlotClick, onDeleteSlot: deleteLesson },
    editor: editor && { state: editor, onClose: () => setEditor(undefined) },
    clash: clash && {
      conflict: clash,
      onClose: () => setClash(undefined),
      ...waysOut({ day: clash.day, slot: clash.slotIndex, kelasId: clash.targetKelasId }),
    },
  }
}
