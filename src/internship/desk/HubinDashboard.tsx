/*
 * Puts the industry office's sections into one desk with a menu, and opens it with a summary. The
 * office's figures feed both the summary and the counts in the menu. Clicks in the summary come
 * back to `go`, which either switches the section within the desk or leaves for another page.
 */
import { Lock } from 'lucide-react'
import { lazy } from 'react'
import { useNavigate } from 'react-router'

import { DivisiStrukturOrganisasiView } from '@/academic/organisation/embeds'
import { useRights } from '@/core/rights'
import { DeskFrame } from '@/desk/DeskFrame'
import { useDesk } from '@/desk/useDesk'
import { NilaiPklView } from '@/internship/grading/embeds'
import { PenempatanPklPage } from '@/internship/placements/embeds'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { Skeleton } from '@/ui/feedback/Skeleton'

import { HubinBerandaTab } from './HubinBerandaTab'
import { hubinMenuCategories, getHubinMenuItems } from './menu'
import { targetOf } from './rules'
import { useOffice } from './useOffice'

/**
 * The code of these sections is fetched when one is first rendered. Listing their elements in
 * `sections` below does not load them yet.
 */
const CetakBerkasHubinPage = lazy(() => import('@/internship/papers/CetakBerkasHubinPage'))
const MitraIndustriPage = lazy(() => import('@/internship/partners/MitraIndustriPage'))
const HubinSettingsView = lazy(() => import('@/internship/settings/HubinSettingsView'))
const AbsensiPklSection = lazy(() => import('@/internship/attendance/AbsensiPklSection'))

export default function HubinDashboard() {
  const { mayRead, stats, activities } = useOffice()
  const navigate = useNavigate()
  // Zeros stand in until the figures arrive, so the menu can be drawn at once and does not wait
  // for the read.
  const menu = getHubinMenuItems({
    mouExpiringCount: stats.data?.mouExpiringCount ?? 0,
    pklAktif: stats.data?.pklAktif ?? 0,
    unverifiedPresensi: stats.data?.todayPresensi?.unverified ?? 0,
    belumDinilai: stats.data?.penilaianStats?.belumDinilai ?? 0,
  })
  // The principal reads here, and has no part in the settings.
  const { configure } = useRights({ configure: 'hubin.pkl.manage' }, 'isHubin')
  const desk = useDesk({
    ecosystem: 'hubin',
    menu: menu.filter(({ id }) => configure || id !== 'pengaturan'),
    categories: hubinMenuCategories,
  })

  // A target that starts with a slash is a page of its own, and `status` is dropped on the way
  // there. Other targets are sections of this desk and receive it. An action without a target does
  // nothing.
  function go(action: string, status?: string) {
    const target = targetOf(action)
    if (target?.startsWith('/')) void navigate(target)
    else if (target) desk.open(target, status)
  }

  // The order matters. Figures that are there are shown even if a later refresh failed, and the
  // missing right is tested before the state of the query, so such a user gets the notice and not
  // an endless skeleton or an error.
  function summary() {
    if (stats.data) return <HubinBerandaTab stats={stats.data} activities={activities} onNavigateTab={go} />
    if (!mayRead) return <Notice icon={Lock} title="Ringkasan Hubin tidak tersedia untuk akun Anda" />
    return stats.isError ? <Reading query={stats} name="Ringkasan Hubin" /> : <SummarySkeleton />
  }

  return (
    <DeskFrame
      desk={desk}
      counted={[stats]}
      title="Hubungan Industri"
      subtitle="Kemitraan & PKL"
      refreshedText="Data Hubin berhasil diperbarui"
      sections={{
        ringkasan: summary(),
        mitra: <MitraIndustriPage hideLayout />,
        penempatan: <PenempatanPklPage hideLayout />,
        absensi: <AbsensiPklSection hideLayout />,
        nilai: <NilaiPklView />,
        rekap: <CetakBerkasHubinPage hideLayout />,
        pengaturan: <HubinSettingsView hideLayout />,
        struktur_organisasi: <DivisiStrukturOrganisasiView divisionCode="HUBIN" />,
      }}
    />
  )
}

const SummarySkeleton = () => (
  <div role="status" aria-label="Memuat data..." className="grid gap-3">
    <Skeleton className="h-20" />
    <Skeleton className="h-20" />
    <Skeleton className="h-64" />
  </div>
)
