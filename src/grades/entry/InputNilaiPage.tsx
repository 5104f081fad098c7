import { useIsReader } from '@/core/rights'
import { readsGradeBook } from '@/grades/readers'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import InputNilaiView from './InputNilaiView'

/** The grade book as a page of its own. */
export default function InputNilaiPage() {
  return useIsReader(readsGradeBook) ? (
    <InputNilaiView />
  ) : (
    <AcademicPageLayout title="Buku Nilai Guru" canView={false} />
  )
}
