import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import JadwalKegiatanView from './JadwalKegiatanView'

export default function JadwalKegiatanPage() {
  return (
    <AcademicPageLayout title="Jadwal Kegiatan" hardeningModuleKey="attendance_jadwal_kegiatan">
      <JadwalKegiatanView />
    </AcademicPageLayout>
  )
}
