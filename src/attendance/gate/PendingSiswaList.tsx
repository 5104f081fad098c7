/*
 * Shows the awaited students as cards or table lines, a slice at a time, and turns a tapped status
 * into a call of onMark. Present and absent go out directly or after a question, while the other
 * statuses first open a dialog for a note. The list never removes a row itself: the parent does
 * that by passing a shorter students array.
 */
import clsx from 'clsx'
import { useState } from 'react'

import { CatatanAbsensiModal } from '@/attendance/lesson/embeds'
import { AppButton } from '@/ui/controls/AppButton'
import { SteadyRows } from '@/ui/data/SteadyRows'
import { useConfirm } from '@/ui/dialog/Confirm'
import { OnDemand } from '@/ui/form/OnDemand'
import { PersonPhoto } from '@/ui/people/PersonPhoto'

import type { ManualMark, ManualStatus, PendingGateStudent } from './rules'

type Props = {
  students: PendingGateStudent[]
  /**
   * When false the status buttons are still drawn, but disabled.
   */
  isPetugas: boolean
  confirmEnabled?: boolean
  viewMode?: 'grid' | 'list'
  /** Tells of its own failures. */
  onMark: (mark: ManualMark) => Promise<void>
}

/**
 * The order counts: the card layout gives the first button a full row and sets the other four in
 * four columns, and the table uses five columns on a phone. A sixth status would need both grids
 * changed.
 */
const statuses = [
  { status: 'HADIR', label: 'Hadir', look: 'text-green-ink' },
  { status: 'SAKIT', label: 'Sakit', look: 'text-amber-ink' },
  { status: 'IZIN', label: 'Izin', look: 'text-blue-ink' },
  { status: 'DISPEN', label: 'Dispen', look: 'text-purple-ink' },
  { status: 'ALPA', label: 'Alpa', look: 'text-red-ink' },
] as const

/**
 * The list starts with 30 rows and each tap on the button adds 50. With 100 students that is 30,
 * then 80 with 20 left to show, then 100, and the button goes away.
 */
const FIRST = 30
const MORE = 50

/** The awaited students with their status buttons, and the dialogs that these open. */
export function PendingSiswaList({ students, isPetugas, confirmEnabled = true, viewMode = 'grid', onMark }: Props) {
  const confirm = useConfirm()
  // Holds the student and status together while the note is being written, so the dialog keeps its
  // subject even if the list changes meanwhile. Undefined means closed.
  const [excused, excuse] = useState<{ student: PendingGateStudent; status: ManualStatus }>()
  // Not reset when the students change, so after a refresh or another class the list stays as long
  // as it was opened.
  const [count, show] = useState(FIRST)
  const rows = students.slice(0, count)

  async function choose(student: PendingGateStudent, status: ManualStatus) {
    // SAKIT, IZIN and DISPEN stop here: nothing is sent until the note dialog submits, and that
    // calls onMark itself with the catatan added.
    if (status !== 'HADIR' && status !== 'ALPA') return excuse({ student, status })
    // With confirmEnabled off the question is never asked, as && stops at the first false. A
    // refused question leaves without a mark.
    if (confirmEnabled && !(await confirm(question(student, status)))) return
    await onMark({ siswa_id: student.id, status })
    // The question is asked with withProgress, so its loading state is ended here, once the mark
    // has settled. That relies on onMark dealing with its own failures: if it threw, this line
    // would not be reached.
    confirm.setLoading(false)
  }

  // Made once here and handed to both layouts, so cards and lines offer the same buttons with the
  // same rules. The aria-label carries the name, since the visible labels repeat from row to row.
  const buttons = (student: PendingGateStudent) =>
    statuses.map(({ status, label, look }) => (
      <AppButton
        key={status}
        variant="outline"
        size="sm"
        className={clsx('max-sm:px-0', look)}
        aria-label={`Tandai ${student.nama_siswa} ${label}`}
        disabled={!isPetugas}
        isOnce
        onClick={() => void choose(student, status)}
      >
        {label}
      </AppButton>
    ))

  // Picks a component, not a piece of markup. Both are defined at module level, so their identity
  // holds between renders and React keeps the rows mounted until the view itself changes.
  const Rows = viewMode === 'grid' ? Cards : Lines
  return (
    <>
      {/* A question names the student. Without it, whoever taps down the list would skip every other one. */}
      <SteadyRows ids={confirmEnabled ? [] : rows.map(({ id }) => id)}>
        {rows.length > 0 && <Rows rows={rows} buttons={buttons} />}
      </SteadyRows>
      {students.length > rows.length && (
        <div className="border-t p-3 text-center">
          <AppButton variant="outline" onClick={() => show(count + MORE)}>
            Tampilkan {students.length - rows.length} Siswa Lagi...
          </AppButton>
        </div>
      )}
      <OnDemand>
        {excused && (
          <CatatanAbsensiModal
            studentName={excused.student.nama_siswa}
            status={excused.status}
            onClose={() => excuse(undefined)}
            onSubmit={(catatan) => onMark({ siswa_id: excused.student.id, status: excused.status, catatan })}
          />
        )}
      </OnDemand>
    </>
  )
}

