/*
 * Lists the catalogue's standard items with search, a category filter and, for those with the
 * write right, adding, editing and deleting. One query reads the catalogue and the filter works in
 * the client: one use of it keeps the full list for the category choices and the form, another
 * selects the rows to show. The `form` state holds what the modal works on. With or without the
 * page frame the same `Catalog` is rendered.
 */
import { useQuery } from '@tanstack/react-query'
import { Library, Pencil, Trash2 } from 'lucide-react'
import { lazy, useState } from 'react'

import { pageOf } from '@/core/records'
import { mentions } from '@/core/search'
import { catalogQuery, useSarprasRights } from '@/facilities/queries'
import type { CatalogItem } from '@/facilities/rules'
import { useDeleteCatalogItem } from '@/facilities/writes'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { AddButton } from '@/ui/data/AddButton'
import { Filters } from '@/ui/data/Filters'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

const SarprasCatalogFormModal = lazy(() => import('./SarprasCatalogFormModal'))

/**
 * Offered even while no item uses them; the rest of the choices comes from the items.
 */
const builtInCategories = [
  'Jurusan: TKJ - Perangkat Jaringan & Server',
  'Jurusan: TKJ - Alat Kerja & Praktik',
  'Umum: Mebel & Furniture',
  'Umum: Olahraga & Seni',
  'Umum: Fasilitas & Kebersihan',
]

/** The typical items from which assets are entered. */
export default function SarprasCatalogPage({ hideLayout = false }) {
  if (hideLayout) return <Catalog />
  return (
    <AcademicPageLayout title="Katalog Barang Standar" hardeningModuleKey="sarpras_catalog_page">
      <Catalog />
    </AcademicPageLayout>
  )
}

function Catalog() {
  // Without it the row actions and the add button are gone, and the list can still be read.
  const mayWrite = useSarprasRights().inventory
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '', category: '' })
  // The search looks at name and brand together, not at the description; the category must be
  // equal, and an empty filter lets items through.
  const matches = ({ nama, brand, category_name }: CatalogItem) =>
    mentions(filter.search, `${nama} ${brand}`) && (!filter.category || category_name === filter.category)
  // Same query as the next line, so both share one cache entry. This one stays unfiltered: taken
  // from `items`, the choices would shrink to the category picked.
  const { data: all = [] } = useQuery(catalogQuery())
  const items = useQuery({ ...catalogQuery(), select: pageOf(filter, matches) })
  // The set keeps first places, so the built-in names lead and one that items also use appears
  // once. A custom "Jurusan: DKV" follows them, and empty names are dropped.
  const categories = [...new Set([...builtInCategories, ...all.map(({ category_name }) => category_name)])]
    .filter(Boolean)
    .map((name) => ({ value: name, label: name }))
  // Undefined is closed, `{}` a new item, `{ id }` an edit. Only the id is held, and the record is
  // looked up in `all` at render.
  const [form, open] = useState<{ id?: string }>()
  const remove = useRowAction(useDeleteCatalogItem(), ({ nama }: CatalogItem) => ({
    title: 'Hapus Item Katalog',
    description: `${nama} akan dihapus dari katalog. Aset yang sudah tercatat tidak berubah.`,
    confirmText: 'Hapus Item',
  }))
  const onAdd = mayWrite && (() => open({}))
  return (
    <Card>
      <Table
        data={items}
        name="Katalog"
        columns={columns}
        card={({ nama, brand, category_name }) => (
          <>
            <p className="font-medium">{nama}</p>
            <p className="truncate text-sm text-muted">{[brand, category_name].filter(Boolean).join(' • ')}</p>
          </>
        )}
        actions={
          mayWrite &&
          ((item) => (
            <RowActions
              name={item.nama}
              actions={[
                { label: 'Ubah', icon: Pencil, onClick: () => open({ id: item.id }) },
                { label: 'Hapus', icon: Trash2, onClick: () => remove.run(item), isDanger: true },
              ]}
            />
          ))
        }
        toolbarLeft={
          <>
            <DebouncedSearchInput
              placeholder="Cari nama atau merek..."
              value={filter.search}
              onChange={(search) => narrow({ search })}
            />
            <Filters count={Number(!!filter.category)} onClear={() => narrow({ category: '' })}>
              <Select
                aria-label="Kategori"
                className="md:w-64"
                options={[{ value: '', label: 'Semua kategori' }, ...categories]}
                value={filter.category}
                onChange={(category) => narrow({ category })}
              />
            </Filters>
          </>
        }
        toolbarRight={onAdd && <AddButton name="Item Katalog" onClick={onAdd} />}
        emptyMessage={<NoRows name="item katalog" icon={Library} onClear={isNarrowed && clear} onAdd={onAdd} />}
        {...paging}
      />
      <OnDemand>
        {form && (
          <SarprasCatalogFormModal
            id={form.id}
            item={all.find(({ id }) => id === form.id)}
            categorySelectOptions={categories}
            onClose={() => open(undefined)}
          />
        )}
      </OnDemand>
    </Card>
  )
}

/**
 * `deskripsi` takes the spare width and is cut short, since `max-w-0` keeps long text from
 * widening the table. `is_loanable` is compared with `false`, so an item without the field reads
 * "Ya".
 */
const columns: TableColumn<CatalogItem>[] = [
  { key: 'nama', label: 'Nama Barang', className: 'font-medium' },
  { key: 'deskripsi', label: 'Deskripsi', className: 'w-full max-w-0 min-w-32 truncate' },
  { key: 'brand', label: 'Merek', render: (brand) => brand || '-' },
  { key: 'category_name', label: 'Kategori' },
  { key: 'is_loanable', label: 'Dapat Dipinjam', render: (isLoanable) => (isLoanable === false ? 'Tidak' : 'Ya') },
]
