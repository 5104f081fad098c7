/*
 * Decides what a visitor to the office's desk gets: a redirect, the layout for a large monitor, or
 * the desk with its extras. The redirects are tested first, so a user who is sent away never
 * reaches the monitor layout, even with TV mode on.
 */
import { lazy, Suspense } from 'react'
import { Navigate } from 'react-router'

import { useIsMobile } from '@/core/breakpoints'
import { useRights, useRoleFlags } from '@/core/rights'
import { TvModeToggle, WorkspaceAppLauncherCard } from '@/navigation/embeds'
import { InBar } from '@/ui/frame/Page'
import { usePageGuide, useTvMode } from '@/ui/frame/pageState'

import HubinDashboard from './HubinDashboard'

const HubinTvModeLayout = lazy(() => import('./HubinTvModeLayout'))

const guide = {
  title: 'Panduan Portal Hubungan Industri (HUBIN)',
  items: [
    { text: 'Dashboard Hubin menampilkan ringkasan data keterserapan alumni dan keaktifan PKL.' },
    { text: 'Gunakan menu sidebar utama untuk mengakses sub-modul HUBIN lainnya.' },
  ],
}

/** The desk's own menu and tiles lead there. */
const sectionPages = ['mitra', 'penempatan', 'absensi', 'nilai-pkl', 'bkk', 'tracer', 'cetak-berkas', 'settings'].map(
  (page) => `/hubin/${page}`,
)

/** The industry office's desk as a page of its own, which a large monitor can show. */
export default function HubinDashboardPage() {
  // These hooks stand above the first return because React needs them to run in the same order on
  // each render.
  const may = useRights({ read: 'dashboard.view.hubin', guide: 'hubin.guidance.manage' })
  const { isStudent } = useRoleFlags()
  const { isTvMode } = useTvMode()
  const isMobile = useIsMobile()
  usePageGuide(guide)
  // The office's desk offers a student nothing but closed doors.
  if (!may.read && isStudent) return <Navigate replace to="/hubin" />
  // Students without the read right have already left, even those with the guidance right. A user
  // who is no student and has neither right passes on to the desk.
  if (!may.read && may.guide) return <Navigate replace to="/hubin/penempatan" />
  if (isTvMode) {
    return (
      <Suspense
        fallback={<p className="fixed inset-0 grid place-items-center bg-black text-white">Memuat TV Mode...</p>}
      >
        <HubinTvModeLayout />
      </Suspense>
    )
  }
  // The extras have a boundary of their own, without a fallback: if they have to wait, the desk
  // stays visible and their place is simply empty.
  return (
    <div className="grid grid-cols-1 gap-3">
      <HubinDashboard />
      {!isMobile && (
        <Suspense>
          <InBar place="notes">
            <TvModeToggle />
          </InBar>
          <WorkspaceAppLauncherCard
            workspaceId="HUBIN_WORKSPACE"
            forceShowOnDesktop
            hideIfEmpty
            except={sectionPages}
          />
        </Suspense>
      )}
    </div>
  )
}
