/*
 * Renders the cooperative's product screen: a catalogue for shoppers, and a tab bar over several
 * panels for those with store rights. The rights decide which tabs are offered, the wanted tab is
 * checked against them, and the outcome picks a single panel out of a record. Products and
 * categories are queried here and handed down as plain lists, so the panels share one reading. The
 * product picked for a quick purchase and the state of an unsaved purchase are held here too,
 * because one panel sets them off or reports them while another part of the screen acts on them.
 */
import { ChartColumn } from 'lucide-react'
import { lazy, Suspense, useState, type ReactNode } from 'react'

import { ProductHistoryTab, ProductStockInTab } from '@/cooperative/purchases/embeds'
import { LaporanInventori } from '@/cooperative/reports/embeds'
import { useLiveQuery } from '@/core/live'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher, type TabSwitcherOption } from '@/ui/controls/Tabs'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Reading, Spinner } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { productQueries } from './queries'
import type { CoopProduct, ProductTab } from './rules'
import { useStoreRights } from './state'

/**
 * The import starts when a panel is first rendered, not when its element is created in `content`,
 * so an unopened tab costs no download.
 */
const ProductCatalogTab = lazy(() => import('./ProductCatalogTab'))
const ProductCategoriesTab = lazy(() => import('./ProductCategoriesTab'))
const ProductInventoryTab = lazy(() => import('./ProductInventoryTab'))
const ProductOpnameTab = lazy(() => import('./ProductOpnameTab'))

const staffGuide = {
  title: 'Panduan Fitur Inventori & Barang Masuk',
  description:
    'Gunakan modul ini untuk mengelola stok, harga produk, penyesuaian fisik (opname), dan merekam transaksi barang masuk (stock-in) yang terintegrasi jurnal akuntansi otomatis.',
  items: [
    { text: 'Pantau persediaan stok barang secara berkala di tab Katalog Barang.' },
    { text: 'Lakukan penyesuaian stok jika terdapat selisih fisik melalui tombol Opname.' },
    { text: 'Gunakan tab Input Barang Masuk untuk menambah pasokan dari supplier.' },
    { text: 'Periksa transaksi pembelian historis di tab Riwayat Barang Masuk.' },
  ],
}

const shopperGuide = {
  title: 'Panduan Belanja Toko Koperasi',
  description:
    'Jelajahi katalog produk koperasi sekolah, cek ketersediaan stok fisik, dan estimasi harga barang sebelum berbelanja.',
  items: [
    { text: 'Cari produk dengan mudah menggunakan nama atau kode barang pada kolom pencarian.' },
    { text: 'Filter berdasarkan kategori untuk menemukan alat tulis, seragam, atau konsumsi.' },
    { text: 'Ganti tampilan antara mode Etalase Visual dan Tabel sesuai kenyamanan Anda.' },
    { text: 'Lakukan transaksi pembelian di kasir koperasi menggunakan pembayaran Tunai atau Saldo Simpanan.' },
  ],
}

