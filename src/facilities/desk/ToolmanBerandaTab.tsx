/*
 * Draws the tool keeper's home: four figures, a row of quick actions, and panels for the tools on
 * loan and the repairs under way. The figures arrive already settled by useToolmanStats, while
 * each panel follows its own query, so one can fail while the other still shows its rows. Clicks
 * on cards, buttons and panel actions go to onTabSelect with a section id of ToolmanDashboard;
 * scanning is left to the parent.
 */
import { ArrowLeftRight, CircleCheck, Package, Printer, ScanLine, Wrench } from 'lucide-react'

import { useIsPhoneFrame } from '@/core/breakpoints'
import { formatTanggal } from '@/core/dates'
import { formatTanggalJamZona } from '@/core/zoned'
import { LoanStatusBadge } from '@/facilities/loans/LoanStatusBadge'
import { HubActionSlider } from '@/ui/cards/ActionSlider'
import { HubBentoGrid, HubCard } from '@/ui/cards/Hub'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'

import { amount, noAssets, Panel } from './Panel'
import type { ToolmanStats } from './useToolmanStats'

type Props = { stats: ToolmanStats; onTabSelect: (section: string) => void; onOpenQuickScan?: () => void }

const timeOf = (moment: string) => formatTanggalJamZona(moment, { day: 'numeric', year: undefined })

export function ToolmanBerandaTab({ stats, onTabSelect, onOpenQuickScan }: Props) {
  // Each of these is undefined when neither the server nor the lists gave it. That differs from 0
  // throughout: amount draws a dash for the one and a number for the other.
  const { tools_borrowed: out, tools_available: ready, damaged_reports: damaged, total_tools: total } = stats
  const isPhone = useIsPhoneFrame()
  const to = (section: string) => () => onTabSelect(section)
  // The damage card has three states. With 3 reports it asks for service; with 0 reports and 12
  // tools it says all work well; with the reports unread, or with 0 reports and 0 tools, the
  // subtext is false and nothing is claimed. The double negations on the badges keep a 0 from
  // being drawn as text.
  const cells = [
    {
      id: 'toolsBorrowed',
      title: 'Alat Dipinjam',
      value: amount(out, 'Unit'),
      subtext: 'Sedang Di Luar Lab',
      badge: !!out && <Badge variant="warning">Keluar</Badge>,
      icon: ArrowLeftRight,
      onClick: to('pinjam'),
    },
    {
      id: 'toolsAvailable',
      title: 'Siap Digunakan',
      value: amount(ready, 'Unit'),
      subtext: 'Tersedia di Rak Lab',
      icon: CircleCheck,
      onClick: to('alat'),
    },
    {
      id: 'damagedReports',
      title: 'Laporan Kerusakan',
      value: amount(damaged, 'Laporan'),
      subtext: damaged ? 'Butuh Servis/Ganti' : damaged === 0 && total !== 0 && 'Semua Berfungsi Baik',
      badge: !!damaged && <Badge variant="danger">Rusak</Badge>,
      icon: Wrench,
      onClick: to('servis'),
    },
    {
      id: 'totalTools',
      title: 'Total Perkakas',
      value: amount(total, 'Item'),
      subtext: 'Katalog Alat Bengkel',
      icon: Package,
      onClick: to('alat'),
    },
  ]
  // These ids are the tool keeper's own, such as pinjam and alat, and not those of the facilities
  // desk, which calls its sections peminjaman and inventaris.
  const sections = [
    { label: 'Peminjaman Alat', icon: ArrowLeftRight, onClick: to('pinjam') },
    { label: 'Servis & Perbaikan', icon: Wrench, onClick: to('servis') },
    { label: 'Inventaris Lab', icon: Package, onClick: to('alat') },
    { label: 'Cetak Dokumen', icon: Printer, onClick: to('rekap') },
  ]
  // Outside the phone frame and without a scan handler this list is empty, and the card around it
  // is then left out altogether.
  const actions = [
    // Beside the side menu they would stand twice.
    ...(isPhone ? sections : []),
    ...(onOpenQuickScan ? [{ label: 'Scan Barcode', icon: ScanLine, onClick: onOpenQuickScan }] : []),
  ]
  // The failure notice depends on the total and not on the inventory query alone, because the
  // server's figure may cover for a failed list. The loans are cut to five rows here, whereas the
  // repairs are already limited to five in useToolmanStats. In both panels a total of exactly 0
  // swaps the reassuring empty text for noAssets. Panel uses the detail strings as React keys, so
  // within one row they must differ; the prefixes before the names and times see to that.
  return (
    <div className="grid gap-2 lg:grid-cols-2 lg:gap-3">
      <div className="grid min-w-0 gap-2 lg:col-span-2 lg:gap-3">
        {total === undefined && <FailedRead query={stats.inventory} name="Jumlah alat" />}
        <HubCard noPadding>
          <HubBentoGrid columns={4} cells={cells} />
        </HubCard>
        {actions.length > 0 && (
          <HubCard>
            <HubActionSlider
              items={actions.map((action) => ({
                ...action,
                id: action.label,
                iconColorClass: 'bg-work-soft text-work-ink',
              }))}
            />
          </HubCard>
        )}
      </div>
      <Panel
        title="Peminjaman Alat Praktik Aktif"
        actionLabel="Semua Peminjaman"
        onAction={to('pinjam')}
        query={stats.loans}
        empty={
          total === 0
            ? noAssets
            : ['Seluruh Alat di Laboratorium', 'Tidak ada sirkulasi peminjaman perkakas yang sedang aktif saat ini.']
        }
        lines={(rows) =>
          rows.slice(0, 5).map(({ id, Asset, Peminjam, tanggal_pinjam, status }) => ({
            id,
            title: `${Asset?.nama || 'Alat Praktik'}${Asset?.kode ? ` [${Asset.kode}]` : ''}`,
            details: [`Peminjam: ${Peminjam?.full_name || 'Siswa/Guru'}`, `Waktu Pinjam: ${timeOf(tanggal_pinjam)}`],
            badge: <LoanStatusBadge status={status} />,
          }))
        }
      />
      <Panel
        title="Status Servis & Perawatan Mesin"
        actionLabel="Semua Servis"
        onAction={to('servis')}
        query={stats.repairs}
        empty={
          total === 0
            ? noAssets
            : [
                'Mesin & Perkakas Siap Operasional',
                'Seluruh alat laboratorium dalam kondisi prima dan terawat dengan baik.',
              ]
        }
        lines={(rows) =>
          rows.map(({ id, Asset, teknisi, tanggal_mulai, status }) => ({
            id,
            title: Asset?.nama || 'Perkakas Lab',
            details: [
              `Teknisi: ${teknisi || 'Dalam Penanganan Toolman'}`,
              `Mulai: ${formatTanggal(tanggal_mulai, { day: 'numeric' })}`,
            ],
            badge: <Badge variant="warning">{status}</Badge>,
          }))
        }
      />
    </div>
  )
}
