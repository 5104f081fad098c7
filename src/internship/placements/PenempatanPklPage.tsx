import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import PenempatanPklView from './PenempatanPklView'

type Props = {
  hideLayout?: boolean
  /** Of the desk around it, which has the choice of the year. */
  tahunPelajaranId?: string
}

export default function PenempatanPklPage({ hideLayout, tahunPelajaranId }: Props) {
  if (hideLayout) return <PenempatanPklView tahunPelajaranId={tahunPelajaranId} />
  return (
    <AcademicPageLayout title="Penempatan PKL">
      <PenempatanPklView />
    </AcademicPageLayout>
  )
}
