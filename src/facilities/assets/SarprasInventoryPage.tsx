/*
 * Puts the register into the page frame with a title, a guide and its tools, or returns it bare
 * when `hideLayout` is set.
 */
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { Inventory } from './Inventory'

/** The asset register. Without its frame it offers neither the import nor the master lists. */
export default function SarprasInventoryPage({ hideLayout = false }) {
  // `hasTools` keeps its default of false here, which is what leaves the tools out.
  if (hideLayout) return <Inventory />
  return (
    <AcademicPageLayout title="Inventaris Aset" instruction={guide} hardeningModuleKey="sarpras_inventory">
      <p className="text-sm text-muted max-lg:hidden">
        Manajemen inventaris, sarana, dan prasarana sekolah secara terpadu.
      </p>
      <Inventory hasTools />
    </AcademicPageLayout>
  )
}

/**
 * Read at render time, so it may stand below the component that uses it.
 */
const guide = {
  title: 'Panduan Inventaris Aset',
  description:
    'Kelola seluruh aset, sarana, dan prasarana sekolah secara digital. Lacak lokasi barang, kategori, dan stok secara real-time.',
  items: [
    { text: 'Tambahkan aset baru lengkap dengan kode, brand, kategori, dan yurisdiksi lokasi.' },
    { text: 'Gunakan fitur import excel untuk memasukkan data inventaris secara massal.' },
    { text: 'Konfigurasikan master data kategori dan lokasi melalui tombol aksi di kanan atas.' },
  ],
}
