/*
 * Sends the visitor on to the counselling dashboard as soon as it renders; replace keeps this
 * address out of the history, so that going back does not land here and redirect again.
 */
import { Navigate } from 'react-router'

import { Spinner } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

const guide = { title: 'Panduan Pengalihan', items: [{ text: 'Sistem sedang mengarahkan halaman...' }] }

export default function BpbkWorkspacePage() {
  return (
    <>
      <Navigate to="/bpbk/dashboard" replace />
      <AcademicPageLayout
        title="Mengalihkan ke Workspace BP/BK..."
        hardeningModuleKey="bpbk_workspace"
        instruction={guide}
      >
        <Spinner text="Mengarahkan ke dashboard Bimbingan Konseling..." />
      </AcademicPageLayout>
    </>
  )
}
