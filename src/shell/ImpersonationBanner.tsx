/*
 * Shows a strip naming the account on view while one user acts as another, with a button that
 * restores the administrator's session. It combines the live auth store with the impersonation
 * backup, which is read again on each render and supplies the administrator's name. The button
 * runs the store's revert action and reports its outcome through a toast. Whether the account is a
 * student's or a teacher's decides the wording here and the mark built by `markOf`, which other
 * modules can import too.
 */
import { Undo2 } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { isSupportSession } from '@/core/addressLogin'
import { errorText } from '@/core/request'
import { readImpersonationBackup, useAuthStore, type SessionUser } from '@/core/session'
import { useTopbars } from '@/navigation/state'
import { AppButton } from '@/ui/controls/AppButton'
import { mergeClassNames } from '@/ui/theme/classNames'

/**
 * Shared by the loading, success and error toasts, so that the later one replaces the loading one
 * instead of standing beside it.
 */
const id = 'revert-impersonate'

/** While an administrator acts as somebody else: as whom, and the way back. */
export default function ImpersonationBanner() {
  const { user, isImpersonating, revertImpersonationAction } = useAuthStore()
  // On phones, workspaces bring a bar of their own, which stands below this one.
  const hasOwnBar = useTopbars(({ count }) => count > 0)
  const [isLeaving, leave] = useState(false)
  const backup = readImpersonationBackup()
  // The platform's support, which also borrows accounts, has a way back of its own.
  const isBorrowed = user?.is_impersonated && !isSupportSession()
  // One of the three signs is enough. A support session cancels only the last: with a backup or
  // the store's flag set, the strip still shows. The hooks stand above this return because React
  // needs them in the same order on each render.
  if (!user || !(isImpersonating || backup || isBorrowed)) return null
  // `||` rather than `??`, so an empty name also falls through to the next source.
  const admin = backup?.impersonator.name || backup?.user.full_name || 'Admin'

  async function goBack() {
    leave(true)
    toast.loading('Mengembalikan sesi Administrator...', { id })
    try {
      await revertImpersonationAction()
      toast.success(`Kembali ke sesi Admin ${admin}`, { id })
    } catch (error) {
      toast.error(errorText(error, 'Gagal kembali ke akun admin'), { id })
      // Only a failure frees the button here, so that the way back can be tried again.
      leave(false)
    }
  }
  return (
    <aside
      aria-label="Mode impersonasi"
      className={mergeClassNames(
        'sticky top-[calc(3rem+env(safe-area-inset-top)+var(--news))] z-20 grid grid-cols-[1fr_auto] items-center gap-x-3 gap-y-1 border-b border-warning-line bg-warning-soft px-gutter py-2 text-sm text-warning-ink sm:gap-y-0 sm:text-base lg:top-[calc(3.5rem+var(--news))] lg:mb-4 lg:rounded-lg lg:border print:hidden',
        hasOwnBar && 'max-lg:static',
      )}
    >
      <p className="flex items-center gap-2 text-xs sm:text-sm">
        <span className="size-2 shrink-0 animate-pulse rounded-full bg-current" aria-hidden />
        <b>Mode Impersonasi {isStudent(user) ? 'Siswa' : 'Guru'}</b>
        <span className="max-sm:hidden">(Login oleh Admin: {admin})</span>
      </p>
      <AppButton
        variant="outline"
        size="xs"
        className="sm:row-span-2"
        isLoading={isLeaving}
        onClick={() => void goBack()}
      >
        {isLeaving ? (
          'Mengalihkan...'
        ) : (
          <>
            <Undo2 aria-hidden /> Kembali ke Akun Admin
          </>
        )}
      </AppButton>
      <p className="max-sm:col-span-2">
        Anda sedang melihat sistem sebagai: <b>{user.full_name || user.name || (isStudent(user) ? 'Siswa' : 'Guru')}</b>{' '}
        {markOf(user)}
      </p>
    </aside>
  )
}

/**
 * A student id or profile is enough, whatever the role is called.
 */
const isStudent = ({ role, siswa_id, siswa_profile }: SessionUser) =>
  role.name === 'SISWA' || !!siswa_id || !!siswa_profile

/** What tells this person from a namesake. */
export function markOf(user: SessionUser) {
  const { siswa_profile, guru_profile, role } = user
  if (isStudent(user)) {
    // The profile's value goes before the one on the user itself, for the number as for the class.
    const nis = siswa_profile?.nis || user.nis
    const kelas = siswa_profile?.nama_kelas || user.kelas_nama
    // With number 1234 and class 7A this gives `[NIS: 1234 • 7A]`; with the class alone `[Siswa •
    // 7A]`; with neither `[Siswa]`.
    return `[${nis ? `NIS: ${nis}` : 'Siswa'}${kelas ? ` • ${kelas}` : ''}]`
  }
  // Square brackets hold a number, round ones the role's name, where there is no number to show.
  return guru_profile?.nip ? `[${guru_profile.nip}]` : `(${role.name || 'Guru'})`
}
