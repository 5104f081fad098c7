/*
 * Frames the list of operational periods as a page of its own, handing it the year and semester
 * picked in the filter bar. Without the right to manage the curriculum the list is read-only.
 */
import { useRights } from '@/core/rights'
import { AcademicFilterBar } from '@/pickers/period/AcademicFilterBar'
import { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

import PeriodeOperasionalKbmView from './PeriodeOperasionalKbmView'

export default function PeriodeKbmPage() {
  const may = useRights({ edit: 'curriculum.manage' }, 'isKurikulum')
  // The view calls this hook as well, but the ids passed down from here come before its own.
  const { values, toolbarProps } = useAcademicFilter({ enableTp: true, enableSemester: true })
  return (
    <AcademicPageLayout title="Periode Operasional KBM">
      <AcademicFilterBar variant="plain" {...toolbarProps} />
      <Card>
        <PeriodeOperasionalKbmView
          tahunPelajaranId={values.tahunPelajaranId}
          semesterId={values.semesterId}
          readOnly={!may.edit}
        />
      </Card>
    </AcademicPageLayout>
  )
}
