/*
 * Draws the desk's home as a grid: figures first, then a row of quick actions, then the four
 * panels. The figures come from the stats read, while the panels take the whole overview and pick
 * their own queries. Cards and section buttons leave for another section through onTabSelect,
 * whereas the two tools open a dialog on the spot. A failed stats read is reported above cards
 * that then show a dash.
 */
import { ArrowLeftRight, CircleCheck, Library, Map, Package, Plus, Printer, ScanLine, Wrench } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'
import { useNavigate } from 'react-router'

import { useIsPhoneFrame } from '@/core/breakpoints'
import { useSarprasRights } from '@/facilities/queries'
import { TvModeToggle } from '@/navigation/embeds'
import { HubActionSlider } from '@/ui/cards/ActionSlider'
import { HubBentoGrid, HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { Counter } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { OnDemand } from '@/ui/form/OnDemand'

import { LoanLog, LoansOut, Operations, RepairsUnderWay } from './OverviewPanels'
import { amount } from './Panel'
import type { Overview } from './useOverview'

const QuickScanLoanModal = lazy(() => import('@/facilities/loans/QuickScanLoanModal'))
const AssetForm = lazy(() => import('@/facilities/assets/AssetForm'))

type Props = Overview & { onTabSelect: (section: string) => void }

/**
 * The double negation turns both undefined and 0 into false, which React draws as nothing. A bare
 * count && would put a stray 0 on the card.
 */
const counter = (count?: number) => !!count && <Counter>{count}</Counter>

export function SarprasOverview({ onTabSelect, ...overview }: Props) {
  const { total, available, borrowed, repair } = overview.stats.data ?? {}
  const may = useSarprasRights()
  const navigate = useNavigate()
  const isPhone = useIsPhoneFrame()
  // One state for both dialogs, so at most one is open at a time; undefined means none.
  const [dialog, open] = useState<'scan' | 'asset'>()
  const close = () => open(undefined)
  // Returns a handler instead of switching at once, so to('inventaris') can be called while
  // rendering.
  const to = (section: string) => () => onTabSelect(section)
  // A total of 1250 reads "1.250 Item", and one not yet read reads "-". The title also serves as
  // the cell's id below, so titles must stay distinct.
  const cells = [
    {
      title: 'Total Barang',
      value: amount(total, 'Item'),
      subtext: 'Seluruh Aset Terdaftar',
      icon: Package,
      onClick: to('inventaris'),
    },
    {
      title: 'Aset Tersedia',
      value: amount(available, 'Siap'),
      subtext: 'Bebas Dipinjam / Pakai',
      icon: CircleCheck,
      onClick: to('inventaris'),
    },
    {
      title: 'Sedang Dipinjam',
      value: amount(borrowed, 'Aktif'),
      subtext: 'Dalam Penggunaan',
      icon: ArrowLeftRight,
      badge: counter(borrowed),
      onClick: to('peminjaman'),
    },
    {
      title: 'Kondisi Rusak',
      value: amount(repair, 'Unit'),
      subtext: 'Perlu Perbaikan / Servis',
      icon: Wrench,
      badge: counter(repair),
      onClick: to('perbaikan'),
    },
  ]
  // The names given to to() must be section keys of SarprasDashboard. The repairs badge counts the
  // repairs with status PROSES, while the card above shows the repair figure of the stats, so the
  // two numbers may differ.
  const sections = [
    { label: 'Inventaris', icon: Package, onClick: to('inventaris') },
    { label: 'Peminjaman', icon: ArrowLeftRight, badge: borrowed, onClick: to('peminjaman') },
    { label: 'Servis & Servis', icon: Wrench, badge: overview.repairs.data?.total, onClick: to('perbaikan') },
    { label: 'Katalog Aset', icon: Library, onClick: to('katalog') },
    { label: 'Cetak DIR / Berkas', icon: Printer, onClick: to('rekap') },
    { label: 'Denah Kampus', icon: Map, onClick: to('denah') },
  ]
  // Adding an asset is offered to those with the inventory right; scanning a loan is offered
  // regardless. Labels become ids once these are joined with the sections, so no label may occur
  // in both lists.
  const tools = [
    { label: 'Scan Pinjam', icon: ScanLine, onClick: () => open('scan') },
    ...(may.inventory ? [{ label: 'Tambah Aset', icon: Plus, onClick: () => open('asset') }] : []),
  ]
  return (
    <div className="grid gap-2 lg:grid-cols-2 lg:gap-3">
      <div className="grid min-w-0 gap-2 lg:col-span-2 lg:gap-3">
        <FailedRead query={overview.stats} name="Jumlah aset" />
        <HubCard noPadding>
          <HubBentoGrid columns={4} cells={cells.map((cell) => ({ ...cell, id: cell.title }))} />
        </HubCard>
        <HubCard>
          <HubActionSlider
            // Beside the side menu the sections would stand twice.
            items={[...(isPhone ? sections : []), ...tools].map((action) => ({
              ...action,
              id: action.label,
              iconColorClass: 'bg-work-soft text-work-ink',
            }))}
          />
        </HubCard>
      </div>
      <LoanLog {...overview} />
      <LoansOut {...overview} />
      <RepairsUnderWay {...overview} />
      <Operations stats={overview.stats}>
        <div className="flex flex-wrap gap-2">
          <AppButton onClick={to('inventaris')}>Buka Gudang Inventaris →</AppButton>
          <AppButton variant="outline" onClick={() => void navigate('/sarpras/siplah')}>
            Verifikasi SIPLaH
          </AppButton>
          <Suspense>
            <TvModeToggle className="max-lg:hidden" />
          </Suspense>
        </div>
      </Operations>
      <OnDemand>
        {dialog === 'scan' && <QuickScanLoanModal onClose={close} />}
        {dialog === 'asset' && <AssetForm onSuccess={close} onCancel={close} />}
      </OnDemand>
    </div>
  )
}
