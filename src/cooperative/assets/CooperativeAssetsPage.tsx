/*
 * Shows the cooperative's asset register: four figures, the monthly depreciation, the list and its
 * dialogs. One live query feeds both the figures and the list. The list reports what was pressed
 * through callbacks, and the page answers by opening a dialog or asking to confirm a deletion. A
 * person's rights decide which of those callbacks are passed at all.
 */
import { lazy, useState } from 'react'

import { useLiveQuery } from '@/core/live'
import { useRights } from '@/core/rights'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { PageFigures } from '@/ui/frame/PageParts'

import { AssetList } from './AssetList'
import { DepreciationRun } from './DepreciationRun'
import { assetQueries } from './queries'
import { amountText, bookValue, type CoopAsset } from './rules'
import { useDeleteAsset } from './writes'

/**
 * The dialogs' code is loaded on first opening, and `lazy` needs each to be its module's default
 * export.
 */
const AssetDetailModal = lazy(() => import('./AssetDetailModal'))
const AssetFormModal = lazy(() => import('./AssetFormModal'))

export default function CooperativeAssetsPage({ hideLayout = false }: { hideLayout?: boolean }) {
  const may = useRights({ create: 'cooperative.assets.create', manage: 'cooperative.assets.manage' })
  const assets = useLiveQuery(assetQueries.whole(), { shortestPause: 5000 })
  // One state for both dialogs, so at most one is open. A form without an asset adds a new one; a
  // card always has its asset.
  const [dialog, open] = useState<{ kind: 'form'; asset?: CoopAsset } | { kind: 'card'; asset: CoopAsset }>()
  const close = () => open(undefined)
  // Undefined takes the edit button away in the list and in the detail card alike.
  const edit = may.manage ? (asset: CoopAsset) => open({ kind: 'form', asset }) : undefined
  const remove = useRowAction<Pick<CoopAsset, 'id' | 'name'>>(useDeleteAsset(), ({ name }) => ({
    title: 'Hapus Aset',
    description: `${name} dihapus dari inventaris, dan jurnal perolehannya dibalik.`,
    confirmText: 'Hapus',
    style: 'danger',
  }))

  // Written-off assets stay in the list below but count in none of the figures.
  const held = assets.data?.filter(({ status }) => status !== 'WRITTEN_OFF')
  // Before the data arrives the sum is NaN and shows as a dash, while an empty register gives a
  // true 0. One asset with untold depreciation turns its total into a dash as well, instead of a
  // sum that is too low.
  const total = (amount: (asset: CoopAsset) => number) =>
    amountText(held?.reduce((sum, asset) => sum + amount(asset), 0) ?? NaN)
  const register = (
    <div className="grid grid-cols-1 gap-3">
      <PageFigures
        isLoading={assets.isLoading}
        stats={[
          { title: 'Jumlah Aset', value: held?.length ?? '-' },
          { title: 'Nilai Perolehan', value: total(({ purchasePrice }) => purchasePrice) },
          { title: 'Akumulasi Penyusutan', value: total(({ accumulatedDepreciation }) => accumulatedDepreciation) },
          { title: 'Nilai Buku', value: total(bookValue) },
        ]}
      />
      {may.manage && <DepreciationRun />}
      <AssetList
        assets={assets}
        onAdd={(may.create || may.manage) && (() => open({ kind: 'form' }))}
        onDetail={(asset) => open({ kind: 'card', asset })}
        onEdit={edit}
        onDelete={may.manage ? (id, name) => remove.run({ id, name }) : undefined}
      />
      <OnDemand>
        {dialog?.kind === 'form' && <AssetFormModal asset={dialog.asset} onClose={close} />}
        {dialog?.kind === 'card' && <AssetDetailModal asset={dialog.asset} onClose={close} onEdit={edit} />}
      </OnDemand>
    </div>
  )
  return hideLayout ? register : <AcademicPageLayout title="Aset Koperasi">{register}</AcademicPageLayout>
}
