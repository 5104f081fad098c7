/*
 * Puts the activities view into the academic page frame and tells the frame, through `canView`,
 * whether the user may read activities.
 */
import { useIsReader } from '@/core/rights'
import { readsActivities } from '@/schedule/readers'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import JadwalKegiatanView from './JadwalKegiatanView'

export default function JadwalKegiatanPage() {
  return (
    <AcademicPageLayout
      title="Jadwal Kegiatan"
      hardeningModuleKey="attendance_jadwal_kegiatan"
      canView={useIsReader(readsActivities)}
    >
      <JadwalKegiatanView />
    </AcademicPageLayout>
  )
}
