/*
 * Shows the assets as a filtered, sorted and paged table, with row actions, ticks for bulk
 * printing, and a card as the other form of a row. The filter from `useListFilter` feeds
 * `useSortedPages`; its result feeds both the table and `useTickedRows`. The search box and the
 * pickers change the filter through `narrow`. Opening, editing and printing are left to the parent
 * by callback, but deletion is done here, since it must also mend the ticks.
 */
import { Eye, Package, Pencil, QrCode, Trash2 } from 'lucide-react'

import { assetQueries, useRuanganOptions, useSarprasKategoriOptions } from '@/facilities/queries'
import type { Asset } from '@/facilities/rules'
import { useDeleteAsset } from '@/facilities/writes'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { AddButton } from '@/ui/data/AddButton'
import { Filters } from '@/ui/data/Filters'
import { ListTools, type ListTool } from '@/ui/data/ListTools'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { RowCard } from '@/ui/data/RowCard'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { useSortedPages } from '@/ui/data/useSortedPages'
import { useTickedRows } from '@/ui/data/useTickedRows'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Card } from '@/ui/frame/Page'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { ConditionBadge } from './ConditionBadge'

type Props = {
  tools: ListTool[]
  /**
   * `false` takes away the button in the toolbar and is handed to `NoRows` too, so an empty list
   * follows the same right.
   */
  onAdd: false | (() => void)
  /** Given to those who may change assets, who may then also delete them. */
  onEdit: false | ((asset: Asset) => void)
  onView: (asset: Asset) => void
  onPrint: (assets: Asset[]) => void
}

export function InventoryList({ tools, onAdd, onEdit, onView, onPrint }: Props) {
  // The keys double as the fields of `filter`, with an empty string meaning not narrowed; `picker`
  // relies on the two id names.
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '', category_id: '', location_id: '' })
  const { list, sorting } = useSortedPages(assetQueries, filter)
  const { ticked, keep, ticks } = useTickedRows(list.data?.rows)
  const categories = useSarprasKategoriOptions()
  const rooms = useRuanganOptions()
  const deletion = useDeleteAsset()
  // `useRowAction` is given an object with a `mutateAsync`, so this one wraps the deletion to add
  // a step after it. The second argument builds the question from the asset's name.
  const remove = useRowAction(
    {
      // The order matters: a failed deletion throws at the await, and the ticks stay as they were.
      // After success the id is dropped, so ticks a, b, c with b deleted leave a and c. Otherwise
      // the key of a deleted asset would stay selected.
      mutateAsync: async (asset: Asset) => {
        await deletion.mutateAsync(asset)
        keep(ticks.selectedRowKeys.filter((id) => id !== asset.id))
      },
    },
    ({ nama }) => ({
      title: 'Hapus Aset',
      description: `${nama} akan dihapus dari inventaris. Tindakan ini tidak dapat dibatalkan.`,
      confirmText: 'Hapus Aset',
    }),
  )
  // Serves both pickers. Options are cut down to `value` and `label`, and the computed key names
  // one filter field, leaving the other picker's field out of the call.
  const picker = (field: 'category_id' | 'location_id', label: string, choices: typeof categories | typeof rooms) => (
    <SearchableSelect
      clearable
      className="md:w-44"
      placeholder={label}
      emptyMessage="Tidak ditemukan."
      options={choices.options.map(({ value, label: name }) => ({ value, label: name }))}
      isLoading={choices.isLoading}
      isError={choices.isError}
      refetch={choices.refetch}
      value={filter[field]}
      onValueChange={(id) => narrow({ [field]: id })}
    />
  )
  return (
    <Card>
      <h2 className="sr-only">Daftar Inventaris</h2>
      <Table
        data={list}
        name="Aset"
        columns={columns}
        card={(asset) => <AssetCard asset={asset} onOpen={() => onView(asset)} />}
        actions={(asset) => (
          <RowActions
            name={asset.nama}
            actions={[
              { label: 'Lihat', icon: Eye, onClick: () => onView(asset), isOnCard: true },
              onEdit && { label: 'Ubah', icon: Pencil, onClick: () => onEdit(asset) },
              { label: 'Cetak Label', icon: QrCode, onClick: () => onPrint([asset]) },
              onEdit && { label: 'Hapus', icon: Trash2, onClick: () => remove.run(asset), isDanger: true },
            ]}
          />
        )}
        {...ticks}
        bulkActions={
          <AppButton variant="outline" size="sm" onClick={() => onPrint(ticked)}>
            <QrCode aria-hidden /> Cetak Label
          </AppButton>
        }
        toolbarLeft={
          <>
            <DebouncedSearchInput
              placeholder="Cari nama, kode, atau S/N..."
              value={filter.search}
              onChange={(search) => narrow({ search })}
              // A reader ends with Enter: in a stocktaking the next label takes this one's place.
              onKeyDown={({ key, currentTarget }) => key === 'Enter' && currentTarget.select()}
            />
            <Filters
              count={Number(!!filter.category_id) + Number(!!filter.location_id)}
              onClear={() => narrow({ category_id: '', location_id: '' })}
            >
              {picker('category_id', 'Semua kategori', categories)}
              {picker('location_id', 'Semua lokasi', rooms)}
            </Filters>
          </>
        }
        toolbarRight={
          <>
            <ListTools tools={tools} />
            {onAdd && <AddButton name="Aset" onClick={onAdd} />}
          </>
        }
        emptyMessage={<NoRows name="aset" icon={Package} onClear={isNarrowed && clear} onAdd={onAdd} />}
        {...paging}
        {...sorting}
      />
    </Card>
  )
}

/**
 * Can stand below the component because it is read at render, once the module has run. The sort
 * value of a BAIK batch with `rusak` 2 is "RUSAK SEBAGIAN", which as a string comes right after
 * "RUSAK" instead of among BAIK.
 */
const columns: TableColumn<Asset>[] = [
  { key: 'nama', label: 'Nama Aset', sortable: true, className: 'font-medium' },
  { key: 'kode', label: 'Kode', sortable: true, className: 'whitespace-nowrap', render: (kode) => kode || '-' },
  { key: 'Category', label: 'Kategori', sortable: true, render: (category) => category?.nama ?? '-' },
  { key: 'Location', label: 'Lokasi', sortable: true, render: (location) => location?.nama ?? '-' },
  { key: 'jumlah', label: 'Jumlah', sortable: true, align: 'right' },
  {
    key: 'kondisi',
    label: 'Kondisi',
    sortable: true,
    // A batch with broken units stands among what is broken.
    sortValue: ({ kondisi, rusak }) => (kondisi === 'BAIK' && rusak ? 'RUSAK SEBAGIAN' : kondisi),
    render: (_, asset) => <ConditionBadge {...asset} />,
  },
]

/**
 * A badge appears only for an exception: BAIK with `rusak` 0 gives `false`, so the plain text that
 * `ConditionBadge` would show stays off the card.
 */
const AssetCard = ({ asset, onOpen }: { asset: Asset; onOpen: () => void }) => (
  <RowCard
    title={asset.nama}
    label={`Detail aset ${asset.nama}`}
    badge={(asset.kondisi !== 'BAIK' || asset.rusak > 0) && <ConditionBadge {...asset} />}
    onOpen={onOpen}
  >
    <p className="truncate">
      {asset.kode || 'NO_CODE'} • {asset.Category?.nama || 'Uncategorized'} • {asset.Location?.nama || 'Gudang'}
    </p>
  </RowCard>
)
