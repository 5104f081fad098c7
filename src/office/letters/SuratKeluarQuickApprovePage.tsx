import { useParams } from 'react-router'

import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import LetterApproval from './LetterApproval'

/** Where the link leads that the office sends to the signer. */
export default function SuratKeluarQuickApprovePage() {
  const { id = '' } = useParams()
  return (
    <AcademicPageLayout title="Persetujuan Surat">
      <section className="card mx-auto w-full max-w-xl p-4">
        <LetterApproval key={id} id={id} />
      </section>
    </AcademicPageLayout>
  )
}
