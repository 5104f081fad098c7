/*
 * Shows the products that keep stock, with what is left of each, and opens their stock movements.
 * The products pass the shared filter and an optional low-stock filter, then are cut into a page;
 * the export takes the same matches before the cut. Only an id is kept for the open dialog, so it
 * follows the product as the list changes. From the movements the user can go on to adjust the
 * stock or, if the parent allows it, to buy more.
 */
import { Package } from 'lucide-react'
import { lazy, useState } from 'react'

import { formatRupiah } from '@/core/format'
import { pageOf } from '@/core/records'
import { getTenantToday } from '@/core/time'
import type { ExportColumn } from '@/print/xlsx/export.utils'
import { useExportTool } from '@/print/xlsx/useExportTool'
import { AppButton } from '@/ui/controls/AppButton'
import { Chip } from '@/ui/controls/Chip'
import { ListTools } from '@/ui/data/ListTools'
import { NoRows } from '@/ui/data/NoRows'
import { Pagination } from '@/ui/data/Pagination'
import { useListFilter } from '@/ui/data/useListFilter'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card, Toolbar } from '@/ui/frame/Page'

import { ProductFilters } from './ProductFilters'
import { ProductPicture } from './ProductPicture'
import { needsRestocking, productMatcher, type CoopProduct, type CoopProductCategory } from './rules'
import { StockMovements } from './StockMovements'

/**
 * Fetched on the first adjustment, not with the tab.
 */
const AdjustStock = lazy(() => import('./AdjustStock'))

/**
 * Stock and prices go out as plain values, not as the Rupiah text of the list, so that a
 * spreadsheet can calculate with them.
 */
const sheetColumns: ExportColumn<CoopProduct>[] = [
  { header: 'Kode', accessor: ({ code }) => code },
  { header: 'Nama Produk', accessor: ({ name }) => name },
  { header: 'Kategori', accessor: ({ category }) => category },
  { header: 'Stok', accessor: ({ stock }) => stock },
  { header: 'Stok Minimum', accessor: ({ minStock }) => minStock },
  { header: 'Satuan', accessor: ({ unit }) => unit },
  { header: 'Harga Beli Terakhir', accessor: ({ costPrice }) => costPrice },
  { header: 'Harga Jual', accessor: ({ price }) => price },
]

type Props = {
  products: CoopProduct[]
  categories: CoopProductCategory[]
  /**
   * False leaves the purchase button out of the movements dialog.
   */
  onQuickPurchase: false | ((product: CoopProduct) => void)
}

export default function ProductInventoryTab({ products, categories, onQuickPurchase }: Props) {
  // Narrowing by the chip goes through the same narrow as search and category, so clear undoes all
  // three together.
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '', category: 'ALL', isLowOnly: false })
  // The two dialogs take turns in one state and are never open together. Closing the adjustment
  // leads back to the movements of the same product; closing those leads back to the list.
  const [dialog, open] = useState<{ kind: 'movements' | 'adjust'; id: string }>()
  // Looked up among all products, not among the matches. An adjustment that lifts a product above
  // its minimum takes it out of the low-stock list, and its dialog must not vanish with it. If the
  // product itself is gone, chosen is undefined and neither dialog is drawn.
  const chosen = products.find(({ id }) => id === dialog?.id)
  // Products without useStock never appear here, whatever the filter. With the chip off the second
  // test asks for nothing more; with it on the product must need restocking, too. The number on
  // the chip is counted over all products instead, so it stays the same while the user searches.
  const found = products
    .filter(productMatcher(filter.search, filter.category))
    .filter((product) => product.useStock && (!filter.isLowOnly || needsRestocking(product)))
  // The list draws page.rows, but whether it is empty is judged by found.
  const page = pageOf<CoopProduct>(filter)(found)
  // Uses the same rows as the screen, unlike the catalogue's export, which asks the server for its
  // file.
  const exportTool = useExportTool({
    // Gives every match and not just the page in view: with 45 matches, all 45 go into the sheet.
    // It is async only because a promise is expected.
    read: async () => found,
    columns: sheetColumns,
    fileName: `Stok_Barang_${getTenantToday()}`,
    title: 'Stok Barang Koperasi',
  })

  return (
    <Card>
      <Toolbar
        action={
          <>
            <Chip isOn={filter.isLowOnly} onClick={() => narrow({ isLowOnly: !filter.isLowOnly })}>
              Stok menipis ({products.filter(needsRestocking).length})
            </Chip>
            <ListTools tools={[exportTool]} />
          </>
        }
      >
        <ProductFilters filter={filter} categories={categories} onChange={narrow} />
      </Toolbar>
      {!found.length && <NoRows name="barang" icon={Package} onClear={isNarrowed && clear} />}
      <ul className="divide-y">
        {page.rows.map((product) => (
          <li key={product.id}>
            <button
              type="button"
              className="flex w-full items-center gap-2 px-3 py-2 text-left hover:bg-hover"
              onClick={() => open({ kind: 'movements', id: product.id })}
            >
              <ProductPicture product={product} />
              <span className="grid min-w-0 grow">
                <span className="font-medium wrap-anywhere">{product.name}</span>
                <span className="flex flex-wrap gap-x-3 text-xs text-muted">
                  <span className="font-mono max-sm:hidden">{product.code}</span>
                  <span>Hrg Beli Terakhir {formatRupiah(product.costPrice)}</span>
                </span>
              </span>
              <span className="grid shrink-0 justify-items-end text-right">
                <b className="font-semibold">{formatRupiah(product.price)}</b>
                <StockLeft product={product} />
              </span>
            </button>
          </li>
        ))}
      </ul>
      <Pagination {...paging} currentPage={page.page} totalPages={page.pages} total={page.total} />
      {chosen && dialog?.kind === 'movements' && (
        <Modal title={`Mutasi Stok: ${chosen.name}`} size="xl" onClose={() => open(undefined)}>
          <StockMovements productId={chosen.id} />
          <ModalFooter>
            <AppButton variant="outline" onClick={() => open({ kind: 'adjust', id: chosen.id })}>
              Sesuaikan Stok
            </AppButton>
            {onQuickPurchase && <AppButton onClick={() => onQuickPurchase(chosen)}>Beli Barang Ini</AppButton>}
          </ModalFooter>
        </Modal>
      )}
      <OnDemand>
        {chosen && dialog?.kind === 'adjust' && (
          <AdjustStock product={chosen} onClose={() => open({ kind: 'movements', id: chosen.id })} />
        )}
      </OnDemand>
    </Card>
  )
}

/**
 * The same test that the low-stock filter uses decides on the red badge, so with the chip on every
 * row carries it.
 */
function StockLeft({ product }: { product: CoopProduct }) {
  // Uses the product's own unit: 3 left of something sold by the box reads Stok: 3 box if that is
  // its unit.
  const text = `Stok: ${product.stock} ${product.unit}`
  return needsRestocking(product) ? (
    <Badge variant="danger">{text}</Badge>
  ) : (
    <span className="text-sm text-muted">{text}</span>
  )
}
