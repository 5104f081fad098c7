/*
 * Manages the catalogue of preset subjects: a searchable, filterable table with adding, changing
 * and deleting. One query delivers the rows in sorted order; the category choices are derived from
 * the same rows, and the filter is applied to them in the browser through `matching`. `editing`
 * decides whether the form is open and for which preset, while deletion runs through its own
 * confirmation.
 */
import { useQuery } from '@tanstack/react-query'
import { BookOpen, Pencil, Trash2 } from 'lucide-react'
import { lazy, useState } from 'react'

import { presetQueries } from '@/academic/presets/queries'
import type { MapelPreset } from '@/academic/presets/rules'
import { jenjangList } from '@/academic/rules'
import { mentions } from '@/core/search'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { AddButton } from '@/ui/data/AddButton'
import { Filters } from '@/ui/data/Filters'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'
import { SuperAdminPageLayout } from '@/ui/frame/SuperAdminPageLayout'

import { categoryColour } from './presetRules'
import { useDeleteMapelPreset } from './writes'

const MapelPresetModal = lazy(() => import('./MapelPresetModal'))

/**
 * 'ALL' stands for no restriction. `matching` and the filter counter compare with this very word,
 * so it has to stay the same in all of them.
 */
const noFilter = { search: '', jenjang: 'ALL', category: 'ALL' }

/** The platform's subjects, from which schools fill their own list. */
export default function MapelPresetsPage() {
  // `sorted` is a constant of the module, so its identity is stable and React Query sorts again
  // only when the data change, not on each render.
  const presets = useQuery({ ...presetQueries.mapel(), select: sorted })
  const { filter, narrow, isNarrowed, clear } = useListFilter(noFilter)
  // Undefined means closed, 'new' an empty form, and a preset the form for that one. 'new' is
  // truthy, so one check opens both kinds.
  const [editing, edit] = useState<MapelPreset | 'new'>()
  const deletion = usePresetDeletion()

  // Taken from all presets, not the filtered ones, so choosing a category does not remove the
  // others from the menu. Before the data arrive the Set is built from undefined and gives an
  // empty list.
  const categories = [...new Set(presets.data?.map(({ category }) => category))].sort()
  const close = () => edit(undefined)
  const add = () => edit('new')
  // Clearing inside `Filters` resets level and category but leaves the search text. The counter
  // likewise ignores the search: a level with no category counts 1.
  return (
    <SuperAdminPageLayout
      title="Preset Mata Pelajaran"
      description="Katalog mata pelajaran yang dapat disalin setiap sekolah."
      breadcrumbs={[{ label: 'Master Preset Global' }, { label: 'Preset Mapel' }]}
      hardeningModuleKey="mapel_presets_page"
    >
      <Card>
        <Table
          data={presets}
          matches={matching(filter)}
          name="Preset mata pelajaran"
          columns={columns}
          card={(preset) => <PresetCard {...preset} />}
          actions={(preset) => (
            <RowActions
              name={preset.nama_mapel}
              actions={[
                { label: 'Ubah', icon: Pencil, onClick: () => edit(preset) },
                { label: 'Hapus', icon: Trash2, onClick: () => deletion.run(preset), isDanger: true },
              ]}
            />
          )}
          toolbarLeft={
            <>
              <DebouncedSearchInput
                placeholder="Cari nama atau kode..."
                value={filter.search}
                onChange={(search) => narrow({ search })}
              />
              <Filters
                count={Number(filter.jenjang !== 'ALL') + Number(filter.category !== 'ALL')}
                onClear={() => narrow({ jenjang: 'ALL', category: 'ALL' })}
              >
                <Select
                  aria-label="Jenjang"
                  className="w-40"
                  options={[{ value: 'ALL', label: 'Semua jenjang' }, ...jenjangList.map(asOption)]}
                  value={filter.jenjang}
                  onChange={(jenjang) => narrow({ jenjang })}
                />
                <Select
                  aria-label="Kategori"
                  className="w-44"
                  options={[{ value: 'ALL', label: 'Semua kategori' }, ...categories.map(asOption)]}
                  value={filter.category}
                  onChange={(category) => narrow({ category })}
                />
              </Filters>
            </>
          }
          toolbarRight={<AddButton name="Preset" onClick={add} />}
          emptyMessage={<NoRows name="preset" icon={BookOpen} onClear={isNarrowed && clear} onAdd={add} />}
        />
      </Card>
      <OnDemand>
        {editing && (
          <MapelPresetModal preset={editing === 'new' ? undefined : editing} categories={categories} onClose={close} />
        )}
      </OnDemand>
    </SuperAdminPageLayout>
  )
}

