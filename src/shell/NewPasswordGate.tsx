import { Suspense } from 'react'

import { ChangePasswordModal } from '@/access/profile/embeds'
import { useAuthStore } from '@/core/session'

/** Whoever signs in with a password that the office has given out first chooses one of his own. */
export function NewPasswordGate() {
  const { user, logout, loadUser } = useAuthStore()
  // An administrator who looks in as somebody else is not asked.
  if (!user?.must_change_password || user.is_impersonated) return null
  return (
    <Suspense>
      <ChangePasswordModal isDue onChanged={() => void loadUser()} onClose={logout} />
    </Suspense>
  )
}
