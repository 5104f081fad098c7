/*
 * Lists the semesters in a searchable, sortable table, with cards as the second form of a row, and
 * offers what the caller permits. Rights arrive as props: a handler that is `false` takes its
 * button or menu entry away. Viewing, editing, adding and the transition are left to the caller,
 * while activation and deletion run through the hooks of this module's `semesterActions`. The
 * search text narrows both the list and the export, and the helpers below the component keep names
 * and years alike in table, card and sheet.
 */
import { CalendarRange, CalendarSync, CircleCheck, Eye, Pencil, Trash2 } from 'lucide-react'

import { useIsPhoneFrame } from '@/core/breakpoints'
import type { ExportColumn } from '@/print/xlsx/export.utils'
import { useExportTool } from '@/print/xlsx/useExportTool'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { AddButton } from '@/ui/data/AddButton'
import { ListTools } from '@/ui/data/ListTools'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { RowCard } from '@/ui/data/RowCard'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { useSortedPages } from '@/ui/data/useSortedPages'
import { Badge } from '@/ui/feedback/Badge'
import { Card } from '@/ui/frame/Page'

import { semesterApi } from './api'
import { semesterQueries } from './queries'
import { semesterName, type Semester } from './rules'
import { useSemesterActivation, useSemesterDeletion } from './semesterActions'

/**
 * Viewing is open to everyone who sees the list, so `onView` is required and cannot be `false`.
 * The other rights are independent of each other: somebody may activate semesters without being
 * able to edit them.
 */
type Props = {
  onView: (semester: Semester) => void
  /** Given to those who may change semesters, who may then also delete them. */
  onEdit: false | ((semester: Semester) => void)
  onAdd: false | (() => void)
  canActivate: boolean
  onTransition: false | (() => void)
}

export function SemesterList({ onView, onEdit, onAdd, canActivate, onTransition }: Props) {
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '' })
  const { list: semesters, sorting } = useSortedPages(semesterQueries, filter)
  const activate = useSemesterActivation()
  const remove = useSemesterDeletion()
  const isPhone = useIsPhoneFrame()
  // The export reads the semesters anew with the current search instead of taking the rows on
  // screen. Paging and sorting are not passed along.
  const exportTool = useExportTool({
    read: () => semesterApi.getAll({ search: filter.search }),
    columns: sheet,
    fileName: 'Laporan_Semester',
    title: 'Laporan Semester',
  })

  // "Aktifkan" is offered only for a semester that is not running, and there is no entry for
  // switching one off. The transition has one place at a time: its own box in the toolbar on wide
  // screens, an entry among the list tools on a phone.
  return (
    <Card>
      <Table
        data={semesters}
        name="Semester"
        columns={columns}
        card={(semester) => <SemesterCard semester={semester} onView={() => onView(semester)} />}
        actions={(semester) => (
          <RowActions
            name={titleOf(semester)}
            actions={[
              { label: 'Lihat', icon: Eye, onClick: () => onView(semester), isOnCard: true },
              onEdit && { label: 'Ubah', icon: Pencil, onClick: () => onEdit(semester) },
              canActivate &&
                !semester.is_active && { label: 'Aktifkan', icon: CircleCheck, onClick: () => activate(semester) },
              onEdit && {
                label: 'Hapus',
                icon: Trash2,
                // One deletion hook serves all rows, so the pending id is compared with the row's
                // own. Without that, every row would show as loading during a deletion.
                onClick: () => remove.run(semester),
                isLoading: remove.pendingId === semester.id,
                isDanger: true,
              },
            ]}
          />
        )}
        toolbarLeft={
          <DebouncedSearchInput
            placeholder="Cari semester..."
            value={filter.search}
            onChange={(search) => narrow({ search })}
          />
        }
        toolbarRight={
          <>
            {onTransition && !isPhone && <TransitionEntry onOpen={onTransition} />}
            <ListTools
              tools={[
                isPhone && onTransition && { label: 'Buka Wizard Transisi', icon: CalendarSync, onClick: onTransition },
                exportTool,
              ]}
            />
            {onAdd && <AddButton name="Semester" onClick={onAdd} />}
          </>
        }
        emptyMessage={<NoRows name="semester" icon={CalendarRange} onClear={isNarrowed && clear} onAdd={onAdd} />}
        {...paging}
        {...sorting}
      />
    </Card>
  )
}

/**
 * Too wide for a phone toolbar, which is why the list renders it only when `isPhone` is false.
 */
const TransitionEntry = ({ onOpen }: { onOpen: () => void }) => (
  <div className="flex items-center gap-2.5 rounded-md bg-sunken pl-2.5">
    <CalendarSync className="size-5 text-muted" aria-hidden />
    <div className="text-sm leading-tight">
      <div className="font-semibold">Transisi Semester</div>
      <div className="text-muted">Pindah semester dengan aman</div>
    </div>
    <AppButton variant="outline" onClick={onOpen}>
      Buka Wizard
    </AppButton>
  </div>
)

/**
 * `||` rather than `??`, so an empty year also becomes a dash. The column, its sorting, the sheet
 * and the card all use this; `titleOf` leaves a missing year out instead.
 */
const yearOf = ({ TahunPelajaran }: Semester) => TahunPelajaran?.tahun || '-'
/** `Semester Ganjil 2026/2027` */
const titleOf = (semester: Semester) => `Semester ${semesterName(semester)} ${semester.TahunPelajaran?.tahun ?? ''}`

/**
 * Defined outside the component, so the table gets the same array on each render.
 */
const columns: TableColumn<Semester>[] = [
  { key: 'nama_semester', label: 'Semester', sortable: true, render: (_, row) => `Semester ${semesterName(row)}` },
  {
    key: 'TahunPelajaran',
    label: 'Tahun Pelajaran',
    sortable: true,
    sortValue: yearOf,
    // The row holds the year as an object under this key, so both the cell and the sort value have
    // to take the text out of it.
    render: (_, row) => yearOf(row),
  },
  { key: 'is_active', label: 'Status', render: (isActive) => <Status isActive={isActive} /> },
]

/**
 * Cells of a sheet need plain text, so the status is written as a word here instead of using
 * `Status`. The name comes without the "Semester" in front that the table adds, since the header
 * already says it.
 */
const sheet: ExportColumn<Semester>[] = [
  { header: 'Semester', accessor: semesterName },
  { header: 'Tahun Pelajaran', accessor: yearOf },
  { header: 'Status', accessor: ({ is_active }) => (is_active ? 'Aktif' : 'Nonaktif') },
]

/**
 * The page tests find the running semester by the exact text "Aktif" in a span of a table cell, so
 * a change of wording or markup here has to be made there too.
 */
const Status = ({ isActive }: { isActive: boolean }) =>
  isActive ? <Badge variant="success">Aktif</Badge> : <span className="text-sm text-muted">Nonaktif</span>

/**
 * Has no actions of its own: opening the card shows the semester, and the rest comes from the
 * `actions` given to the table.
 */
const SemesterCard = ({ semester, onView }: { semester: Semester; onView: () => void }) => (
  <RowCard
    title={`Semester ${semesterName(semester)}`}
    label={`Detail semester ${semesterName(semester)}`}
    badge={<Status isActive={semester.is_active} />}
    onOpen={onView}
  >
    Tahun Pelajaran: {yearOf(semester)}
  </RowCard>
)