export default function Products({ hideLayout = false }: { hideLayout?: boolean }) {
  const may = useStoreRights()
  const products = useLiveQuery(productQueries.list(), { shortestPause: 3000 })
  const categories = useLiveQuery(productQueries.categories())
  // This is only a wish: it may name a tab the rights no longer allow. Draw from `activeTab`, not
  // from this.
  const [wanted, setActiveTab] = useState<ProductTab>('catalog')
  const [quickPurchase, setQuickPurchase] = useState<CoopProduct>()
  // Reported by the stock-in panel through `onUnsavedChange`, and read by the guard below.
  const [purchase, notePurchase] = useState<{ isUnsaved: boolean; isSaving?: boolean }>({ isUnsaved: false })
  const guard = useDiscardGuard(purchase.isUnsaved, purchase.isSaving)
  // The tab bar and the report button change tabs through here, so that an unsaved purchase can
  // hold them back. `buy` and the stock-in panel call `setActiveTab` directly and skip the guard.
  const leaveFor = (tab: ProductTab) => guard(() => setActiveTab(tab))

  // A missing right leaves `false` in its place, which the filter below drops while the order
  // stays.
  const offered: (false | TabSwitcherOption<ProductTab>)[] = [
    { id: 'catalog', label: 'Katalog Barang' },
    may.canManageInventory && { id: 'inventory', label: 'Manajemen Stok' },
    may.canManageProducts && { id: 'stock-in', label: 'Input Barang Masuk' },
    may.canManageProducts && { id: 'history', label: 'Riwayat Barang Masuk' },
    may.canManageCategories && { id: 'categories', label: 'Kategori Barang' },
    may.canManageInventory && { id: 'opname', label: 'Stock Opname' },
  ]
  const tabs = offered.filter((tab) => !!tab)
  // The catalogue is offered to everyone, so a second tab proves at least one managing right. The
  // report is no tab and does not count here.
  const isStaff = tabs.length > 1
  const showsReport = wanted === 'inventory-report' && may.canViewInventoryReport
  // Someone on 'opname' who loses `canManageInventory` falls back to 'catalog'. The wish itself is
  // kept, so the tab comes back with the right.
  const activeTab = showsReport || tabs.some(({ id }) => id === wanted) ? wanted : 'catalog'
  const lists = { products: products.data ?? [], categories: categories.data ?? [] }

  // Both updates land in one render, so the stock-in panel mounts with the product already chosen.
  function buy(product: CoopProduct) {
    setQuickPurchase(product)
    setActiveTab('stock-in')
  }

  // The `Record` type makes the compiler ask for a panel for each `ProductTab`. The categories
  // panel waits for its data, whereas the others accept an empty category list.
  const content: Record<ProductTab, ReactNode> = {
    catalog: <ProductCatalogTab {...lists} />,
    inventory: <ProductInventoryTab {...lists} onQuickPurchase={may.canManageProducts && buy} />,
    'stock-in': (
      <ProductStockInTab
        {...lists}
        setActiveTab={setActiveTab}
        initialSelectedProduct={quickPurchase}
        onClearInitialProduct={() => setQuickPurchase(undefined)}
        onUnsavedChange={notePurchase}
      />
    ),
    history: <ProductHistoryTab />,
    categories: categories.data ? <ProductCategoriesTab {...lists} /> : <Reading query={categories} name="Kategori" />,
    opname: <ProductOpnameTab products={lists.products} />,
    'inventory-report': <LaporanInventori hideLayout />,
  }

  // The key gives each tab its own Suspense boundary, so a panel still loading shows the spinner
  // instead of the previous tab. Data is tested before the error: a failed refresh leaves the
  // products already read on screen. The categories tab reports its own failed read, hence no
  // banner there.
  const page = (
    <div className="grid gap-2 *:min-w-0 lg:gap-3">
      {isStaff && (
        <div className="flex items-center justify-between gap-2 max-lg:px-gutter max-lg:pt-2">
          <TabSwitcher options={tabs} activeTab={activeTab} onChange={leaveFor} />
          {may.canViewInventoryReport && (
            <AppButton
              variant={showsReport ? 'primary' : 'outline'}
              aria-label="Laporan Persediaan"
              aria-pressed={showsReport}
              title="Buka Laporan Persediaan (Inline View)"
              onClick={() => leaveFor(showsReport ? 'catalog' : 'inventory-report')}
            >
              <ChartColumn aria-hidden /> <span className="max-sm:hidden">Laporan Persediaan</span>
            </AppButton>
          )}
        </div>
      )}
      {activeTab !== 'categories' && <FailedRead query={categories} name="Kategori" />}
      <Suspense key={activeTab} fallback={<Spinner text="Memuat panel tab..." />}>
        {products.data ? (
          content[activeTab]
        ) : products.isError ? (
          <Reading query={products} name="Produk" />
        ) : (
          <Spinner text="Memuat etalase produk..." />
        )}
      </Suspense>
    </div>
  )
  if (hideLayout) return page
  return (
    <AcademicPageLayout
      title={isStaff ? 'Inventori & Barang Masuk Koperasi' : 'Katalog Toko Koperasi'}
      instruction={isStaff ? staffGuide : shopperGuide}
      hardeningModuleKey="coop_products"
    >
      {page}
    </AcademicPageLayout>
  )
}
