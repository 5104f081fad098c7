/*
 * Joins the academic filter to the supervision view. A choice in the toolbar changes the hook's
 * values, and the year and semester ids go from there to the view, so the page keeps no state
 * itself.
 */
import { AcademicFilterBar } from '@/ui/filter/AcademicFilterBar'
import { useAcademicFilter } from '@/ui/filter/useAcademicFilter'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import SupervisiAkademikView from './SupervisiAkademikView'

export default function SupervisiPage() {
  const { values, toolbarProps } = useAcademicFilter({ enableTp: true, enableSemester: true })
  return (
    <AcademicPageLayout title="Supervisi Akademik" toolbar={<AcademicFilterBar {...toolbarProps} />}>
      <SupervisiAkademikView tahunPelajaranId={values.tahunPelajaranId} semesterId={values.semesterId} />
    </AcademicPageLayout>
  )
}
