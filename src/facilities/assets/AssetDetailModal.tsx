/*
 * Shows one asset in a dialog, with tabs for its general data, its loans and its repairs. Three
 * queries start together, and the asset's own decides whether the tabs, a not-found notice or the
 * reading state appears. The two histories load and fail inside their own tabs, so a broken
 * history leaves the rest readable. The loans serve twice: as rows of their table and as input to
 * the count of units left. Columns and badge colours are constants outside the component, so they
 * stay the same objects from one render to the next.
 */
import { useQuery } from '@tanstack/react-query'
import { Check, SearchX } from 'lucide-react'

import { formatTanggal, formatTanggalIndonesia } from '@/core/dates'
import { Failure } from '@/core/request'
import { assetQueries, loanQueries, repairQueries } from '@/facilities/queries'
import { fundingSources, labelIn, unitsLeft, type Asset, type AssetLoan, type AssetRepair } from '@/facilities/rules'
import { DetailRow } from '@/ui/cards/SectionCard'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/ui/controls/Tabs'
import { Tabular, type TabularColumn } from '@/ui/data/Tabular'
import { Modal } from '@/ui/dialog/Modal'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import { ConditionBadge } from './ConditionBadge'

type Props = { assetId: string; onClose: () => void }

/** One asset, with its last loans and repairs. */
export default function AssetDetailModal({ assetId, onClose }: Props) {
  // One filter serves both histories, so each asks for at most 20 rows of this asset.
  const history = { asset_id: assetId, limit: 20 }
  const asset = useQuery(assetQueries.detail(assetId))
  // The first tab does not wait for this: until the loans arrive, `unitsLeft` is called with
  // undefined rows, and the figure may change once they are there.
  const loans = useQuery(loanQueries.list(history))
  const repairs = useQuery(repairQueries.list(history))
  // A 404 means that there is no such asset, which gets its own notice; other failures go to
  // `Reading`. Data is tested before this, so an asset already in the cache stays on screen even
  // if reading it again fails.
  const isUnknown = asset.error instanceof Failure && asset.error.status === 404
  return (
    <Modal title="Detail & Riwayat Aset" size="3xl" placement="top" onClose={onClose}>
      {asset.data ? (
        <>
          <Header {...asset.data} />
          <Tabs defaultValue="info">
            <TabsList>
              <TabsTrigger value="info">Informasi Umum</TabsTrigger>
              <TabsTrigger value="loans">Riwayat Peminjaman</TabsTrigger>
              <TabsTrigger value="repairs">Riwayat Perbaikan</TabsTrigger>
            </TabsList>
            <TabsContent value="info">
              <General asset={asset.data} left={unitsLeft(asset.data, loans.data?.rows)} />
            </TabsContent>
            <TabsContent value="loans">
              {loans.data ? (
                <Tabular
                  compact
                  columns={loanColumns}
                  data={loans.data.rows}
                  emptyMessage="Belum ada riwayat peminjaman untuk aset ini."
                />
              ) : (
                <Reading query={loans} name="Riwayat peminjaman" />
              )}
            </TabsContent>
            <TabsContent value="repairs">
              {repairs.data ? (
                <Tabular
                  compact
                  columns={repairColumns}
                  data={repairs.data.rows}
                  emptyMessage="Belum ada riwayat kerusakan/perbaikan."
                />
              ) : (
                <Reading query={repairs} name="Riwayat perbaikan" />
              )}
            </TabsContent>
          </Tabs>
        </>
      ) : isUnknown ? (
        <Notice icon={SearchX} title="Aset tidak ditemukan" />
      ) : (
        <Reading query={asset} name="Data" />
      )}
    </Modal>
  )
}

/**
 * Takes the asset's fields directly as props. The fallbacks use `||` because a cleaned asset holds
 * empty strings for missing text, which `??` would let through. Category and location may be null.
 */
