import { Navigate } from 'react-router'

import type { SessionUser } from '@/core/session'
import { homePath } from '@/navigation/home/rules'

/** Each to the place where their work begins. */
export default function GoHome({ user }: { user: SessionUser }) {
  return <Navigate to={homePath(user)} replace />
}
