/*
 * Holds the state of the product catalogue and hands it to one of two views, cards or a table.
 * Products arrive as a prop, pass the search and category filter, are cut into pages by
 * useCutPages, and reach the chosen view through one shared set of props. Both views call back
 * through the same actions, which open a dialog or ask before deleting. As filter, page and dialog
 * live here and not in the views, they outlast a change of view.
 */
import { useMutation } from '@tanstack/react-query'
import { LayoutGrid, Rows3, Download, Package, Smartphone } from 'lucide-react'
import { lazy, useMemo, useState } from 'react'
import toast from 'react-hot-toast'
import { useNavigate } from 'react-router'

import { ProductFormModal } from '@/cooperative/products/form/embeds'
import { saveFile } from '@/core/files'
import { errorText } from '@/core/request'
import { getTenantToday } from '@/core/time'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { AddButton } from '@/ui/data/AddButton'
import { importTool, ListTools } from '@/ui/data/ListTools'
import { NoRows } from '@/ui/data/NoRows'
import { useCutPages } from '@/ui/data/useCutPages'
import { useListFilter } from '@/ui/data/useListFilter'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card, Toolbar } from '@/ui/frame/Page'

import { productApi } from './api'
import type { ProductActions } from './catalogueParts'
import { ProductCatalogGrid } from './ProductCatalogGrid'
import { ProductCatalogTable } from './ProductCatalogTable'
import { ProductFilters } from './ProductFilters'
import { productMatcher, type CoopProduct, type CoopProductCategory } from './rules'
import { useStoreRights } from './state'
import { useDeleteProduct } from './writes'

/**
 * Loaded when first opened, which keeps both dialogs out of the catalogue's own bundle. React's
 * lazy takes the default export, so these modules must keep one.
 */
const AdjustStock = lazy(() => import('./AdjustStock'))
const ProductImport = lazy(() => import('./ProductImport'))

type Props = { products: CoopProduct[]; categories: CoopProductCategory[] }
/**
 * A form without a product is for a new one. The product kept here is the copy from the moment of
 * the tap; it is used only where the list no longer has that id.
 */
type Dialog = { kind: 'form' | 'adjust' | 'import'; product?: CoopProduct }

export default function ProductCatalogTab({ products, categories }: Props) {
  const { canManageProducts, canViewCostPrice } = useStoreRights()
  const navigate = useNavigate()
  // The rights pick the first view only. useState ignores its argument on later renders, so a
  // choice made with the switcher stays.
  const [view, setView] = useState<'grid' | 'table'>(canManageProducts ? 'table' : 'grid')
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '', category: 'ALL' }, 20)
  const found = useMemo(() => products.filter(productMatcher(filter.search, filter.category)), [products, filter])
  // Cut after filtering, so the pages are those of the matches and not of the whole catalogue.
  const { shown, sorting } = useCutPages(found, filter)
  const [dialog, open] = useState<Dialog>()
  const close = () => open(undefined)
  // As it is now: a sale or a receipt may come while its dialog is open.
  const chosen = products.find(({ id }) => id === dialog?.product?.id) ?? dialog?.product

  // The sentence on leftover stock is added only above zero: with 5 pcs left the dialog says that
  // 5 pcs are booked as an expense, with 0 or a negative stock it names the deletion alone.
  const remove = useRowAction<CoopProduct>(useDeleteProduct(), ({ name, stock, unit }) => ({
    title: 'Hapus Produk',
    description: `${name} dihapus dari katalog.${stock > 0 ? ` Sisa stoknya, ${stock} ${unit}, dibukukan sebagai beban.` : ''}`,
    confirmText: 'Hapus',
    style: 'danger',
  }))
  // Fetching and saving are one mutation, so the button stays busy until the file is handed over,
  // and a failure of either step ends in the toast. The request takes no filter: what is typed in
  // the search does not narrow the file.
  const download = useMutation({
    mutationFn: async () => saveFile(await productApi.exported(), `Katalog_Produk_Koperasi_${getTenantToday()}.xlsx`),
    onError: (error) => toast.error(errorText(error, 'Gagal mengekspor katalog')),
  })

  // Left undefined without the right to manage products. The views take that as the sign to drop
  // their buttons and taps, so it must not become an object of empty handlers.
  const actions: ProductActions | undefined = canManageProducts
    ? {
        onEdit: (product) => open({ kind: 'form', product }),
        onAdjust: (product) => open({ kind: 'adjust', product }),
        onDelete: remove.run,
      }
    : undefined
  // The props that both views share. The assertion on shown silences the type checker only; if the
  // page were ever missing, the views would throw on reading its rows.
  const list = {
    page: shown!,
    canViewCostPrice,
    actions,
    emptyState: (
      <NoRows
        name="produk"
        icon={Package}
        onClear={isNarrowed && clear}
        onAdd={canManageProducts && (() => open({ kind: 'form' }))}
      />
    ),
  }
  // Entries that a right rules out become false in the list. Import needs the right to manage
  // products, export the right to see cost prices, and the link to PPOB is for those who do not
  // manage products.
  const tools = (
    <>
      <TabSwitcher
        aria-label="Tampilan"
        activeTab={view}
        onChange={setView}
        options={[
          { id: 'grid', icon: LayoutGrid, label: <span className="max-sm:sr-only">Etalase</span> },
          { id: 'table', icon: Rows3, label: <span className="max-sm:sr-only">Tabel</span> },
        ]}
      />
      <ListTools
        tools={[
          canManageProducts && importTool(() => open({ kind: 'import' })),
          canViewCostPrice && {
            label: 'Ekspor ke Excel',
            caption: 'Ekspor',
            icon: Download,
            isLoading: download.isPending,
            onClick: () => download.mutate(),
          },
          !canManageProducts && {
            label: 'Pulsa & Tagihan',
            icon: Smartphone,
            onClick: () => void navigate('/cooperative/ppob'),
          },
        ]}
      />
      {canManageProducts && <AddButton name="Produk" onClick={() => open({ kind: 'form' })} />}
    </>
  )

  // The cards need only the page change, while the table also takes the page size and the sorting.
  // Adjusting waits for a chosen product; the form opens without one, for a new product.
  return (
    <Card>
      <Toolbar action={tools}>
        <ProductFilters filter={filter} categories={categories} onChange={narrow} />
      </Toolbar>
      {view === 'grid' ? (
        <ProductCatalogGrid {...list} onPageChange={paging.onPageChange} />
      ) : (
        <ProductCatalogTable {...list} {...paging} {...sorting} />
      )}
      <OnDemand>
        {dialog?.kind === 'form' && <ProductFormModal product={chosen} categories={categories} onClose={close} />}
        {dialog?.kind === 'adjust' && chosen && <AdjustStock product={chosen} onClose={close} />}
        {dialog?.kind === 'import' && <ProductImport onClose={close} />}
      </OnDemand>
    </Card>
  )
}
