import type { ReactNode } from 'react'
import { Link } from 'react-router'

const looks = {
  text: 'text-work-ink',
  outline: 'rounded-md border border-neutral-line bg-surface font-semibold hover:bg-hover',
  filled: 'rounded-md bg-work font-semibold text-on-work hover:bg-work-hover',
}

export const LoginLink = ({ look = 'text', children }: { look?: keyof typeof looks; children: ReactNode }) => (
  <Link to="/login" className={`flex min-h-control items-center justify-center text-base ${looks[look]}`}>
    {children}
  </Link>
)
