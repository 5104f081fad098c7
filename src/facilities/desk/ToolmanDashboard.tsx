/*
 * Assembles the tool keeper's desk: the menu and the open section come from useDesk, the figures
 * from useToolmanStats, and DeskFrame receives both as a desk and a set of sections. The home
 * section gets the figures and two callbacks, one to open another section and one to start
 * scanning. The other sections are lazily loaded pages shown without their own layout. The scan
 * dialog sits beside the frame, so a change of section does not unmount it.
 */
import { ArrowLeftRight, LayoutDashboard, Package, Printer, Wrench } from 'lucide-react'
import { lazy, Suspense, useState, type ReactNode } from 'react'

import { DeskFrame } from '@/desk/DeskFrame'
import { useDesk } from '@/desk/useDesk'
import { Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import { ToolmanBerandaTab } from './ToolmanBerandaTab'
import { useToolmanStats } from './useToolmanStats'

const SarprasMaintenancePage = lazy(() => import('@/facilities/repairs/SarprasMaintenancePage'))
const CetakBerkasSarprasPage = lazy(() => import('@/facilities/papers/CetakBerkasSarprasPage'))
const QuickScanLoanModal = lazy(() => import('@/facilities/loans/QuickScanLoanModal'))
const SarprasLoansPage = lazy(() => import('@/facilities/loans/SarprasLoansPage'))
const SarprasInventoryPage = lazy(() => import('@/facilities/assets/SarprasInventoryPage'))

/**
 * The ids must match the section keys below and the names that ToolmanBerandaTab passes to
 * onTabSelect; a renamed id has to change in all three places.
 */
const menu = [
  { id: 'ringkasan', label: 'Ringkasan', icon: LayoutDashboard },
  { id: 'pinjam', label: 'Peminjaman Alat', icon: ArrowLeftRight },
  { id: 'servis', label: 'Servis & Perbaikan', icon: Wrench },
  { id: 'alat', label: 'Inventaris Lab', icon: Package },
  { id: 'rekap', label: 'Cetak Dokumen', icon: Printer },
]

/**
 * Each page gets its own boundary, so its spinner replaces that section alone and the frame around
 * it stays. The import starts when the page is first rendered, not when the element is made here.
 */
const loaded = (text: string, page: ReactNode) => <Suspense fallback={<Spinner text={text} />}>{page}</Suspense>

/** The desk of a workshop's or laboratory's tool keeper. */
export default function ToolmanDashboard() {
  const desk = useDesk({ ecosystem: 'toolman', menu })
  const stats = useToolmanStats()
  const [isScanning, scan] = useState(false)
  return (
    <>
      <DeskFrame
        desk={desk}
        title="Bengkel & Laboratorium"
        sections={{
          ringkasan: <ToolmanBerandaTab stats={stats} onTabSelect={desk.open} onOpenQuickScan={() => scan(true)} />,
          pinjam: loaded('Memuat sirkulasi peminjaman alat lab...', <SarprasLoansPage hideLayout />),
          servis: loaded('Memuat modul servis & pemeliharaan alat...', <SarprasMaintenancePage hideLayout />),
          alat: loaded('Memuat inventaris alat & perkakas lab...', <SarprasInventoryPage hideLayout />),
          rekap: loaded('Memuat dokumen & kartu alat...', <CetakBerkasSarprasPage hideLayout />),
        }}
      />
      <OnDemand>{isScanning && <QuickScanLoanModal onClose={() => scan(false)} />}</OnDemand>
    </>
  )
}
