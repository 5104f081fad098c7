/*
 * Deletes one account or a selection after a confirmation dialog. Both ways leave out the viewer's
 * own account before asking, and keep the dialog in its progress state until the work is over. A
 * single deletion goes through the shared write hook, while a selection runs as a batch that
 * reports once at the end.
 */
import toast from 'react-hot-toast'

import { useAuth } from '@/core/auth'
import { runBatch } from '@/core/bulk'
import { dataChanged } from '@/core/cache'
import { toastWarning } from '@/core/toasts'
import { Facts } from '@/ui/cards/Facts'
import type { FailedDeletion } from '@/ui/data/FailedDeletions'
import { useConfirm } from '@/ui/dialog/Confirm'

import { userApi } from './api'
import { accountKey, type User } from './rules'
import { useDeleteUser } from './writes'

/**
 * An empty name falls through to the email, then to the id.
 */
const nameOf = ({ full_name, email, id }: User) => full_name || email || id

/** Deletes accounts once the user has confirmed it, but never the one he is signed in with. */
export function useUserDeletion() {
  const { user: viewer, isSuperAdmin } = useAuth()
  const confirm = useConfirm()
  const remove = useDeleteUser()

  async function removeOne(user: User) {
    if (user.id === viewer?.id) {
      return toast.error(`${isSuperAdmin ? 'SUPERADMIN' : 'Anda'} tidak boleh menghapus akun sendiri`)
    }
    const agreed = await confirm({
      title: 'Hapus Pengguna',
      description: (
        <>
          <p>
            Akun <strong className="font-semibold text-ink">{nameOf(user)}</strong> dihapus permanen, dan semua aksesnya
            ke sistem ini diputus.
          </p>
          <Facts facts={{ Email: user.email, Role: user.role }} />
        </>
      ),
      confirmText: 'Hapus Pengguna',
      withProgress: true,
      progressLabel: 'Menghapus pengguna...',
    })
    if (!agreed) return undefined
    // The rejection is swallowed so that the next line still ends the dialog's progress state.
    await remove.mutateAsync(user).catch(() => {}) // a toast has told why
    return confirm.setLoading(false)
  }

  /** Those that could not be deleted, or nothing when the user thought better of it. */
  async function removeSelected(users: User[]): Promise<FailedDeletion[] | undefined> {
    const others = users.filter(({ id }) => id !== viewer?.id)
    // Only the viewer's own account was selected, or nothing at all, so there is nothing to
    // confirm.
    if (!others.length) {
      toast.error('Anda tidak boleh menghapus akun sendiri')
      return undefined
    }
    const agreed = await confirm({
      title: 'Hapus Beberapa Pengguna',
      description: (
        <>
          <p>Anda akan menghapus {others.length} pengguna secara permanen. Lanjutkan?</p>
          {others.length < users.length && <p>Akun Anda sendiri dilewati.</p>}
        </>
      ),
      confirmText: 'Hapus',
      withProgress: true,
      progressLabel: 'Menghapus pengguna...',
    })
    if (!agreed) return undefined
    // Calls the API directly instead of `remove`, whose messages are meant for a single account.
    // With four accounts and one failure, the warning reads `Berhasil: 3, Gagal: 1` and one row is
    // returned.
    const { done, failed } = await runBatch(others, (user) => userApi.deleteUser(user))
    // Once for the whole batch, and also after failures, since some accounts may be gone.
    await dataChanged('users', 'siswa')
    confirm.setLoading(false)
    if (failed.length) toastWarning(`Berhasil: ${done.length}, Gagal: ${failed.length}`)
    else toast.success(`Berhasil menghapus ${done.length} pengguna`)
    // An empty list means that all were deleted, unlike undefined, which means that nothing was
    // tried. `accountKey` keeps ids apart that occur in several schools.
    return failed.map(({ item, reason }) => ({ id: accountKey(item), name: nameOf(item), message: reason }))
  }
  return { removeOne, removeSelected }
}
