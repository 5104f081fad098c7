import toast from 'react-hot-toast'
import { useNavigate } from 'react-router'

import { errorText } from '@/core/request'
import { useRoleFlags } from '@/core/rights'
import { useAuthStore } from '@/core/session'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'

import type { Siswa } from './rules'

/** Administrators see the application as one of their students does, until they return to their own session. */
export function useStudentTakeover() {
  const { user, isAdmin } = useRoleFlags()
  const isImpersonating = useAuthStore((session) => session.isImpersonating)
  const navigate = useNavigate()

  async function enter({ id, nama_siswa }: Siswa) {
    try {
      await useAuthStore.getState().impersonateSiswaAction(id)
      toast.success(`Berhasil login sebagai ${nama_siswa}`)
      void navigate('/dashboard')
    } catch (error) {
      toast.error(errorText(error, 'Gagal login sebagai siswa'))
    }
  }
  const { run, pendingId } = useRowAction({ mutateAsync: enter }, ({ nama_siswa, nis, Kelas }: Siswa) => ({
    title: `Login Sebagai ${nama_siswa}?`,
    description: (
      <>
        <AppAlert variant="info">
          <AppAlertTitle>Mode Pengawasan Impersonasi Siswa</AppAlertTitle>
          Anda akan masuk ke dalam sistem sebagai <strong className="font-semibold">{nama_siswa}</strong> (
          {nis ? `NIS: ${nis}` : 'Siswa'}
          {Kelas && ` • ${Kelas.nama_kelas}`}). Anda dapat memeriksa dashboard siswa, jadwal KBM, kartu ujian, presensi,
          dan simulasi CBT dari sudut pandang siswa tersebut.
        </AppAlert>
        <p>
          💡 <strong className="font-semibold">Tips:</strong> Anda dapat kembali ke akun Administrator kapan saja
          menggunakan tombol di banner oranye pada bagian atas layar.
        </p>
      </>
    ),
    confirmText: 'Ya, Login Sebagai Siswa',
    cancelText: 'Batal',
    style: 'info',
    progressLabel: 'Masuk sebagai siswa...',
  }))
  const isPlatform = user?.role.name === 'SUPERADMIN' || user?.tenant_id === 'system'
  return {
    /** Missing for whoever may not, and while the session is already somebody else's. */
    takeOver: (isAdmin || isPlatform) && !isImpersonating ? run : undefined,
    pendingId,
  }
}
