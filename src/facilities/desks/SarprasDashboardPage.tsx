/*
 * Frames the facilities dashboard as a page with a title, a guide and a module key for the layout.
 * Above it may stand the workspace launcher card, inside a Suspense without a fallback: should the
 * card have to load first, its place stays blank and the dashboard below is not held up.
 */
import { Suspense } from 'react'
import { useSearchParams } from 'react-router'

import { WorkspaceAppLauncherCard } from '@/navigation/embeds'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import SarprasDashboard from './SarprasDashboard'

/** The desk under an address of its own. */
export default function SarprasDashboardPage() {
  // `has` asks whether the parameter is there, not what it holds, so `?subtab=` hides the launcher
  // card just as `?subtab=x` does.
  const isHome = !useSearchParams()[0].has('subtab')
  return (
    <AcademicPageLayout
      title="Dashboard Sarpras"
      instruction={guide}
      hardeningModuleKey="sarpras_dashboard"
      topSlot={
        <Suspense>{isHome && <WorkspaceAppLauncherCard workspaceId="SARPRAS_WORKSPACE" hideIfEmpty />}</Suspense>
      }
    >
      <SarprasDashboard />
    </AcademicPageLayout>
  )
}

/**
 * Can stand below the component that uses it, because it is read only at render, after the whole
 * module has run.
 */
const guide = {
  title: 'Panduan Toolman Dashboard',
  description: 'Pusat kontrol pemantauan aset, transaksi cepat peminjaman, dan status sistem online.',
  items: [
    { text: 'Pantau grafik status kondisi aset secara berkala (Total, Tersedia, Dipinjam, Rusak).' },
    { text: 'Gunakan aksi cepat untuk mempercepat peminjaman barang praktikum secara digital.' },
    { text: 'Pastikan yurisdiksi unit Anda sesuai dengan tugas operasional yang berlaku.' },
  ],
}
