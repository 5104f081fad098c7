import { useRecordRights } from '@/student-affairs/queries'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import SettingsSection from './SettingsSection'

export default function SettingsPage() {
  return (
    <AcademicPageLayout
      title="Jenis Pelanggaran & Prestasi"
      hardeningModuleKey="kesiswaan_settings"
      canView={useRecordRights().view}
    >
      <SettingsSection />
    </AcademicPageLayout>
  )
}
