/*
 * Builds the buttons for one assignment row: print, edit, switch on or off, and delete. The hook
 * sets up the three changes that need a confirmation once for the whole list and returns a
 * function that is called for each row. Printing and editing go straight to the callbacks of the
 * caller, while the other three go through `run(row)` of their own row action. The three share one
 * busy state, so a change on one row also holds back the buttons of the others.
 */
import { Pencil, Power, PowerOff, Printer, Trash2 } from 'lucide-react'

import { useIsMobile } from '@/core/breakpoints'
import type { WaliKelasAssignment } from '@/dashboards/homeroom/rules'
import { IconButton } from '@/ui/controls/AppButton'
import { RowActions } from '@/ui/data/RowActions'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'

import { useDeactivateAssignment, useDeleteAssignment, useReactivateAssignment } from './writes'

type Openers = Record<'onEdit' | 'onPrint', (row: WaliKelasAssignment) => void>

/**
 * An empty name falls back as well as an absent one, so the dialog texts never have a gap where
 * the name belongs.
 */
const teacherOf = ({ Guru }: WaliKelasAssignment) => Guru?.nama_guru || 'Guru'
const classOf = ({ Kelas }: WaliKelasAssignment) => Kelas?.nama_kelas || 'Kelas'

/** Draws what can be done with one assignment. */
export function useAssignmentActions(listedYear: string | undefined, { onEdit, onPrint }: Openers) {
  const isMobile = useIsMobile()
  const deactivate = useRowAction(useDeactivateAssignment(), (row: WaliKelasAssignment) => ({
    title: 'Nonaktifkan Wali Kelas',
    description: (
      <AppAlert variant="warning">
        <AppAlertTitle>Konfirmasi Penonaktifan</AppAlertTitle>
        Anda akan menonaktifkan <strong>{teacherOf(row)}</strong> sebagai wali kelas <strong>{classOf(row)}</strong>.
        Guru ini tidak akan lagi memiliki akses khusus wali kelas untuk kelas ini.
      </AppAlert>
    ),
    confirmText: 'Ya, Nonaktifkan',
    cancelText: 'Batal',
    style: 'warning',
    progressLabel: 'Menonaktifkan wali kelas...',
  }))
  // Of the three changes this one alone is given the listed year.
  const activate = useRowAction(useReactivateAssignment(listedYear), (row: WaliKelasAssignment) => ({
    title: 'Aktifkan Wali Kelas',
    description: `${teacherOf(row)} kembali menjadi wali kelas ${classOf(row)}, menggantikan wali kelas yang sekarang bertugas.`,
    confirmText: 'Ya, Aktifkan',
    style: 'success',
  }))
  const remove = useRowAction(useDeleteAssignment(), (row: WaliKelasAssignment) => ({
    title: 'Hapus Penugasan',
    description: `Penugasan ${teacherOf(row)} di ${classOf(row)} akan dihapus, juga dari riwayat. Tindakan ini tidak dapat dibatalkan.`,
    confirmText: 'Ya, Hapus',
  }))
  // One pending id among the three is enough to make this true.
  const isBusy = [deactivate, activate, remove].some(({ pendingId }) => pendingId)

  // Not a hook itself, so it may be called in a loop or under a condition.
  return function actionsOf(row: WaliKelasAssignment) {
    // `is_active` selects one of the two switches, so a row has four actions. The labels differ
    // from each other, which lets them serve as React keys below.
    const actions = [
      { label: 'Cetak SK Wali Kelas', icon: Printer, onClick: () => onPrint(row) },
      { label: 'Ubah penugasan wali kelas', icon: Pencil, onClick: () => onEdit(row), isOnCard: true },
      row.is_active
        ? { label: 'Nonaktifkan Wali Kelas', icon: PowerOff, onClick: () => deactivate.run(row) }
        : { label: 'Aktifkan Wali Kelas', icon: Power, onClick: () => activate.run(row) },
      { label: 'Hapus Penugasan', icon: Trash2, onClick: () => remove.run(row), isDanger: true },
    ]
    // The small screen gets the same list, with the class name to tell the rows apart; `isOnCard`
    // is read on this path alone.
    if (isMobile) return <RowActions name={classOf(row)} actions={actions} />
    // Icons are compared by identity here: `Power` gets the success colour, and `Printer` stays
    // enabled during a change because printing alters nothing in the assignment.
    return (
      <div className="flex justify-end">
        {actions.map(({ label, icon, onClick, isDanger }) => (
          <IconButton
            key={label}
            small
            label={label}
            icon={icon}
            variant={isDanger ? 'remove' : 'ghost'}
            className={icon === Power ? 'text-success-ink' : undefined}
            disabled={isBusy && icon !== Printer}
            onClick={onClick}
          />
        ))}
      </div>
    )
  }
}
