/*
 * Provides the menu of one assignment, the confirmation before it is deleted, and the handlers for
 * editing it in place. The menu changes nothing itself: it passes the assignment to onOpen or
 * onDelete, and the parent can join the latter to the run function from usePengampuDeletion.
 * useEditing bundles the choices and the save functions that the table cells need.
 */
import { CalendarOff, Puzzle, Trash2 } from 'lucide-react'
import { memo, useMemo } from 'react'

import { useKelasOptions } from '@/academic/classes/queries'
import { useJurusanOptions } from '@/academic/majors/queries'
import { RowActions } from '@/ui/data/RowActions'
import { useRowAction } from '@/ui/dialog/useRowAction'

import type { Editing } from './GuruMapelCells'
import { scopeName, type GuruMapel } from './rules'
import { useChangeScope, useDeleteGuruMapel, useMaxJp } from './writes'

export type Teacher = { id: string; name: string }

/** What an assignment opens. */
export type AssignmentDialog = { units: GuruMapel } | { timeOff: Teacher }

/**
 * PengampuActions is memoised on these, so the two callbacks should keep their identity between
 * renders; a new function each time would redraw the menu of each row.
 */
type Props = {
  assignment: GuruMapel
  onOpen: (dialog: AssignmentDialog) => void
  onDelete: (assignment: GuruMapel) => void
}

/** What can be done with an assignment. */
export const PengampuActions = memo(function PengampuActions({ assignment, onOpen, onDelete }: Props) {
  // guru_id comes from the assignment itself, so the time-off dialog has an id even when the
  // nested Guru is null and the name falls back to "Guru".
  const { guru_id, Guru, Mapel } = assignment
  const name = Guru?.nama_guru ?? 'Guru'
  return (
    <RowActions
      name={`${Mapel?.nama_mapel ?? '-'}, ${name}`}
      actions={[
        { label: 'Atur unit', icon: Puzzle, onClick: () => onOpen({ units: assignment }) },
        { label: 'Waktu kosong', icon: CalendarOff, onClick: () => onOpen({ timeOff: { id: guru_id, name } }) },
        { label: 'Hapus', icon: Trash2, onClick: () => onDelete(assignment), isDanger: true },
      ]}
    />
  )
})

export const usePengampuDeletion = () =>
  useRowAction(useDeleteGuruMapel(), (assignment: GuruMapel) => ({
    title: 'Konfirmasi Hapus Pengampu',
    description: (
      <>
        <p className="font-medium text-danger-ink">Hapus Penugasan Mengajar</p>
        <p>
          Apakah Anda yakin ingin menghapus {assignment.Guru?.nama_guru ?? '-'} sebagai pengampu mata pelajaran{' '}
          {assignment.Mapel?.nama_mapel ?? '-'}?
        </p>
        {/* Most teach one subject in many classes. */}
        <p className="font-medium text-ink">Cakupan: {scopeName(assignment)}</p>
      </>
    ),
    confirmText: 'Ya, Hapus',
    progressLabel: 'Menghapus pengampu...',
  })).run

/** What is changed where it stands, with the choices for it. */
export function useEditing(isEditable: boolean): Editing | undefined {
  // The hooks run even when nothing is editable, since React needs the same hooks at each render.
  // Only the functions are taken out, so the memo below does not depend on the whole mutation
  // results.
  const { mutateAsync: saveMaxJp } = useMaxJp()
  const { mutateAsync: changeScope } = useChangeScope()
  const majors = useJurusanOptions().options
  const classes = useKelasOptions().options
  // Gives undefined when editing is off. Otherwise the object stays the same until a choice list
  // or a function changes, which spares memoised cells a redraw.
  return useMemo(
    () =>
      isEditable
        ? {
            majors,
            classes,
            // Saved under the teacher, not the assignment, so it concerns the teacher's whole
            // load.
            onMaxJp: (guru_id, max_jp) => saveMaxJp({ guru_id, max_jp }),
            onScope: (assignment, scope) => changeScope({ assignment, scope }),
          }
        : undefined,
    [isEditable, majors, classes, saveMaxJp, changeScope],
  )
}
