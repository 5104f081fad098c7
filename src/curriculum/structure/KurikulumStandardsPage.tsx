/*
 * Lists the reference hours of one school level and lets them be searched, added, changed and
 * deleted. The chosen level drives the query, and the query result goes whole to the table, which
 * filters its rows by the search text. Adding and editing share one dialog, and deletion goes
 * through a row action with its own confirmation text. After a save the page moves to the level of
 * the saved row, so the user sees it in the list.
 */
import { useQuery } from '@tanstack/react-query'
import { Clock, Pencil, Trash2 } from 'lucide-react'
import { lazy, useState } from 'react'

import { mentions } from '@/core/search'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { AddButton } from '@/ui/data/AddButton'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'
import { SuperAdminPageLayout } from '@/ui/frame/SuperAdminPageLayout'

import { standardsQuery } from './queries'
import type { StandardReference } from './rules'
import { STANDARD_LEVELS } from './standards'
import { useDeleteStandard } from './writes'

const KurikulumStandardModal = lazy(() => import('./KurikulumStandardModal'))

const columns: TableColumn<StandardReference>[] = [
  { key: 'nama_mapel', label: 'Mata Pelajaran', sortable: true },
  { key: 'kode_mapel', label: 'Kode', sortable: true },
  { key: 'category', label: 'Kategori', sortable: true },
  { key: 'tingkat', label: 'Kelas', align: 'right', sortable: true },
  { key: 'jp_per_minggu', label: 'JP / Minggu', align: 'right', sortable: true },
]

/**
 * Names a row by subject and grade, such as "Matematika kelas 10", because the same subject can
 * have a standard in several grades. The delete question and the row's action menu both use it.
 */
const titleOf = ({ nama_mapel, tingkat }: StandardReference) => `${nama_mapel} kelas ${tingkat}`

export default function KurikulumStandardsPage() {
  // Changed by the select and also by the dialog's onSaved. Saving a standard for another level
  // while SMK is shown therefore switches the list to that level.
  const [jenjang, setJenjang] = useState('SMK')
  // Kept apart from the level, so a search text stays in force when another level is chosen.
  const [search, setSearch] = useState('')
  // A row means edit, 'new' means add and undefined means closed. The word 'new' is turned into an
  // undefined standard for the dialog, which then starts from its blank form.
  const [dialog, open] = useState<StandardReference | 'new'>()
  const standards = useQuery(standardsQuery(jenjang))
  // The second argument builds the question from the row handed to remove.run, so the text names
  // the very row whose menu was used. It also warns that the deletion reaches all schools, as
  // these standards are shared.
  const remove = useRowAction<StandardReference>(useDeleteStandard(), (row) => ({
    title: 'Hapus Standar JP',
    description: `Standar ${titleOf(row)} akan dihapus untuk semua sekolah.`,
    confirmText: 'Hapus',
  }))
  // Used by both the toolbar button and the message for an empty table.
  const add = () => open('new')
  // The search looks at name and code joined by a space, not at category or grade. The empty
  // message gets a clear button's handler just when there is a search text, since otherwise
  // clearing would change nothing.
  return (
    <SuperAdminPageLayout title="Standar JP" description="Acuan nasional jam pelajaran per minggu untuk semua sekolah.">
      <Card>
        <Table
          data={standards}
          name="Standar JP"
          columns={columns}
          card={(row) => (
            <div className="flex items-center justify-between gap-2">
              <div>
                <p className="font-semibold">{row.nama_mapel}</p>
                <p className="text-sm text-muted">
                  Kelas {row.tingkat} • {row.category} • {row.kode_mapel}
                </p>
              </div>
              <span className="shrink-0 font-semibold">{row.jp_per_minggu} JP</span>
            </div>
          )}
          matches={(row) => mentions(search, `${row.nama_mapel} ${row.kode_mapel}`)}
          actions={(row) => (
            <RowActions
              name={titleOf(row)}
              actions={[
                { label: 'Ubah', icon: Pencil, onClick: () => open(row) },
                { label: 'Hapus', icon: Trash2, onClick: () => remove.run(row), isDanger: true },
              ]}
            />
          )}
          toolbarLeft={
            <>
              <DebouncedSearchInput placeholder="Cari mata pelajaran..." value={search} onChange={setSearch} />
              <Select
                aria-label="Jenjang"
                className="w-28"
                options={STANDARD_LEVELS}
                value={jenjang}
                onChange={setJenjang}
              />
            </>
          }
          toolbarRight={<AddButton name="Standar" onClick={add} />}
          emptyMessage={<NoRows name="standar" icon={Clock} onClear={!!search && (() => setSearch(''))} onAdd={add} />}
        />
      </Card>
      <OnDemand>
        {dialog && (
          <KurikulumStandardModal
            standard={dialog === 'new' ? undefined : dialog}
            onSaved={setJenjang}
            onClose={() => open(undefined)}
          />
        )}
      </OnDemand>
    </SuperAdminPageLayout>
  )
}