/**
 * Builds the options for confirm. ALPA gets the danger style, and HADIR, the other status that
 * comes this way, the success style.
 */
const question = ({ nama_siswa }: PendingGateStudent, status: ManualStatus) =>
  ({
    title: 'Konfirmasi Kehadiran',
    description: (
      <>
        <span className="block text-ink">
          Catat {nama_siswa} dengan keterangan {status}?
        </span>
        Data harian siswa ini akan segera diperbarui secara permanen.
      </>
    ),
    confirmText: 'Konfirmasi',
    cancelText: 'Batal',
    style: status === 'ALPA' ? 'danger' : 'success',
    withProgress: true,
  }) as const

type RowsProps = { rows: PendingGateStudent[]; buttons: (student: PendingGateStudent) => React.ReactNode }

/**
 * The variant *:first:col-span-full acts on the first child of the button grid, which is Hadir as
 * long as it leads the statuses array.
 */
const Cards = ({ rows, buttons }: RowsProps) => (
  <ul className="grid grid-cols-[repeat(auto-fill,minmax(16rem,1fr))] gap-3 p-gutter">
    {rows.map((student) => (
      <li key={student.id} className="grid content-between gap-3 rounded-md bg-sunken p-3">
        <div className="flex items-center gap-3">
          <PersonPhoto name={student.nama_siswa} variant="circle" />
          <div className="min-w-0">
            <p className="font-medium wrap-anywhere">{student.nama_siswa}</p>
            <p className="text-sm text-muted">NIS: {student.nis}</p>
          </div>
        </div>
        <div className="grid grid-cols-4 gap-2 *:first:col-span-full">{buttons(student)}</div>
      </li>
    ))}
  </ul>
)

/** On a phone the five buttons take a line of their own, below the name. */
const Lines = ({ rows, buttons }: RowsProps) => (
  <table className="w-full text-left">
    <thead className="bg-sunken text-sm text-muted max-sm:sr-only">
      <tr className="*:px-gutter *:py-2 *:font-medium">
        <th>Nama Siswa</th>
        <th className="max-md:hidden">NIS</th>
        <th className="text-right">Tindakan Kehadiran</th>
      </tr>
    </thead>
    <tbody className="divide-y">
      {rows.map((student) => (
        <tr key={student.id} className="*:px-gutter max-sm:grid max-sm:gap-1.5 max-sm:py-2 sm:h-row">
          <td title={student.nama_siswa} className="font-medium wrap-anywhere">
            {student.nama_siswa}
          </td>
          <td className="text-sm text-muted max-md:hidden">{student.nis}</td>
          <td>
            <div className="grid-cols-5 justify-end gap-2 max-sm:grid sm:flex">{buttons(student)}</div>
          </td>
        </tr>
      ))}
    </tbody>
  </table>
)
