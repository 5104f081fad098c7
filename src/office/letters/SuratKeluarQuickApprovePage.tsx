import { useParams } from 'react-router'

import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import LetterApproval from './LetterApproval'

/** Where the link leads that the office sends to the signer. */
export default function SuratKeluarQuickApprovePage() {
  const { id = '' } = useParams()
  return (
    <AcademicPageLayout title="Persetujuan Surat">
      <section className="mx-auto w-full max-w-xl card p-4">
        <LetterApproval key={id} id={id} />
      </section>
    </AcademicPageLayout>
  )
}
