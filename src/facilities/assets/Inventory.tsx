/*
 * Joins the asset register's totals to its list and keeps the single piece of state that says
 * which dialog stands open. The list only calls back with an asset or a selection; here each
 * callback becomes a `dialog` value, and the JSX below picks the matching modal from its `name`.
 * Closing sets that value back to undefined. The write right decides which callbacks and tools the
 * list is handed.
 */
import { useQuery } from '@tanstack/react-query'
import { ArrowLeftRight, FileUp, MapPin, Package, Tags, TriangleAlert } from 'lucide-react'
import { lazy, useState } from 'react'

import { assetQueries, useSarprasRights } from '@/facilities/queries'
import type { Asset, InventoryStats } from '@/facilities/rules'
import type { MasterList } from '@/facilities/writes'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { OnDemand } from '@/ui/form/OnDemand'
import { PageFigures } from '@/ui/frame/PageParts'

import { AssetImportModal } from './AssetImportModal'
import { InventoryList } from './InventoryList'

/**
 * Fetched when first rendered, so they stand inside `OnDemand`; the import modal is a plain import
 * and stands outside it.
 */
const AssetForm = lazy(() => import('./AssetForm'))
const AssetDetailModal = lazy(() => import('./AssetDetailModal'))
const AssetLabelsModal = lazy(() => import('./AssetLabelsModal'))
const CategoryLocationManager = lazy(() => import('./CategoryLocationManager'))

/**
 * One union value means two dialogs cannot be open together. A form without `id` adds an asset,
 * with one it edits that asset.
 */
type Dialog =
  | { name: 'form'; id?: string }
  | { name: 'detail'; id: string }
  | { name: 'labels'; assets: Asset[] }
  | { name: 'manager'; type: MasterList }
  | { name: 'import' }

/** The register's totals, its list, and the dialogs that these open. */
export function Inventory({ hasTools = false }) {
  const mayWrite = useSarprasRights().inventory
  const stats = useQuery(assetQueries.inventoryStats())
  const [dialog, open] = useState<Dialog>()
  const close = () => open(undefined)
  // Shows "-" until the totals have arrived, while a true 0 still shows as "0". In the id-ID
  // locale 1250 becomes "1.250".
  const total = (name: keyof InventoryStats) => stats.data?.[name].toLocaleString('id-ID') ?? '-'
  // Passed on only when the caller asks with `hasTools` and the user may write.
  const tools = [
    { label: 'Import Excel', icon: FileUp, onClick: () => open({ name: 'import' }) },
    { label: 'Lokasi', icon: MapPin, onClick: () => open({ name: 'manager', type: 'location' }) },
    { label: 'Kategori', icon: Tags, onClick: () => open({ name: 'manager', type: 'category' }) },
  ]
  return (
    <div className="flex flex-col gap-2 lg:gap-3">
      <PageFigures
        isLoading={stats.isLoading}
        stats={[
          { title: 'Total Aset', value: total('totalAssets'), subtitle: 'Aset terdaftar di sistem', icon: <Package /> },
          {
            title: 'Dalam Peminjaman',
            value: total('totalLoaned'),
            subtitle: 'Aset sedang digunakan',
            icon: <ArrowLeftRight />,
          },
          {
            title: 'Kondisi Rusak',
            value: total('totalBroken'),
            subtitle: 'Membutuhkan perbaikan',
            icon: <TriangleAlert />,
          },
        ]}
      />
      <FailedRead query={stats} name="Jumlah aset" />
      <InventoryList
        tools={hasTools && mayWrite ? tools : []}
        onAdd={mayWrite && (() => open({ name: 'form' }))}
        onEdit={mayWrite && (({ id }) => open({ name: 'form', id }))}
        onView={({ id }) => open({ name: 'detail', id })}
        onPrint={(assets) => open({ name: 'labels', assets })}
      />
      {dialog?.name === 'import' && <AssetImportModal onClose={close} />}
      <OnDemand>
        {dialog?.name === 'form' && <AssetForm assetId={dialog.id} onSuccess={close} onCancel={close} />}
        {dialog?.name === 'detail' && <AssetDetailModal assetId={dialog.id} onClose={close} />}
        {dialog?.name === 'labels' && <AssetLabelsModal assetsToPrint={dialog.assets} onClose={close} />}
        {dialog?.name === 'manager' && <CategoryLocationManager type={dialog.type} onClose={close} />}
      </OnDemand>
    </div>
  )
}
