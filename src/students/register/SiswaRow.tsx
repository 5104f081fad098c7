/*
 * Draws a student's card for small screens and the actions offered on a student. Which actions
 * appear depends on the rights, on whether takeover is available and on the student's own data; a
 * falsy entry takes the place of one that is not offered. Viewing and the dialogs go to the parent
 * through callbacks, while takeover, parent access and deletion run from hooks called in each row,
 * so every row has its own calls to them.
 */
import { Eye, History, KeyRound, LogIn, NotebookPen, Send, Trash2 } from 'lucide-react'
import { memo } from 'react'
import toast from 'react-hot-toast'

import { useWrite } from '@/core/cache'
import { sendParentPortalAccessWa } from '@/students/api'
import { leavesOn, type Siswa } from '@/students/rules'
import { StudentStatusBadge } from '@/students/StudentStatusBadge'
import { useStudentTakeover } from '@/students/useStudentTakeover'
import { RowActions } from '@/ui/data/RowActions'
import { RowCard } from '@/ui/data/RowCard'

import type { RegisterDialog } from './RegisterDialogs'
import type { RegisterRights } from './rights'
import { useSiswaDeletion } from './siswaActions'

/** A student in the register on a phone. */
export const SiswaCard = ({ siswa, onOpen }: { siswa: Siswa; onOpen: () => void }) => (
  <RowCard
    title={siswa.nama_siswa}
    badge={
      (siswa.status !== 'AKTIF' || leavesOn(siswa)) && (
        <StudentStatusBadge status={siswa.status} until={leavesOn(siswa)} />
      )
    }
    onOpen={onOpen}
  >
    {siswa.Kelas?.nama_kelas || 'Tanpa Kelas'} • NIS: {siswa.nis || '-'}
  </RowCard>
)

type Props = {
  siswa: Siswa
  may: RegisterRights
  onView: (siswa: Siswa) => void
  onOpen: (dialog: RegisterDialog) => void
  onDeleted: (id: string) => void
}

/**
 * memo compares the props shallowly, so a row is spared a new render only while the parent passes
 * the same siswa, may and callbacks. Functions created anew on each render of the parent would
 * undo that.
 */
export const SiswaRowActions = memo(function SiswaRowActions({ siswa, may, onView, onOpen, onDeleted }: Props) {
  const { id, nama_siswa: nama, catatan, user_id } = siswa
  const { takeOver, pendingId } = useStudentTakeover()
  // The deletion hook calls back without arguments, so the id is bound here for the parent to know
  // which student has gone.
  const deletion = useSiswaDeletion(() => onDeleted(id))
  const access = useWrite(sendParentPortalAccessWa, [], { failed: 'Gagal menyiapkan akses orang tua.' })
  const sendAccess = () =>
    access.mutate(id, {
      onSuccess: ({ data, message }) => {
        // An answer with data opens the parents dialog, with the student's name added to it. One
        // without data has nothing to show there, so only a toast reports it.
        if (data) onOpen({ of: 'parents', info: { ...data, siswaName: nama } })
        else toast.success(message || 'Pesan WhatsApp akses portal orang tua berhasil dikirim!')
      },
    })
  return (
    <RowActions
      name={nama}
      actions={[
        {
          label: 'Lihat & Kelola Siswa',
          hint: 'Lihat & Kelola Profil Siswa',
          icon: Eye,
          isOnCard: true,
          onClick: () => onView(siswa),
        },
        may.edit && {
          label: 'Catatan Administrasi & Nonaktifkan',
          hint: catatan ? `Catatan: ${catatan}` : 'Beri Catatan / Nonaktifkan Sementara',
          icon: NotebookPen,
          isMarked: !!catatan,
          // The dialog opens with or without a note; catatan changes only the hint and the mark.
          onClick: () => onOpen({ of: 'note', siswa }),
        },
        takeOver && {
          label: `Login sebagai ${nama}`,
          hint: `Login sebagai ${nama} (Khusus Administrator)`,
          icon: LogIn,
          isLoading: !!pendingId,
          onClick: () => takeOver(siswa),
        },
        may.edit && { label: 'Kirim Akses Orang Tua', icon: Send, isLoading: access.isPending, onClick: sendAccess },
        may.edit &&
          !!user_id && {
            label: 'Reset Password Siswa',
            icon: KeyRound,
            // Offered only where user_id is filled, since a student without an account has no
            // password to reset.
            onClick: () => onOpen({ of: 'account', siswa }),
          },
        { label: 'Riwayat Akademik Siswa', icon: History, onClick: () => onOpen({ of: 'history', siswa }) },
        may.delete && {
          label: 'Hapus Data Siswa',
          icon: Trash2,
          isDanger: true,
          isLoading: !!deletion.pendingId,
          // run asks for confirmation first, and onDeleted follows only when the deletion has
          // succeeded.
          onClick: () => deletion.run(siswa),
        },
      ]}
    />
  )
})
