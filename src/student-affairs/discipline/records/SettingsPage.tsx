/*
 * Frames `SettingsSection` in the academic page layout, which receives the viewing right from
 * `useRecordRights` as `canView`.
 */
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import SettingsSection from './SettingsSection'
import { useRecordRights } from './useRecordRights'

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
