/*
 * Sets the export and import sections side by side on wide screens and stacked on narrow ones,
 * with the activity history below. The page keeps no state and passes the three parts no props, so
 * anything they share has to travel outside this component.
 */
import { Link } from 'react-router'

import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { BackupHistory } from './BackupHistory'
import { ExportSection } from './ExportSection'
import { ImportSection } from './ImportSection'

/** A school's own backups. */
export default function BackupPage() {
  return (
    <AcademicPageLayout title="Cadangan & Pemulihan Data" hardeningModuleKey="academic_backup">
      <div className="text-muted max-lg:px-gutter max-lg:pt-2">
        <nav aria-label="Lokasi halaman" className="text-sm">
          <Link to="/settings" className="hover:text-ink">
            Setelan
          </Link>{' '}
          › Cadangan & Pemulihan
        </nav>
        <p>Ekspor seluruh data sekolah ke paket arsip .kelvora atau pulihkan sistem dari berkas cadangan.</p>
      </div>
      <div className="grid grid-cols-1 items-start gap-2 lg:grid-cols-2 lg:gap-3">
        <ExportSection />
        <ImportSection />
      </div>
      <BackupHistory />
    </AcademicPageLayout>
  )
}
