import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import PenempatanPklView from './PenempatanPklView'

export default function PenempatanPklPage({ hideLayout }: { hideLayout?: boolean }) {
  if (hideLayout) return <PenempatanPklView />
  return (
    <AcademicPageLayout title="Penempatan PKL">
      <PenempatanPklView />
    </AcademicPageLayout>
  )
}
