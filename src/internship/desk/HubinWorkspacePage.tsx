import { Navigate } from 'react-router'

import { useRoleFlags } from '@/core/rights'
import { Spinner } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { firstHubinPath } from './rules'

const guide = { title: 'Panduan Pengalihan', items: [{ text: 'Sistem sedang mengarahkan halaman...' }] }

/** Has nothing of its own: it sends each user to the first page of the office that is theirs. */
export default function HubinWorkspacePage() {
  const { user, isStudent, isAdmin, can } = useRoleFlags()
  return (
    <AcademicPageLayout
      title="Redirecting to Hubin Workspace..."
      instruction={guide}
      hardeningModuleKey="hubin_workspace"
    >
      <Spinner text="Mengarahkan ke workspace Hubin Anda yang sesuai..." />
      {user && <Navigate replace to={firstHubinPath(isStudent, (code) => isAdmin || can(code))} />}
    </AcademicPageLayout>
  )
}
