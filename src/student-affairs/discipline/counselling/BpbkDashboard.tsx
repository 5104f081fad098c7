/*
 * Puts the counsellors' desk together from pages that live elsewhere. One live read of statistics
 * feeds the counters of the menu, `useDesk` makes the desk's state from that menu, and `DeskFrame`
 * receives the state with a map from section keys to elements. The start tab gets `desk.open`, so
 * it can lead to other sections.
 */
import { lazy, Suspense } from 'react'

import { DivisiStrukturOrganisasiView } from '@/academic/structure/embeds'
import { useLiveQuery } from '@/core/live'
import { bpbkMenuCategories } from '@/navigation/menus/catalogs/rules'
import { getBpbkMenuItems } from '@/navigation/menus/rules'
import { ReportsSection } from '@/print/centre/embeds'
import { PelanggaranPage } from '@/student-affairs/discipline/affairs/embeds'
import { bpbkQueries } from '@/student-affairs/discipline/queries'
import { PrestasiView } from '@/student-affairs/discipline/records/embeds'
import { Spinner } from '@/ui/feedback/Feedback'
import { DeskFrame } from '@/ui/frame/DeskFrame'
import { useDesk } from '@/ui/frame/useDesk'

import { AsesmenPage, CasesPage, HomeVisitPage, KonselingPage, PemanggilanPage, RujukanPage } from './pages'

/**
 * Loaded on first render, so each needs a `Suspense` boundary above it. The print section brings
 * its own with a text; the other two rely on one outside this component.
 */
const AuditSection = lazy(() => import('./AuditSection'))
const BpbkBerandaTab = lazy(() => import('./BpbkBerandaTab'))
const CetakBerkasBkPage = lazy(() => import('./CetakBerkasBkPage'))

/**
 * Titles of sections passed to the desk apart from the menu. Each key has to match one in
 * `sections` below.
 */
const unlisted = { pelanggaran: 'Pelanggaran', prestasi: 'Prestasi', laporan: 'Laporan', audit: 'Log Audit' }

/** The counsellors' desk. */
export default function BpbkDashboard() {
  const stats = useLiveQuery(bpbkQueries.stats())
  // The statistics are undefined until read, and the menu is built from that too, so the desk
  // doesn't wait for them.
  const menu = getBpbkMenuItems(stats.data)
  const desk = useDesk({ ecosystem: 'bpbk', menu, categories: bpbkMenuCategories, unlisted })
  return (
    <DeskFrame
      desk={desk}
      counted={[stats]}
      title="Bimbingan Konseling"
      refreshedText="Data konseling berhasil diperbarui"
      sections={{
        ringkasan: <BpbkBerandaTab onOpen={desk.open} />,
        cases: <CasesPage hideLayout />,
        konseling: <KonselingPage hideLayout />,
        asesmen: <AsesmenPage hideLayout />,
        pemanggilan: <PemanggilanPage hideLayout />,
        home_visit: <HomeVisitPage hideLayout />,
        rujukan: <RujukanPage hideLayout />,
        rekap: (
          <Suspense fallback={<Spinner text="Memuat modul cetak berkas BK..." />}>
            <CetakBerkasBkPage hideLayout />
          </Suspense>
        ),
        struktur_organisasi: <DivisiStrukturOrganisasiView divisionCode="BPBK" />,
        pelanggaran: <PelanggaranPage hideLayout />,
        prestasi: <PrestasiView hideLayout />,
        laporan: <ReportsSection />,
        audit: <AuditSection />,
      }}
    />
  )
}
