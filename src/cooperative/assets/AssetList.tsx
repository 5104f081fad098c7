/*
 * Lists the assets with a search box and two filters, as a table on wide screens and as cards on
 * small ones. Filtering happens here, on the loaded list, through one predicate that both views
 * share. The table receives the query and the predicate, while the deck receives the rows already
 * filtered. Row actions pass straight through to the same buttons in either view.
 */
import type { UseQueryResult } from '@tanstack/react-query'

import { formatLedgerRupiah } from '@/cooperative/rules'
import { useIsMobile } from '@/core/breakpoints'
import { formatTanggal } from '@/core/dates'
import { mentions } from '@/core/search'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { AddButton } from '@/ui/data/AddButton'
import { Filters } from '@/ui/data/Filters'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { Card, Toolbar } from '@/ui/frame/Page'

import { ConditionBadge, StatusBadge } from './AssetBadges'
import { AssetButtons, CoopAssetMobileDeck, NO_ASSETS, type AssetActions } from './CoopAssetMobileDeck'
import {
  amountText,
  ASSET_CATEGORIES,
  ASSET_CONDITIONS,
  bookValue,
  categoryLabel,
  optionsOf,
  type CoopAsset,
} from './rules'

/**
 * Shared by the two money columns. `as const` keeps `right` a literal type; otherwise it would
 * widen to any string.
 */
const amount = { align: 'right', className: 'whitespace-nowrap tabular-nums', sortable: true } as const

/**
 * `_value` is not a field of the asset, so that column has to give its own `sortValue` and work
 * out its text from the whole row.
 */
const columns: TableColumn<CoopAsset>[] = [
  {
    key: 'name',
    label: 'Aset',
    sortable: true,
    render: (name, { code, location }) => (
      <>
        <p className="font-medium">{name}</p>
        <p className="text-xs text-muted">
          {code} · {location}
        </p>
      </>
    ),
  },
  { key: 'category', label: 'Kategori', render: categoryLabel },
  {
    key: 'purchaseDate',
    label: 'Perolehan',
    sortable: true,
    className: 'whitespace-nowrap',
    render: (date) => formatTanggal(date),
  },
  { key: 'purchasePrice', label: 'Harga Perolehan', ...amount, render: formatLedgerRupiah },
  {
    key: '_value',
    label: 'Nilai Buku',
    ...amount,
    sortValue: bookValue,
    // A price of 1000000 with 250000 depreciated gives 750000; depreciation that was never told
    // gives a dash.
    render: (_: unknown, asset: CoopAsset) => amountText(bookValue(asset)),
  },
  {
    key: 'condition',
    label: 'Kondisi',
    // Being in use is the ordinary case and goes unsaid; any other status gets a second badge.
    render: (_, asset) => (
      <>
        <ConditionBadge {...asset} /> {asset.status !== 'IN_USE' && <StatusBadge {...asset} />}
      </>
    ),
  },
]

/**
 * The empty value stands for no choice, and `matches` relies on that.
 */
const categories = [{ value: '', label: 'Semua Kategori' }, ...optionsOf(ASSET_CATEGORIES, ({ short }) => short)]
const conditions = [{ value: '', label: 'Semua Kondisi' }, ...optionsOf(ASSET_CONDITIONS, ({ label }) => label)]

/**
 * `onAdd` may be false because the page builds it with `&&` from the person's rights.
 */
type Props = AssetActions & { assets: UseQueryResult<CoopAsset[]>; onAdd: false | (() => void) }

export function AssetList({ assets, onAdd, ...actions }: Props) {
  const { filter, narrow, isNarrowed, clear } = useListFilter({ search: '', category: '', condition: '' })
  const isMobile = useIsMobile()
  // The chosen filter must be empty or equal to the asset's own code. For a vehicle the list is
  // `['', 'VEHICLE']`: no choice and `VEHICLE` both pass, `OTHER` does not. The search looks
  // through name, code and location as one text.
  const matches = ({ name, code, location, category, condition }: CoopAsset) =>
    mentions(filter.search, `${name} ${code} ${location}`) &&
    ['', category].includes(filter.category) &&
    ['', condition].includes(filter.condition)
  // Without the right to add this is false, which React renders as nothing, and the row count
  // beside it on small screens goes too.
  const add = onAdd && <AddButton name="Aset" onClick={onAdd} />
  // The count covers the two selects and not the search: a category with no condition gives 1.
  const filters = (
    <>
      <DebouncedSearchInput
        value={filter.search}
        onChange={(search) => narrow({ search })}
        placeholder="Cari nama, kode, lokasi..."
      />
      <Filters count={[filter.category, filter.condition].filter(Boolean).length} onClear={clear}>
        <Select
          aria-label="Kategori"
          className="lg:w-48"
          options={categories}
          value={filter.category}
          onChange={(category) => narrow({ category })}
        />
        <Select
          aria-label="Kondisi"
          className="lg:w-44"
          options={conditions}
          value={filter.condition}
          onChange={(condition) => narrow({ condition })}
        />
      </Filters>
    </>
  )
  // Tells an empty register apart from a filter that nothing passes.
  const emptyMessage = isNarrowed ? 'Tidak ada aset yang cocok' : NO_ASSETS

  // When the first load fails, small screens get the table as well. It is given the whole query,
  // whereas the deck knows only rows and would call the register empty. A failed refresh that
  // still has earlier data stays with the deck.
  if (isMobile && !assets.isLoadingError) {
    // Data is undefined during the first load; the empty list stands in while the deck shows its
    // spinner.
    const shown = assets.data?.filter(matches) ?? []
    return (
      <Card>
        <Toolbar lead={add && `${shown.length} data`} action={add}>
          {filters}
        </Toolbar>
        <CoopAssetMobileDeck assets={shown} isLoading={assets.isLoading} emptyMessage={emptyMessage} {...actions} />
      </Card>
    )
  }
  return (
    <Card>
      <Table
        name="Aset"
        data={assets}
        matches={matches}
        columns={columns}
        actions={(asset) => <AssetButtons asset={asset} {...actions} />}
        emptyMessage={emptyMessage}
        toolbarLeft={filters}
        toolbarRight={add}
      />
    </Card>
  )
}