const Header = ({ nama, serial_number, kode, Category, Location, kondisi, rusak }: Asset) => (
  <header className="mb-4 grid gap-1">
    <h3 className="text-xl font-semibold">{nama}</h3>
    <p className="text-muted">
      S/N: {serial_number || 'Tidak Ada SN'} | Kode: {kode || '-'}
    </p>
    <div className="flex flex-wrap gap-1">
      <Badge>{Category?.nama || 'Tanpa Kategori'}</Badge>
      <Badge>{Location?.nama || 'Tanpa Lokasi'}</Badge>
      <ConditionBadge {...{ kondisi, rusak }} asCode />
    </div>
  </header>
)

/**
 * `left` is worked out by the caller, as it depends on loans as well as on the asset. With 3 left
 * the row reads "Tersedia (3 unit)"; zero or a negative number reads "Tidak tersedia". `jumlah`
 * remains the total and does not shrink with loans.
 */
const General = ({ asset, left }: { asset: Asset; left: number }) => (
  <div className="grid gap-2 sm:grid-cols-2">
    <DetailRow label="Merek / Brand" value={asset.brand} />
    <DetailRow label="Tanggal Pembelian" value={formatTanggalIndonesia(asset.purchase_date)} />
    <DetailRow label="Total Unit (Jumlah)" value={`${asset.jumlah} Item`} />
    <DetailRow
      label="Ketersediaan Sisa Tersedia"
      value={
        left > 0 ? (
          <span className="flex items-center gap-1 text-success-ink">
            <Check className="size-4" aria-hidden /> Tersedia ({left} unit)
          </span>
        ) : (
          <span className="text-danger-ink">Tidak tersedia</span>
        )
      }
    />
    <DetailRow label="Sumber Dana" value={labelIn(fundingSources, asset.sumber_dana)} />
    <DetailRow label="Nomor Pesanan SIPLaH" value={asset.nomor_pesanan} />
    <DetailRow label="Deskripsi Tambahan" value={asset.deskripsi || 'Tidak ada deskripsi.'} colSpan={2} />
  </div>
)

/**
 * Keeps a long note from stretching the row: the cell cuts it off and the full text sits in the
 * tooltip. Empty text becomes a dash.
 */
const oneLine = (text: string) => (
  <span className="block max-w-56 truncate" title={text}>
    {text || '-'}
  </span>
)

/**
 * A status without an entry, such as `RETURNED` or `OVERDUE`, yields undefined, and the badge then
 * takes its own default look. The `Record<string, …>` type does not reveal this, so a new status
 * compiles without a colour.
 */
const loanColours: Record<string, BadgeVariant> = {
  PENDING: 'amber',
  APPROVED: 'blue',
  ACTIVE: 'green',
  REJECTED: 'red',
}

/**
 * The borrower may be null after cleaning, hence the dash. `return_catatan` is the note given on
 * return, so loans that are not back yet normally show a dash there as well.
 */
const loanColumns: TabularColumn<AssetLoan>[] = [
  {
    key: 'day',
    label: 'Tanggal',
    className: 'whitespace-nowrap',
    // This is the day the loan was recorded, which a request has before anything is handed over;
    // `tanggal_pinjam` can still be empty then.
    render: ({ created_at }) => formatTanggal(created_at),
  },
  { key: 'who', label: 'Peminjam', render: ({ Peminjam }) => Peminjam?.full_name || '-' },
  { key: 'status', label: 'Status', render: ({ status }) => <Badge variant={loanColours[status]}>{status}</Badge> },
  { key: 'note', label: 'Catatan Rtn', render: ({ return_catatan }) => oneLine(return_catatan) },
]

const repairColumns: TabularColumn<AssetRepair>[] = [
  {
    key: 'day',
    label: 'Dilaporkan',
    className: 'whitespace-nowrap',
    render: ({ tanggal_mulai }) => formatTanggal(tanggal_mulai),
  },
  { key: 'who', label: 'Penanggung Jawab', render: ({ teknisi }) => teknisi || '-' },
  {
    key: 'status',
    label: 'Status',
    // Green is kept for `SELESAI`. `PROSES` and `BATAL` are both amber and differ by their text.
    render: ({ status }) => <Badge variant={status === 'SELESAI' ? 'green' : 'amber'}>{status}</Badge>,
  },
  { key: 'note', label: 'Keluhan / Solusi', render: ({ deskripsi }) => oneLine(deskripsi) },
]
