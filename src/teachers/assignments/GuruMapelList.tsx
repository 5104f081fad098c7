/*
 * Shows the assignments of a period as a table with search, filters, export and tools. usePlotting
 * reads the assignments and loads, viewOf narrows and sorts them here in the browser, and the
 * resulting rows feed the table, its columns and the export alike. Changes go through useEditing
 * and usePengampuDeletion, while dialogs and a teacher's details are opened by the page through
 * onOpen and onTeacher.
 */
import { Printer, UserCheck, Wrench } from 'lucide-react'
import { memo, useMemo, useState } from 'react'

import { useKelasOptions } from '@/academic/classes/queries'
import { useIsRunning } from '@/academic/periods/queries'
import { useExportTool } from '@/print/xlsx/useExportTool'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { AddButton } from '@/ui/data/AddButton'
import { ListTools } from '@/ui/data/ListTools'
import { MoreFilters } from '@/ui/data/MoreFilters'
import { NoRows } from '@/ui/data/NoRows'
import { RowCard } from '@/ui/data/RowCard'
import { Table } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { Badge } from '@/ui/feedback/Badge'
import { Card } from '@/ui/frame/Page'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { guruMapelColumns } from './GuruMapelCells'
import { MapelSearchSelect } from './MapelSearchSelect'
import {
  PengampuActions,
  useEditing,
  usePengampuDeletion,
  type AssignmentDialog,
  type Teacher,
} from './pengampuActions'
import { viewOf, type GuruMapel, type GuruMapelFilter, type PlottingFilter } from './rules'
import { exportColumns } from './sheets'
import { usePlotting } from './usePlotting'

type Props = {
  period: GuruMapelFilter
  /** The period is known. */
  isReady: boolean
  /**
   * Governs the row actions and the tools menu; isEditable governs the cells and adding. The two
   * are checked apart, so one can hold without the other.
   */
  canManage: boolean
  /** Values can be changed where they stand, and assignments be added. */
  isEditable: boolean
  onTeacher: (teacher: Teacher) => void
  onOpen: (dialog: AssignmentDialog | 'method' | 'print' | 'tools') => void
}

/**
 * An empty string means that the field does not narrow. The order is kept outside, so sorting
 * neither counts as a filter nor is undone by clearing.
 */
const noFilter = { search: '', mapel_id: '', kelas_id: '' }

