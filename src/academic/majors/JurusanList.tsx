/*
 * Lists the majors in a searchable table, with a card form of each row. The whole list is loaded
 * at once and `matching` narrows it in the browser, so typing sends no request. Viewing, editing,
 * adding and importing are left to the parent's callbacks, while deletion and export are handled
 * here.
 */
import { Eye, GraduationCap, Pencil, Trash2 } from 'lucide-react'

import { useLiveQuery } from '@/core/live'
import { mentions } from '@/core/search'
import type { ExportColumn } from '@/print/xlsx/export.utils'
import { useExportTool } from '@/print/xlsx/useExportTool'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { AddButton } from '@/ui/data/AddButton'
import { importTool, ListTools } from '@/ui/data/ListTools'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { RowCard } from '@/ui/data/RowCard'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { Card } from '@/ui/frame/Page'

import { jurusanApi } from './api'
import { useJurusanDeletion } from './jurusanActions'
import { JurusanColour, JurusanMark } from './JurusanMark'
import { jurusanQueries } from './queries'
import type { Jurusan } from './rules'

/** What somebody may not do is not given. */
type Props = {
  onView: (jurusan: Jurusan) => void
  /**
   * `false` takes away the delete button as well, since both hang on this one right.
   */
  onEdit: false | ((jurusan: Jurusan) => void)
  onAdd: false | (() => void)
  onImport: false | (() => void)
}

/** Every major at once: no school has more than a few dozen. */
export function JurusanList({ onView, onEdit, onAdd, onImport }: Props) {
  // `staleTime` stands after the spread to override the query's own, so a cached list is read
  // again when the page opens.
  const majors = useLiveQuery({ ...jurusanQueries.whole(), staleTime: 0 })
  // The search starts empty, and `clear` is offered on the empty table only when something has
  // been narrowed.
  const { filter, narrow, isNarrowed, clear } = useListFilter({ search: '' })
  const deletion = useJurusanDeletion()
  // Reads every major afresh, so a search in the table doesn't shorten the exported sheet.
  const exportTool = useExportTool({
    read: () => jurusanApi.getAll({}),
    columns: sheet,
    fileName: 'Laporan_Jurusan',
    title: 'DATA MASTER JURUSAN SEKOLAH',
    done: 'Data jurusan berhasil diekspor.',
  })
  // An action the user lacks is `false` in the arrays of tools and row actions, which keeps the
  // order of the others. `onAdd` serves twice: for the button in the toolbar and for the message
  // of an empty table.
  return (
    <Card>
      <Table
        data={majors}
        matches={matching(filter.search)}
        name="Jurusan"
        columns={columns}
        card={(jurusan) => <JurusanCard jurusan={jurusan} onView={() => onView(jurusan)} />}
        actions={(jurusan) => (
          <RowActions
            name={jurusan.nama}
            actions={[
              { label: 'Lihat', icon: Eye, onClick: () => onView(jurusan), isOnCard: true },
              onEdit && { label: 'Ubah', icon: Pencil, onClick: () => onEdit(jurusan) },
              onEdit && { label: 'Hapus', icon: Trash2, onClick: () => deletion.run(jurusan), isDanger: true },
            ]}
          />
        )}
        toolbarLeft={
          <DebouncedSearchInput
            placeholder="Cari jurusan atau program..."
            value={filter.search}
            onChange={(search) => narrow({ search })}
          />
        }
        toolbarRight={
          <>
            <ListTools tools={[onImport && importTool(onImport), exportTool]} />
            {onAdd && <AddButton name="Jurusan" onClick={onAdd} />}
          </>
        }
        emptyMessage={<NoRows name="jurusan" icon={GraduationCap} onClear={isNarrowed && clear} onAdd={onAdd} />}
      />
    </Card>
  )
}

/**
 * Takes the search first and returns the test for one row, as the table wants it. Name, code,
 * abbreviation and program are joined into one text; colour and number of classes are not
 * searched.
 */
const matching =
  (search: string) =>
  ({ nama, kode, singkatan, ProgramKeahlian }: Jurusan) =>
    mentions(search, `${nama} ${kode} ${singkatan} ${ProgramKeahlian?.nama}`)

/**
 * `render` gets the value under the column's key, then the whole row. The `_kelas` column ignores
 * the first and takes its number from `_count`.
 */
const columns: TableColumn<Jurusan>[] = [
  {
    key: 'nama',
    label: 'Konsentrasi Keahlian',
    sortable: true,
    // A long name is cut off in the cell, so the title holds it in full.
    render: (nama, jurusan) => (
      <span className="flex items-center gap-2.5">
        <JurusanMark {...jurusan} className="size-7" />
        <span className="truncate" title={nama}>
          {nama}
        </span>
      </span>
    ),
  },
  { key: 'kode', label: 'Kode', sortable: true },
  {
    key: 'ProgramKeahlian',
    label: 'Program Keahlian',
    className: 'w-1/3 max-w-0 truncate',
    // A major may have no program, and then a faint note takes the place of its name.
    render: (program) =>
      program ? <span title={program.nama}>{program.nama}</span> : <span className="text-faint">Belum terhubung</span>,
  },
  { key: '_kelas', label: 'Kelas', align: 'right', render: (_, { _count }) => _count.Kelas },
  { key: 'warna', label: 'Warna', render: (warna) => <JurusanColour warna={warna} /> },
]

/**
 * The program is an object, so the sheet takes its name, or a dash where there is none.
 */
const sheet: ExportColumn<Jurusan>[] = [
  { header: 'Nama Jurusan', accessor: ({ nama }) => nama, width: 30 },
  { header: 'Kode', accessor: ({ kode }) => kode, width: 15 },
  { header: 'Singkatan', accessor: ({ singkatan }) => singkatan, width: 15 },
  { header: 'Program Keahlian', accessor: ({ ProgramKeahlian }) => ProgramKeahlian?.nama || '-', width: 25 },
]

/**
 * The line under the name gives the number of classes and the program, or the major's own
 * description if it has no program. `filter(Boolean)` drops an empty part along with its bullet: 3
 * classes with neither give just "3 Kelas Aktif". The count itself stays even at 0, being a text
 * by then.
 */
const JurusanCard = ({ jurusan, onView }: { jurusan: Jurusan; onView: () => void }) => {
  const { nama, keterangan, ProgramKeahlian, _count } = jurusan
  return (
    <RowCard title={nama} avatar={<JurusanMark {...jurusan} className="size-10" />} onOpen={onView}>
      {[`${_count.Kelas} Kelas Aktif`, ProgramKeahlian ? ProgramKeahlian.nama : keterangan].filter(Boolean).join(' • ')}
    </RowCard>
  )
}
