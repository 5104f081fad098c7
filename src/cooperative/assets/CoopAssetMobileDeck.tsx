/*
 * Draws the assets as unfolding cards for small screens, and supplies the row buttons that the
 * table uses too. The deck shows a spinner while loading, a notice when there are no rows, and the
 * cards otherwise. The callbacks travel unchanged from the list to the buttons, and a missing edit
 * or delete callback leaves out its button.
 */
import { Pencil, QrCode, Trash2, Warehouse } from 'lucide-react'

import { formatLedgerRupiah } from '@/cooperative/rules'
import { formatTanggal } from '@/core/dates'
import { IconButton } from '@/ui/controls/AppButton'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Notice, Spinner } from '@/ui/feedback/Feedback'

import { ConditionBadge } from './AssetBadges'
import { categoryLabel, type CoopAsset } from './rules'

/**
 * Also the list's message when no filter is on.
 */
export const NO_ASSETS = 'Belum ada data inventaris aset tetap koperasi yang tercatat.'

/**
 * Rights are expressed by presence: details are open to everybody who sees the list, while the
 * other two callbacks are passed only to those who may use them.
 */
export type AssetActions = {
  onDetail: (asset: CoopAsset) => void
  onEdit?: (asset: CoopAsset) => void
  /**
   * Takes the name along with the id, so the confirmation can say what is about to be deleted.
   */
  onDelete?: (id: string, name: string) => void
}

type Props = AssetActions & { assets: CoopAsset[]; isLoading: boolean; emptyMessage?: string }

export function CoopAssetMobileDeck({ assets, isLoading, emptyMessage = NO_ASSETS, ...actions }: Props) {
  // Must come before the check for rows: the list is also empty during the first load, and the
  // notice would wrongly say that nothing is recorded.
  if (isLoading) return <Spinner text="Memuat data inventaris aset..." />
  if (!assets.length) return <Notice icon={Warehouse} title={emptyMessage} />
  // The closed card keeps to name, price and location, with a badge only if the condition is other
  // than good. An asset without a purchase date simply omits that part.
  return (
    <ul className="divide-y">
      {assets.map((asset) => (
        <li key={asset.id} className="px-gutter py-2">
          <UnfoldingCard
            title={asset.name}
            badge={asset.condition !== 'GOOD' && <ConditionBadge {...asset} />}
            line={
              <>
                {formatLedgerRupiah(asset.purchasePrice)} • {asset.location || '-'}
              </>
            }
          >
            <p className="flex flex-wrap items-center gap-x-3 text-muted">
              <span className="font-mono">{asset.code}</span>
              <span>{categoryLabel(asset.category)}</span>
              {asset.purchaseDate && <span>Beli: {formatTanggal(asset.purchaseDate)}</span>}
            </p>
            <div className="flex justify-end gap-2">
              <AssetButtons asset={asset} {...actions} />
            </div>
          </UnfoldingCard>
        </li>
      ))}
    </ul>
  )
}

/**
 * Each label contains the asset's name, so the same button in different rows can be told apart;
 * the title is the same for all rows.
 */
export const AssetButtons = ({ asset, onDetail, onEdit, onDelete }: AssetActions & { asset: CoopAsset }) => (
  <>
    <IconButton
      small
      icon={QrCode}
      label={`Detail aset ${asset.name}`}
      title="Lihat Detail & Barcode Aset"
      onClick={() => onDetail(asset)}
    />
    {onEdit && (
      <IconButton
        small
        icon={Pencil}
        label={`Ubah aset ${asset.name}`}
        title="Ubah Data Aset"
        onClick={() => onEdit(asset)}
      />
    )}
    {onDelete && (
      <IconButton
        small
        icon={Trash2}
        label={`Hapus aset ${asset.name}`}
        title="Hapus Aset"
        onClick={() => onDelete(asset.id, asset.name)}
      />
    )}
  </>
)
