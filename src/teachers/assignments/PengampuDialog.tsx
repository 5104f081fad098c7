/*
 * Shows the load, the maximum and the assignments of one teacher, picked from the assignments the
 * page has already read. Changes to the maximum or a scope are made in place, whereas the actions
 * of a row open a further dialog through the page or delete the assignment.
 */
import { UserCheck } from 'lucide-react'

import { Modal } from '@/ui/dialog/Modal'
import { Notice } from '@/ui/feedback/Feedback'

import { Load, MaxJp, Posts, ScopeCell, Subject, type Loads } from './GuruMapelCells'
import {
  PengampuActions,
  useEditing,
  usePengampuDeletion,
  type AssignmentDialog,
  type Teacher,
} from './pengampuActions'
import { viewOf, type GuruMapel } from './rules'

type Props = {
  teacher: Teacher
  assignments: GuruMapel[]
  /**
   * Undefined until the loads are read; the load is left out until then.
   */
  loads: Loads | undefined
  /**
   * Decides about the actions of a row, while isEditable decides about changes in place, so a
   * manager keeps the actions in a period that is not running.
   */
  canManage: boolean
  isEditable: boolean
  onOpen: (dialog: AssignmentDialog) => void
  onClose: () => void
}

/** All that one teacher teaches: on a phone, what the table's row has no room for. */
export function PengampuDialog(props: Props) {
  const { teacher, assignments, loads, canManage, isEditable, onOpen, onClose } = props
  const editing = useEditing(isEditable)
  const onDelete = usePengampuDeletion()
  // Uses the ordering of the list with an empty search and no subject filter, so none of the
  // teacher's rows is filtered out on those grounds.
  const rows = viewOf({ search: '', mapel_id: '', order: 'guru' })(
    assignments.filter((one) => one.guru_id === teacher.id),
  )
  const load = loads?.get(teacher.id)
  // The load and maximum belong to the teacher, so one row is enough to show them. Without a row
  // there is only the notice.
  const [first] = rows
  return (
    <Modal title={teacher.name} size="lg" onClose={onClose}>
      {!first && <Notice icon={UserCheck} title="Belum ada penugasan" />}
      {first && (
        <div className="grid gap-2">
          <div className="flex items-center gap-4">
            <div className="grow">{loads && <Load assignment={first} load={load} />}</div>
            <MaxJp assignment={first} load={load} onSave={editing?.onMaxJp} />
          </div>
          <Posts load={load} />
        </div>
      )}
      <ul className="divide-y">
        {rows.map((assignment) => (
          <li key={assignment.id} className="flex items-center gap-3 py-2">
            <div className="grid min-w-0 grow justify-items-start gap-1">
              <Subject assignment={assignment} />
              <ScopeCell assignment={assignment} editing={editing} />
            </div>
            {canManage && <PengampuActions {...{ assignment, onOpen, onDelete }} />}
          </li>
        ))}
      </ul>
    </Modal>
  )
}
