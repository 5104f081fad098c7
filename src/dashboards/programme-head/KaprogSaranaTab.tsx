/*
 * Shows the workshop equipment of a major: three summary tiles above an inventory table. The tiles
 * take their numbers from the counts and the table its rows from the list; neither is computed
 * from the other, so they agree only as far as the props do. Two navigation handlers are shared by
 * the tiles and the toolbar and lead to the inventory and maintenance pages. On narrow screens an
 * unfolding card replaces the row, using the same badge and status lookups.
 */
import { ArrowLeftRight, Package, Wrench } from 'lucide-react'
import type { ReactNode } from 'react'
import { useNavigate } from 'react-router'

import { useIsMobile } from '@/core/breakpoints'
import { told } from '@/dashboards/rules'
import { HubBentoGrid, HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { Table } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Badge } from '@/ui/feedback/Badge'
import { Card } from '@/ui/frame/Page'

import type { KaprogStats, WorkshopItem } from './rules'

/**
 * A code not listed here gives undefined. The table cell then stays empty, and the card leaves out
 * its condition line.
 */
const conditions: Record<string, ReactNode> = {
  BAIK: <Badge variant="success">Baik</Badge>,
  RUSAK: <Badge variant="danger">Rusak</Badge>,
  PERBAIKAN: <Badge variant="warning">Servis</Badge>,
}

/**
 * Every code other than TERSEDIA reads as lent, including any added later.
 */
const statusOf = (code: string) => (code === 'TERSEDIA' ? 'Tersedia' : 'Dipinjam')

/**
 * The counts may be absent while the list is required, so the tiles must cope without numbers and
 * the table need not.
 */
type Props = { saranaCounts?: KaprogStats['saranaCounts']; saranaList: WorkshopItem[] }

/**
 * The folded card mentions only what departs from normal: a condition other than BAIK and a status
 * other than TERSEDIA earn a badge. Its unfolded part spells out condition and status in either
 * case, naming the borrower instead of the status when there is one.
 */
export default function KaprogSaranaTab({ saranaCounts, saranaList }: Props) {
  const navigate = useNavigate()
  const isMobile = useIsMobile()
  // The handlers come out in the order of the paths, so the names on the left must keep the same
  // order; swapping one side alone would send each button to the other page.
  const [openStock, openRepairs] = ['/sarpras/inventory', '/sarpras/maintenance'].map(
    (path) => () => void navigate(path),
  )
  // The empty object keeps the destructuring from throwing when there are no counts. All three are
  // then undefined, and the double negation on the badges turns undefined as well as 0 into false,
  // so a count of 0 gets no badge.
  const { total, dipinjam, rusak } = saranaCounts ?? {}
  return (
    <>
      <Card>
        <HubBentoGrid
          columns={3}
          className="*:grid-cols-3"
          cells={[
            {
              id: 'all',
              title: 'Alat & Mesin',
              value: told(total, ' Unit'),
              subtext: 'Ruang Praktik',
              icon: isMobile ? undefined : Package,
              onClick: openStock,
            },
            {
              id: 'lent',
              title: 'Dipinjam',
              value: told(dipinjam, ' Item'),
              subtext: 'Sesi Praktikum',
              icon: isMobile ? undefined : ArrowLeftRight,
              badge: !!dipinjam && <Badge>{dipinjam}</Badge>,
            },
            {
              id: 'broken',
              title: 'Perlu Servis',
              value: told(rusak, ' Unit'),
              subtext: 'Lapor Sarpras',
              icon: isMobile ? undefined : Wrench,
              badge: !!rusak && <Badge variant="danger">{rusak}</Badge>,
              onClick: openRepairs,
            },
          ]}
        />
      </Card>
      <HubCard
        title="Inventaris Sarana Praktik Kejuruan"
        subtitle="Log peralatan spesifik jurusan yang dikelola toolman dan instruktur lab."
        noPadding
      >
        <Table
          data={saranaList}
          compact
          emptyMessage="Tidak ada inventaris alat yang terdaftar untuk bengkel jurusan ini."
          toolbarRight={
            <>
              <AppButton variant="toolbarOutline" onClick={openStock}>
                Buka Sarpras
              </AppButton>
              <AppButton variant="toolbarOutline" onClick={openRepairs}>
                Lapor Kerusakan
              </AppButton>
            </>
          }
          columns={[
            {
              key: 'nama',
              label: 'Nama Sarana / Alat',
              // The borrower is shown whenever the item names one, whatever its status column
              // says.
              render: (nama, { peminjam }) => (
                <>
                  {nama} {peminjam && <span className="font-normal text-muted">Dipinjam: {peminjam}</span>}
                </>
              ),
            },
            { key: 'kode', label: 'Kode Aset' },
            { key: 'kategori', label: 'Kategori' },
            { key: 'lokasi', label: 'Lokasi Bengkel' },
            { key: 'kondisi', label: 'Kondisi', sortable: true, render: (code) => conditions[code] },
            {
              key: 'status',
              label: 'Status',
              sortable: true,
              render: statusOf,
            },
          ]}
          card={(item) => (
            <UnfoldingCard
              title={item.nama}
              badge={item.kondisi !== 'BAIK' && conditions[item.kondisi]}
              line={
                <>
                  {item.status !== 'TERSEDIA' && <Badge>{statusOf(item.status)}</Badge>} {item.lokasi} • {item.kode}
                </>
              }
            >
              <p>Kategori: {item.kategori}</p>
              {conditions[item.kondisi] && <p>Kondisi: {conditions[item.kondisi]}</p>}
              <p>{item.peminjam ? `Dipinjam: ${item.peminjam}` : `Status: ${statusOf(item.status)}`}</p>
            </UnfoldingCard>
          )}
        />
      </HubCard>
    </>
  )
}
