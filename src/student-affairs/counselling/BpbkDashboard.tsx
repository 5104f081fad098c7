/*
 * Puts the counsellors' desk together: it hands the menu to useDesk and gives DeskFrame one
 * element for each section. The statistics feed the menu and are also passed to the frame as its
 * counted query. The home tab receives desk.open, so its links switch sections through the same
 * desk state as the menu.
 */
import { lazy, Suspense } from 'react'

import { DivisiStrukturOrganisasiView } from '@/academic/organisation/embeds'
import { useLiveQuery } from '@/core/live'
import { DeskFrame } from '@/desk/DeskFrame'
import { useDesk } from '@/desk/useDesk'
import { Spinner } from '@/ui/feedback/Feedback'

import { bpbkMenuCategories, getBpbkMenuItems } from './menu'
import { AsesmenPage, CasesPage, HomeVisitPage, KonselingPage, PemanggilanPage, RujukanPage } from './pages'
import { bpbkQueries } from './queries'

/**
 * Creating the elements below does not load these modules; React fetches each one when its section
 * is first rendered.
 */
const PelanggaranPage = lazy(() => import('@/student-affairs/violations/PelanggaranPage'))
const PrestasiView = lazy(() => import('@/student-affairs/achievements/PrestasiView'))
const AuditSection = lazy(() => import('./AuditSection'))
const BpbkBerandaTab = lazy(() => import('./BpbkBerandaTab'))
const CetakBerkasBkPage = lazy(() => import('./CetakBerkasBkPage'))
const ReportsSection = lazy(() => import('./ReportsSection'))

/**
 * Sections that are passed to the desk apart from the menu items. Their keys must equal those in
 * sections and the ids that BpbkBerandaTab opens.
 */
const unlisted = { pelanggaran: 'Pelanggaran', prestasi: 'Prestasi', laporan: 'Laporan', audit: 'Log Audit' }

/** The counsellors' desk. */
export default function BpbkDashboard() {
  const stats = useLiveQuery(bpbkQueries.stats())
  // Built on each render, also before the statistics have come; getBpbkMenuItems then receives
  // undefined.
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