const asOption = (value: string) => ({ value, label: value })

/**
 * Takes the filter first and returns the test for one row; a row must pass all three conditions.
 * Name and code are searched as one text.
 */
const matching =
  ({ search, jenjang, category }: typeof noFilter) =>
  (preset: MapelPreset) =>
    mentions(search, `${preset.nama_mapel} ${preset.kode_mapel}`) &&
    (jenjang === 'ALL' || preset.jenjang === jenjang) &&
    (category === 'ALL' || preset.category === category)

/**
 * `||` goes on to the next comparison only when the one before gives 0. Levels at positions 0 and
 * 2 give -2, so the first stands ahead whatever its category; within a level the category decides,
 * then the name. A level that is not in the list has position -1 and comes first.
 */
const byLevel = (a: MapelPreset, b: MapelPreset) =>
  levels.indexOf(a.jenjang) - levels.indexOf(b.jenjang) ||
  a.category.localeCompare(b.category) ||
  a.nama_mapel.localeCompare(b.nama_mapel)

/**
 * Typed as plain strings so that `indexOf` accepts a preset's level. `byLevel` may stand above it
 * because it is read only when sorting runs.
 */
const levels: string[] = jenjangList

/**
 * `toSorted` returns a new array; sorting in place would reorder the rows held in the query cache.
 */
const sorted = (presets: MapelPreset[]) => presets.toSorted(byLevel)

/**
 * The capitals are only styling: the category's text stays as it is stored.
 */
const Category = ({ category }: Pick<MapelPreset, 'category'>) => (
  <Badge className={`uppercase ${categoryColour(category)}`}>{category}</Badge>
)

/**
 * The keys are fields of the preset. Only the category has its own drawing, shared with
 * `PresetCard`.
 */
const columns: TableColumn<MapelPreset>[] = [
  { key: 'nama_mapel', label: 'Nama Mata Pelajaran', sortable: true },
  { key: 'kode_mapel', label: 'Kode', sortable: true },
  { key: 'jenjang', label: 'Jenjang', sortable: true },
  { key: 'category', label: 'Kategori', sortable: true, render: (category) => <Category category={category} /> },
]

const PresetCard = ({ nama_mapel, kode_mapel, jenjang, category }: MapelPreset) => (
  <>
    <p className="font-semibold wrap-anywhere">{nama_mapel}</p>
    <p className="flex flex-wrap items-center gap-x-2 text-sm text-muted">
      {jenjang} • {kode_mapel} <Category category={category} />
    </p>
  </>
)

/**
 * Binds the delete mutation to its confirmation text. The level stands beside the name because
 * presets of different levels may bear the same name.
 */
const usePresetDeletion = () =>
  useRowAction(useDeleteMapelPreset(), ({ nama_mapel, jenjang }: MapelPreset) => ({
    title: 'Hapus Preset Mata Pelajaran',
    description: `${nama_mapel} (${jenjang}) tidak lagi ditawarkan kepada sekolah. Mata pelajaran yang sudah disalin sekolah tidak berubah.`,
    confirmText: 'Hapus Preset',
    progressLabel: 'Menghapus preset...',
  }))
