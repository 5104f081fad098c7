/*
 * Lists the regions directly below one region, or the provinces, with a search and with actions on
 * each row. It fetches its own page of rows and runs deletions itself, while opening, adding and
 * editing are handed to the page through callbacks. `hasLevelBelow` decides whether a row can be
 * opened or given a sub-region, and `levelOf` supplies the names of the levels.
 */
import { useQuery } from '@tanstack/react-query'
import { MapPin, Pencil, Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { AddButton } from '@/ui/data/AddButton'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { Badge } from '@/ui/feedback/Badge'
import { Card } from '@/ui/frame/Page'

import { wilayahQueries } from './queries'
import { hasLevelBelow, levelOf, type Wilayah } from './rules'
import { useWilayahDeletion } from './wilayahActions'

type Props = {
  /** Whose sub-regions are listed; without it, the provinces are. */
  parentKode?: string
  /** Known a moment later. */
  parent?: Wilayah
  /**
   * Stands at the left of the toolbar, before the search field.
   */
  heading: ReactNode
  /**
   * Asks to go into a region and list what lies below it.
   */
  onOpen: (region: Wilayah) => void
  /**
   * Called with the region that the new one will lie in, or with nothing for a province.
   */
  onAdd: (parent?: Wilayah) => void
  onEdit: (region: Wilayah) => void
}

export function WilayahList({ parentKode, parent, heading, onOpen, onAdd, onEdit }: Props) {
  // Each change of the search goes through `narrow`; `clear` is offered only while the list is
  // narrowed.
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '' }, 50)
  // At the top, a search reaches the whole country.
  const level = parentKode ? { parent_kode: parentKode } : { tingkat: filter.search ? undefined : 1 }
  // Inside region "34" the request carries that `parent_kode`, with or without a search. At the
  // top it asks for level 1 while the search is empty, and for no particular level once there is a
  // term, so villages can turn up beside provinces.
  const regions = useQuery(wilayahQueries.list({ ...filter, ...level }))
  const { run: remove } = useWilayahDeletion()
  // The name of the level being listed, which is also what the add button adds: inside a region of
  // level 2 it is that of level 3.
  const below = levelOf(parent ? parent.tingkat + 1 : 1).label
  // While the address names a region that is not loaded yet, nothing can be added. `onAdd` would
  // get no parent then, and the form would take the new region for a province.
  const canAdd = !parentKode || !!parent
  return (
    <Card>
      <Table
        data={regions}
        name="Wilayah"
        columns={columns(onOpen)}
        rowKey={({ kode }) => kode}
        card={(region) => <RegionCard region={region} onOpen={onOpen} />}
        actions={(region) => (
          <>
            {hasLevelBelow(region) && (
              <AppButton
                variant="ghost"
                size="sm"
                title={`Tambah ${levelOf(region.tingkat + 1).label} di bawah ${region.nama}`}
                onClick={() => onAdd(region)}
              >
                + Sub
              </AppButton>
            )}
            <RowActions
              name={region.nama}
              actions={[
                { label: 'Edit Wilayah', icon: Pencil, onClick: () => onEdit(region) },
                { label: 'Hapus Wilayah', icon: Trash2, onClick: () => remove(region), isDanger: true },
              ]}
            />
          </>
        )}
        toolbarLeft={
          <>
            {heading}
            <DebouncedSearchInput
              placeholder={parent ? `Cari di ${parent.nama}...` : 'Cari di seluruh Indonesia...'}
              value={filter.search}
              onChange={(search) => narrow({ search })}
            />
          </>
        }
        toolbarRight={canAdd && <AddButton name={below} onClick={() => onAdd(parent)} />}
        emptyMessage={
          <NoRows
            name={below.toLowerCase()}
            icon={MapPin}
            onClear={isNarrowed && clear}
            onAdd={canAdd && (() => onAdd(parent))}
          />
        }
        {...paging}
      />
    </Card>
  )
}

/**
 * A function because the sub-region column needs `onOpen` for its button.
 */
const columns = (onOpen: Props['onOpen']): TableColumn<Wilayah>[] => [
  { key: 'kode', label: 'Kode', className: 'w-px', render: (kode) => <Badge className="font-mono">{kode}</Badge> },
  { key: 'nama', label: 'Nama Wilayah', className: 'w-2/5 max-w-0 truncate font-medium' },
  { key: 'tingkat', label: 'Tingkat', render: (tingkat) => <Level tingkat={tingkat} /> },
  {
    key: 'Parent',
    label: 'Wilayah Induk',
    // Most useful in a nationwide search, where the rows may lie in different regions.
    render: (_, region) => <span className="text-muted">{parentOf(region)}</span>,
  },
  { key: '_sub', label: 'Sub-wilayah', render: (_, region) => <Below region={region} onOpen={onOpen} /> },
]

/**
 * The short name of a level in that level's badge colour, shared by table and card.
 */
const Level = ({ tingkat }: { tingkat: number }) => {
  const { short, badge } = levelOf(tingkat)
  return <Badge variant={badge}>{short}</Badge>
}

/**
 * Prefers the loaded parent, as in "34 DI Yogyakarta". With only its code known the text is
 * "Induk: 34", and a region with neither is shown as lying at national level.
 */
const parentOf = ({ Parent, parent_kode }: Wilayah) =>
  Parent ? `${Parent.kode} ${Parent.nama}` : parent_kode ? `Induk: ${parent_kode}` : '- (Tingkat Nasional)'

/**
 * The button that leads one level down, labelled with the number of sub-regions. It is there at "0
 * Sub" too, so that an empty region can be opened and filled. Regions of the last level get a
 * plain text instead.
 */
function Below({ region, onOpen }: { region: Wilayah; onOpen: Props['onOpen'] }) {
  if (!hasLevelBelow(region)) return <span className="text-sm text-faint">Tingkat Akhir</span>
  return (
    <AppButton
      variant="outline"
      size="sm"
      title={`Telusuri sub-wilayah di dalam ${region.nama}`}
      onClick={() => onOpen(region)}
    >
      {region._count.Children} Sub
    </AppButton>
  )
}

/**
 * One row as a card, holding what the columns show except the parent. It takes the same `onOpen`,
 * so going down a level works as it does in the table.
 */
const RegionCard = ({ region, onOpen }: { region: Wilayah; onOpen: Props['onOpen'] }) => (
  <div className="flex items-center gap-2">
    <div className="min-w-0 grow">
      <p className="font-semibold wrap-anywhere">{region.nama}</p>
      <p className="flex flex-wrap items-center gap-x-2 text-sm text-muted">
        {region.kode} <Level tingkat={region.tingkat} />
      </p>
    </div>
    <Below region={region} onOpen={onOpen} />
  </div>
)
