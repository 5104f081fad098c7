/*
 * Wraps the facilities desk as a page, adding a guide and a launcher card of workspace links. The
 * card is told to leave out the section pages, and its Suspense has no fallback, so the desk shows
 * at once while the card is still loading.
 */
import { Suspense } from 'react'

import { WorkspaceAppLauncherCard } from '@/navigation/embeds'
import { usePageGuide } from '@/ui/frame/pageState'

import SarprasDashboard from './SarprasDashboard'

/** The desk's own tiles lead there. */
const sectionPages = ['inventory', 'loans', 'maintenance', 'catalog', 'cetak-berkas'].map((page) => `/sarpras/${page}`)

/** The desk under an address of its own. */
export default function SarprasDashboardPage() {
  usePageGuide(guide)
  return (
    <SarprasDashboard
      launcher={
        <Suspense>
          <WorkspaceAppLauncherCard
            workspaceId="SARPRAS_WORKSPACE"
            hideIfEmpty
            except={sectionPages}
            className="mb-2"
          />
        </Suspense>
      }
    />
  )
}

/**
 * Held at module level so that usePageGuide is handed the same object on each render.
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
