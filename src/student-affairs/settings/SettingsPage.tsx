/*
 * Frames the catalogue section as a page of its own, with a title, and lets in only users for whom
 * `readsRecords` holds.
 */
import { useIsReader } from '@/core/rights'
import { readsRecords } from '@/student-affairs/readers'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import SettingsSection from './SettingsSection'

export default function SettingsPage() {
  return (
    <AcademicPageLayout
      title="Jenis Pelanggaran & Prestasi"
      hardeningModuleKey="kesiswaan_settings"
      canView={useIsReader(readsRecords)}
    >
      <SettingsSection />
    </AcademicPageLayout>
  )
}
