/*
 * Shows one stock count with its items, and while it is a draft lets the user add counts, complete
 * it or throw it away. CountEntry saves each counted product by the count's id, and the table
 * draws whatever items the `count` prop holds. Completing and dropping both go through
 * useRowAction, which gets the write and the wording of its confirmation. No copy of the count is
 * kept here, so the parent has to pass the fresh one.
 */
import { ArrowLeft } from 'lucide-react'

import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge } from '@/ui/feedback/Badge'
import { Card } from '@/ui/frame/Page'

import { CountEntry } from './CountEntry'
import { OpnameSummary } from './OpnameSummary'
import type { CoopProduct } from './rules'
import { differingCount, type CoopOpname, type CoopOpnameItem } from './rules'
import { useCompleteOpname, useDropOpname } from './writes'

/**
 * A missing difference reads as a match. Otherwise the sign picks the look: -3 is a danger badge,
 * 2 a warning badge written "+2", as a plain number would carry no plus.
 */
function Difference({ difference = 0 }: CoopOpnameItem) {
  if (!difference) return 'Sesuai'
  return <Badge variant={difference < 0 ? 'danger' : 'warning'}>{difference > 0 ? `+${difference}` : difference}</Badge>
}

const columns: TableColumn<CoopOpnameItem>[] = [
  { key: 'name', label: 'Barang', sortable: true },
  { key: 'code', label: 'Kode', sortable: true, className: 'font-mono' },
  { key: 'systemStock', label: 'Stok Sistem', align: 'right' },
  { key: 'physicalStock', label: 'Stok Fisik', align: 'right' },
  {
    key: 'difference',
    label: 'Selisih',
    sortable: true,
    align: 'right',
    // Spreads the whole item because Difference takes an item's fields as its props; the card on
    // small screens does the same.
    render: (_, item) => <Difference {...item} />,
  },
]

/**
 * `products` is only what CountEntry searches; the items in the table carry their own name and
 * code.
 */
type Props = { count: CoopOpname; products: CoopProduct[]; onBack: () => void }

export function OpnameDetail({ count, products, onBack }: Props) {
  // The description is worked out from the count, so the number of products named is that of the
  // differing ones, not of all counted.
  const complete = useRowAction<CoopOpname>(useCompleteOpname(), () => ({
    title: 'Selesaikan Stock Opname',
    description: `Stok ${differingCount(count)} barang disesuaikan dan selisihnya dibukukan. Barang yang tidak dihitung tidak berubah.`,
    confirmText: 'Selesaikan',
    style: 'primary',
  }))
  const drop = useRowAction<CoopOpname>(useDropOpname(), () => ({
    title: 'Batalkan Stock Opname',
    description: 'Seluruh hitungan dibuang, dan stok tidak berubah.',
    confirmText: 'Buang Hitungan',
    style: 'danger',
  }))
  // Any status other than DRAFT leaves a plain view, without entry field or buttons. A draft with
  // no items can be dropped but not completed.
  const isDraft = count.status === 'DRAFT'
  // Rows are keyed by productId, which relies on a product appearing only once in a count.
  return (
    <Card>
      <div className="flex flex-wrap items-center gap-2 border-b p-3">
        <IconButton icon={ArrowLeft} label="Kembali ke daftar opname" onClick={onBack} />
        <div className="grow">
          <OpnameSummary count={count} />
        </div>
        {isDraft && (
          <div className="ml-auto flex gap-2">
            <AppButton variant="remove" onClick={() => drop.run(count)}>
              Batalkan
            </AppButton>
            <AppButton disabled={!count.items.length} onClick={() => complete.run(count)}>
              Selesaikan Opname
            </AppButton>
          </div>
        )}
      </div>
      {isDraft && <CountEntry countId={count.id} products={products} />}
      <Table
        data={count.items}
        columns={columns}
        rowKey={({ productId }) => productId}
        emptyMessage="Belum ada barang yang dihitung"
        card={(item) => (
          <>
            <p className="font-medium">{item.name}</p>
            <p className="text-sm text-muted">
              Sistem {item.systemStock} · Fisik {item.physicalStock} · <Difference {...item} />
            </p>
          </>
        )}
      />
    </Card>
  )
}
