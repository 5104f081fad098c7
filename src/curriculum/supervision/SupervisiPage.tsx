/*
 * Shows the supervision view under a toolbar for picking the school year and semester. The filter
 * hook holds the choice, and of its values the semester id alone goes on to the view.
 */
import { AcademicFilterBar } from '@/pickers/period/AcademicFilterBar'
import { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import SupervisiAkademikView from './SupervisiAkademikView'

export default function SupervisiPage() {
  const { values, toolbarProps } = useAcademicFilter({ enableTp: true, enableSemester: true })
  return (
    <AcademicPageLayout title="Supervisi Akademik" toolbar={<AcademicFilterBar {...toolbarProps} />}>
      <SupervisiAkademikView semesterId={values.semesterId} />
    </AcademicPageLayout>
  )
}
