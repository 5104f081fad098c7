/*
 * Puts a question before each of three actions on teachers: deleting one, deleting several, and
 * entering the application as one of them. The single actions hand `useRowAction` something with a
 * `mutateAsync` and a function that words the question for the chosen person. The bulk deletion
 * drives the confirmation itself, because it keeps that dialog open to show its progress.
 */
import toast from 'react-hot-toast'
import { useNavigate } from 'react-router'

import { runBatch } from '@/core/bulk'
import { dataChanged } from '@/core/cache'
import { errorText } from '@/core/request'
import { useRoleFlags } from '@/core/rights'
import { useAuthStore } from '@/core/session'
import { toastWarning } from '@/core/toasts'
import { guruApi } from '@/teachers/api'
import type { Guru } from '@/teachers/rules'
import { Facts } from '@/ui/cards/Facts'
import type { FailedDeletion } from '@/ui/data/FailedDeletions'
import { useConfirm } from '@/ui/dialog/Confirm'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'

import { describeGuru } from './rules'
import { useDeleteGuru } from './writes'

const Name = ({ children }: { children: string }) => <strong className="font-semibold">{children}</strong>

/**
 * The facts help to tell people with the same name apart: the NIP if there is one, else the NUPTK,
 * else a dash.
 */
export const useGuruDeletion = () =>
  useRowAction(useDeleteGuru(), ({ nama_guru, nip, nuptk, User }: Guru) => ({
    title: 'Konfirmasi Hapus Guru',
    description: (
      <>
        <AppAlert variant="warning">
          <AppAlertTitle>Tindakan Tidak Dapat Dibatalkan</AppAlertTitle>
          Menghapus guru <Name>{nama_guru}</Name> akan berdampak pada jadwal mengajar, absensi, dan data akademik
          lainnya yang terkait.
        </AppAlert>
        <Facts facts={{ 'NIP / NUPTK': nip || nuptk || '-', 'Email Akun': User?.email || '-' }} />
      </>
    ),
    confirmText: 'Ya, Hapus Data',
    cancelText: 'Batal',
    style: 'danger',
    progressLabel: 'Menghapus data guru...',
  }))

/** Deletes several people one after the other, and answers with those who had to stay. */
export function useBulkDeletion() {
  const confirm = useConfirm()
  // Undefined means that the question was declined, an empty list that nobody had to stay. Callers
  // can tell the two apart.
  return async (people: Guru[]): Promise<FailedDeletion[] | undefined> => {
    const isAgreed = await confirm({
      title: `Hapus ${people.length} Guru`,
      description: `${people.length} guru yang dipilih akan dihapus beserta akunnya. Tindakan ini tidak dapat dibatalkan.`,
      confirmText: 'Ya, Hapus Data',
      style: 'danger',
      withProgress: true,
      progressLabel: 'Menghapus data guru...',
    })
    if (!isAgreed) return undefined
    // One refusal does not end the run: `runBatch` sorts people into `done` and `failed`, and the
    // latter come with the reason.
    const { done, failed } = await runBatch(people, ({ id }) => guruApi.remove(id), {
      inTurn: true,
      // Progress is given in whole percent: after 3 of 8 people, 37.5 is rounded to 38.
      onStep: (count) => confirm.setLoading(true, Math.round((count / people.length) * 100)),
    })
    // Runs after partial failures as well, since the others are gone by then. It is awaited before
    // the loading state ends, so the dialog stays busy until the cache has been dealt with.
    await dataChanged('guru')
    confirm.setLoading(false)
    if (failed.length) toastWarning(`Berhasil: ${done.length}, Gagal: ${failed.length}`)
    else toast.success(`Berhasil menghapus ${done.length} guru`)
    // Takes the shape that the `FailedDeletions` list works with: whom it concerns, and why.
    return failed.map(({ item, reason }) => ({ id: item.id, name: item.nama_guru, message: reason }))
  }
}

/** Administrators see the application as one of their teachers does, until they return to their own session. */
export function useTakeover() {
  const { user, isAdmin } = useRoleFlags()
  const { isImpersonating, impersonateGuruAction } = useAuthStore()
  const navigate = useNavigate()

  async function enter({ id, nama_guru }: Guru) {
    try {
      // The session has to change before the navigation, or the dashboard would open for the
      // administrator. If this call throws, both the success message and the navigation are
      // skipped.
      await impersonateGuruAction(id)
      toast.success(`Berhasil login sebagai ${nama_guru}`)
      void navigate('/dashboard')
    } catch (error) {
      // Errors end here as a toast, so `enter` itself does not reject and `useRowAction` has
      // nothing left to report.
      toast.error(errorText(error, 'Gagal login sebagai guru'))
    }
  }
  // `enter` is a plain function. Wrapping it as `mutateAsync` gives it the shape of the mutation
  // that the deletion above passes.
  const { run, pendingId } = useRowAction({ mutateAsync: enter }, (guru: Guru) => ({
    title: `Login Sebagai ${guru.nama_guru}?`,
    description: (
      <>
        <AppAlert variant="info">
          <AppAlertTitle>Mode Pengawasan Impersonasi</AppAlertTitle>
          Anda akan masuk ke dalam sistem sebagai <Name>{guru.nama_guru}</Name> ({describeGuru(guru)}). Anda dapat
          memeriksa dashboard, jadwal mengajar, dan bank soal dari sudut pandang guru tersebut.
        </AppAlert>
        <p>
          💡 <Name>Tips:</Name> Anda dapat kembali ke akun Administrator kapan saja menggunakan tombol di banner oranye
          pada bagian atas layar.
        </p>
      </>
    ),
    confirmText: 'Ya, Login Sebagai Guru',
    cancelText: 'Batal',
    style: 'info',
    progressLabel: 'Masuk sebagai guru...',
  }))
  // Either sign is enough: the role's name or the tenant 'system'. Without a user both comparisons
  // are false.
  const isPlatform = user?.role.name === 'SUPERADMIN' || user?.tenant_id === 'system'
  return {
    /** Missing for whoever may not, and while the session is already somebody else's. */
    takeOver: (isAdmin || isPlatform) && !isImpersonating ? run : undefined,
    pendingId,
  }
}
