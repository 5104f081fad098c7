/*
 * Shows one page of the product catalogue as a table, and as compact cards where Table uses its
 * card form. The column list is fixed and the cost column is filtered out at render for those who
 * may not see it. Rows come already cut, so paging and sorting are only passed on to Table, whose
 * callbacks go back to the owner of the list. Row buttons and the tap on a phone card share the
 * same optional actions.
 */
import { Trash2, ClipboardCheck, Pencil } from 'lucide-react'
import type { ComponentProps } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { formatRupiah } from '@/core/format'
import { RowActions } from '@/ui/data/RowActions'
import { Table, type TableColumn } from '@/ui/data/Table'
import { openOnTap } from '@/ui/data/tap'
import { Badge } from '@/ui/feedback/Badge'

import { StockBadge, type CatalogueProps } from './catalogueParts'
import { ProductPicture } from './ProductPicture'
import { stockState, type CoopProduct } from './rules'

/**
 * Shared by both price columns. Without as const the align value would widen to string and no
 * longer fit TableColumn. Table also hands render the row as a second argument, so formatRupiah
 * must not gain a second parameter of another meaning.
 */
const amount = { sortable: true, align: 'right', render: formatRupiah } as const

/**
 * The keys matter beyond reading the value: the component below drops the cost column by the key
 * costPrice, and under another key it would stay visible to everyone.
 */
const columns: TableColumn<CoopProduct>[] = [
  {
    key: 'name',
    label: 'Produk',
    sortable: true,
    // The name is cut off when the column is narrow, so the title keeps the full text within
    // reach.
    render: (name, product) => (
      <div className="flex items-center gap-2">
        <ProductPicture product={product} className="size-8 text-sm" />
        <span title={name} className="truncate">
          {name}
        </span>
      </div>
    ),
  },
  { key: 'code', label: 'Kode', sortable: true, className: 'font-mono text-sm text-muted' },
  { key: 'category', label: 'Kategori', sortable: true, render: (category) => category || 'Umum' },
  { key: 'costPrice', label: 'Harga Beli (Modal)', ...amount, className: 'whitespace-nowrap' },
  { key: 'price', label: 'Harga Jual', ...amount, className: 'font-semibold whitespace-nowrap' },
  { key: 'stock', label: 'Stok', sortable: true, render: (_, product) => <StockBadge product={product} /> },
]

/**
 * Taken from Table's own props, so a change of their types there shows up here at compile time.
 */
type Props = CatalogueProps &
  Pick<
    ComponentProps<typeof Table<CoopProduct>>,
    'itemsPerPage' | 'onPageChange' | 'onLimitChange' | 'sortBy' | 'sortOrder' | 'onSort'
  >

/**
 * The rest holds sortBy, sortOrder and onSort and goes to Table unchanged. Sorting has to happen
 * before the page is cut, since the rows here are one page and sorting them alone would leave the
 * other pages out.
 */
export function ProductCatalogTable({
  page,
  canViewCostPrice,
  actions,
  emptyState,
  itemsPerPage,
  onPageChange,
  onLimitChange,
  ...sorting
}: Props) {
  // Changes only the wording of the edit action, not the layout. Opname is offered only for
  // products with useStock, because the others have no stock to count; their entry is false.
  const isMobile = useIsMobile()
  return (
    <Table
      {...sorting}
      data={page.rows}
      pagination={{
        currentPage: page.page,
        totalPages: page.pages,
        totalItems: page.total,
        itemsPerPage,
        onPageChange,
        onLimitChange,
      }}
      columns={columns.filter(({ key }) => canViewCostPrice || key !== 'costPrice')}
      emptyMessage={emptyState}
      card={(product) => <PhoneCard product={product} actions={actions} />}
      actions={
        actions &&
        ((product) => (
          <RowActions
            name={product.name}
            buttons={3}
            actions={[
              product.useStock && { label: 'Opname', icon: ClipboardCheck, onClick: () => actions.onAdjust(product) },
              { label: isMobile ? 'Edit Produk' : 'Edit', icon: Pencil, onClick: () => actions.onEdit(product) },
              { label: 'Hapus', icon: Trash2, isDanger: true, onClick: () => actions.onDelete(product) },
            ]}
          />
        ))
      }
    />
  )
}

/** The form behind a tap tells the rest. */
const PhoneCard = ({ product, actions }: Pick<Props, 'actions'> & { product: CoopProduct }) => (
  <div {...openOnTap(actions && (() => actions.onEdit(product)))} className="flex min-h-11 items-center gap-2">
    <ProductPicture product={product} />
    <div className="min-w-0 grow">
      <p className="font-semibold wrap-break-word">{product.name}</p>
      <p className="text-sm text-muted">
        {formatRupiah(product.price)}
        {product.useStock && (
          <>
            {' • '}
            {stockState(product) === 'enough' ? (
              `${product.stock} pcs`
            ) : (
              <Badge variant="danger">{product.stock} pcs</Badge>
            )}
          </>
        )}
      </p>
    </div>
  </div>
)