/** Who teaches what, where, and how much of a week that makes. */
export const GuruMapelList = memo(function GuruMapelList(props: Props) {
  const { period, isReady, canManage, isEditable, onTeacher, onOpen } = props
  const { assignments, loads } = usePlotting(period, isReady)
  const editing = useEditing(isEditable)
  const onDelete = usePengampuDeletion()
  // Either false or a function, and used for both the add button and the empty list's invitation,
  // so that the two appear and vanish together.
  const onAdd = isEditable && (() => onOpen('method'))
  const { filter, narrow, isNarrowed, clear } = useListFilter(noFilter)
  const { search, mapel_id, kelas_id } = filter
  const [order, setOrder] = useState<PlottingFilter['order']>('guru')
  // Whether the period is the running one decides if the choice is limited to active classes.
  const classes = useKelasOptions({ onlyActive: useIsRunning(period.semester_id) })
  // viewOf needs the class itself, not its id. It is undefined when no class is chosen, and also
  // as long as the list does not hold the chosen one.
  const kelas = classes.rawList.find(({ id }) => id === kelas_id)
  // Stays undefined until the assignments have been read; the table then gets the query in place
  // of rows. An empty array is a different case: it was read, but nothing matches. Remembering the
  // result spares sorting again when something else on the page changes.
  const rows = useMemo(
    () => assignments.data && viewOf({ search, mapel_id, kelas, order })(assignments.data),
    [assignments.data, search, mapel_id, kelas, order],
  )
  // With rows on hand the export takes just what the table shows, filtered and sorted. Before that
  // it reads anew, and throwOnError makes a failed read reject instead of passing for an empty
  // list.
  const exportTool = useExportTool({
    read: async () => rows ?? (await assignments.refetch({ throwOnError: true })).data ?? [],
    columns: exportColumns(loads),
    fileName: 'Laporan_Penugasan_Guru_Mapel',
    title: 'PENUGASAN GURU MATA PELAJARAN',
  })
  // The same rows go to the table and to guruMapelColumns, which compares neighbours by index;
  // sorting one without the other would mute the wrong names. The badge on the filters counts
  // those hidden behind it, so a class and a subject make 2, while the search, which is in plain
  // sight, is left out.
  return (
    <Card>
      <Table
        data={rows ?? assignments}
        name="Penugasan"
        columns={guruMapelColumns(rows, loads, editing)}
        card={(assignment) => <PengampuCard assignment={assignment} onOpen={onTeacher} />}
        actions={canManage && ((assignment) => <PengampuActions {...{ assignment, onOpen, onDelete }} />)}
        toolbarLeft={
          <>
            <DebouncedSearchInput
              className="lg:w-52"
              placeholder="Cari guru atau mapel..."
              value={search}
              onChange={(text) => narrow({ search: text })}
            />
            <MoreFilters
              count={Number(!!kelas_id) + Number(!!mapel_id)}
              onClear={() => narrow({ kelas_id: '', mapel_id: '' })}
            >
              <SearchableSelect
                {...classes}
                aria-label="Kelas"
                placeholder="Semua kelas"
                emptyMessage="Tidak ditemukan."
                clearable
                value={kelas_id}
                onValueChange={(id) => narrow({ kelas_id: id })}
              />
              <MapelSearchSelect
                aria-label="Mata pelajaran"
                placeholder="Semua mapel"
                clearable
                value={mapel_id}
                onValueChange={(id) => narrow({ mapel_id: id })}
              />
              <Select aria-label="Urutan" options={orderings} value={order} onChange={setOrder} />
            </MoreFilters>
          </>
        }
        toolbarRight={
          <>
            <ListTools
              tools={[
                exportTool,
                { label: 'Cetak SK', icon: Printer, onClick: () => onOpen('print') },
                canManage && { label: 'Alat', icon: Wrench, onClick: () => onOpen('tools') },
              ]}
            />
            {onAdd && <AddButton name="Penugasan" onClick={onAdd} />}
          </>
        }
        emptyMessage={<NoRows name="penugasan" icon={UserCheck} onClear={isNarrowed && clear} onAdd={onAdd} />}
        pagination={{ currentPage: 1, totalPages: 1 }} // tells how many there are
      />
    </Card>
  )
})

/**
 * The literal types from as const let the chosen value go straight to setOrder, so a value that
 * PlottingFilter does not know fails to compile.
 */
const orderings = [
  { value: 'guru', label: 'Urut guru' },
  { value: 'mapel', label: 'Urut mapel' },
  { value: 'kelas', label: 'Urut kelas' },
] as const

type CardProps = { assignment: GuruMapel; onOpen: (teacher: Teacher) => void }

/** A row on a phone. A press anywhere opens all that the teacher teaches. */
function PengampuCard({ assignment: { guru_id, Guru, Mapel, kelas_id, Kelas }, onOpen }: CardProps) {
  // The same fallback is used for the title and for what onTeacher receives, so a teacher without
  // a name is opened as '-' but still by his id.
  const name = Guru?.nama_guru ?? '-'
  return (
    <RowCard
      title={name}
      label={`Pengampu ${name}`}
      badge={Mapel?.kode_mapel && <Badge>{Mapel.kode_mapel}</Badge>}
      onOpen={() => onOpen({ id: guru_id, name })}
    >
      {Mapel?.nama_mapel ?? '-'}
      {kelas_id && ` • Kelas ${Kelas?.nama_kelas ?? '-'}`}
    </RowCard>
  )
}
