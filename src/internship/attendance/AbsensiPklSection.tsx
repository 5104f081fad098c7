/*
 * Shows the attendance view inside the page layout with its title, or bare when hideLayout is set.
 */
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import AbsensiPklView from './AbsensiPklView'

export default function AbsensiPklSection({ hideLayout }: { hideLayout?: boolean }) {
  if (hideLayout) return <AbsensiPklView />
  return (
    <AcademicPageLayout title="Presensi PKL">
      <AbsensiPklView />
    </AcademicPageLayout>
  )
}
