/*
 * Lists the school's programmes with search, selection and deletion, and opens the form for one of
 * them or a new one. The whole list is read once and filtered here, so searching sends no request
 * from this component. Without the right to edit, the same table stays readable: adding, selecting
 * and deleting are withheld, and the form only shows the record.
 */
import { Eye, Layers, Pencil, Trash2 } from 'lucide-react'
import { lazy, useState } from 'react'

import { useLiveQuery } from '@/core/live'
import { mentions } from '@/core/search'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { AddButton } from '@/ui/data/AddButton'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { RowCard } from '@/ui/data/RowCard'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { useProgramDeletion } from './jurusanActions'
import { programKeahlianQueries } from './queries'
import type { ProgramKeahlian } from './rules'

const ProgramKeahlianForm = lazy(() => import('./ProgramKeahlianForm'))

/** The programmes that majors belong to. */
export function ProgramKeahlianList({ canEdit }: { canEdit: boolean }) {
  // With `staleTime` 0 the cached list counts as old at once and is read again whenever this tab
  // is opened.
  const programs = useLiveQuery({ ...programKeahlianQueries.whole(), staleTime: 0 })
  const { filter, narrow, isNarrowed, clear } = useListFilter({ search: '' })
  // Ids, not records, so that a selection outlives a refresh that brings new objects.
  const [selected, select] = useState<string[]>([])
  // A record opens the form on it, `new` opens it empty, and undefined keeps it closed.
  const [shown, show] = useState<ProgramKeahlian | 'new'>()
  const remove = useProgramDeletion()

  // Becomes `false` without the right, which leaves out the add button.
  const add = canEdit && (() => show('new'))
  // Ids are turned back into records because the deletion takes whole programmes. One that has
  // left the list since it was ticked is dropped, and if none remain nothing is asked.
  const removeSelected = async () => {
    const rows = programs.data?.filter(({ id }) => selected.includes(id)) ?? []
    // The ticks are cleared only when `remove` gives a true result; otherwise they stay, so the
    // user can correct the selection and try again.
    if (rows.length && (await remove(rows))) select([])
  }
  return (
    <Card>
      <Table
        data={programs}
        matches={matching(filter.search)}
        name="Program keahlian"
        columns={columns}
        card={(program) => <ProgramCard program={program} onOpen={() => show(program)} />}
        actions={(program) => (
          <RowActions
            name={program.nama}
            actions={[
              {
                label: canEdit ? 'Ubah' : 'Lihat',
                icon: canEdit ? Pencil : Eye,
                // The same call serves changing and viewing: `canEdit` goes on to the form, which
                // picks its mode from it.
                onClick: () => show(program),
                isOnCard: true,
              },
              canEdit && { label: 'Hapus', icon: Trash2, onClick: () => void remove([program]), isDanger: true },
            ]}
          />
        )}
        selectedRowKeys={selected}
        onSelectedRowKeysChange={canEdit ? select : undefined}
        bulkActions={
          <AppButton variant="remove" size="sm" onClick={() => void removeSelected()}>
            <Trash2 aria-hidden /> Hapus
          </AppButton>
        }
        toolbarLeft={
          <DebouncedSearchInput
            placeholder="Cari program atau bidang..."
            value={filter.search}
            onChange={(search) => narrow({ search })}
          />
        }
        toolbarRight={add && <AddButton name="Program" onClick={add} />}
        emptyMessage={<NoRows name="program keahlian" icon={Layers} onClear={isNarrowed && clear} onAdd={add} />}
      />
      <OnDemand>
        {shown && (
          <ProgramKeahlianForm
            program={shown === 'new' ? undefined : shown}
            canEdit={canEdit}
            onClose={() => show(undefined)}
          />
        )}
      </OnDemand>
    </Card>
  )
}

/**
 * Takes the search first and returns the test for a row. The four fields are joined into one text,
 * so a word is found in whichever of them holds it.
 */
const matching =
  (search: string) =>
  ({ nama, kode, singkatan, bidang_keahlian }: ProgramKeahlian) =>
    mentions(search, `${nama} ${kode} ${singkatan} ${bidang_keahlian}`)

/**
 * `_jurusan` is no field of a programme: its cell ignores the value and takes the number from
 * `_count`. It is also the one column without sorting.
 */
const columns: TableColumn<ProgramKeahlian>[] = [
  { key: 'nama', label: 'Program Keahlian', sortable: true },
  { key: 'kode', label: 'Kode', sortable: true },
  {
    key: 'bidang_keahlian',
    label: 'Bidang Keahlian',
    sortable: true,
    className: 'w-1/3 max-w-0 truncate',
  },
  { key: '_jurusan', label: 'Konsentrasi', align: 'right', render: (_, { _count }) => _count.Jurusan },
]

/**
 * Keeps to the name and the number of majors; code and field of expertise are left to the table
 * and the form.
 */
const ProgramCard = ({ program: { nama, _count }, onOpen }: { program: ProgramKeahlian; onOpen: () => void }) => (
  <RowCard title={nama} onOpen={onOpen}>
    {_count.Jurusan} Konsentrasi Keahlian
  </RowCard>
)
