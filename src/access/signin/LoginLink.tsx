import type { ReactNode } from 'react'
import { Link } from 'react-router'

import { useAuthStore } from '@/core/session'

const looks = {
  text: 'text-work-ink',
  outline: 'rounded-md border border-neutral-line bg-surface font-semibold hover:bg-hover',
  filled: 'rounded-md bg-work font-semibold text-on-work hover:bg-work-hover',
}

/** `filled` leads on to an account that is ready now. Whoever has been signed in on a shared computer gives way to it. */
export const LoginLink = ({ look = 'text', children }: { look?: keyof typeof looks; children: ReactNode }) => (
  <Link
    to="/login"
    className={`flex min-h-control items-center justify-center text-base ${looks[look]}`}
    onClick={look === 'filled' ? useAuthStore.getState().logout : undefined}
  >
    {children}
  </Link>
)
