/*
 * Shows the assessment results as a paged table, with cards as the other layout, and opens the
 * form to add or edit one. The list filter is handed to a live query, so a change of class or
 * search text asks for other rows. The user's rights decide which buttons and row actions are
 * offered, and a deleted row has a shorter set of its own.
 */
import { ListChecks, Pencil, Printer } from 'lucide-react'
import { lazy, useState } from 'react'

import { formatTanggal } from '@/core/dates'
import { useLiveQuery } from '@/core/live'
import { KelasSelect } from '@/pickers/selects'
import { note, studentColumns } from '@/student-affairs/studentColumns'
import { AddButton } from '@/ui/data/AddButton'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { Table, type TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { useListFilter } from '@/ui/data/useListFilter'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'
import { StudentChip } from '@/ui/people/StudentIdentityChip'

import { bpbkQueries } from './queries'
import type { Asesmen } from './rules'
import { assessmentKind } from './rules'
import { fileAction, ListFilters, nameOf, noNarrowing, showFile, useRecordActions } from './SectionParts'

/**
 * Loaded when the dialog is first opened, so the list does not wait for the form's code.
 */
const AsesmenForm = lazy(() => import('./AsesmenForm'))

/**
 * The report module is imported on the first print. showFile receives the promise rather than a
 * finished file, together with the name the file should have.
 */
const print = (record: Asesmen) =>
  showFile(
    import('./assessmentReport').then(({ printAssessmentReport }) => printAssessmentReport(record)),
    `Laporan Asesmen ${nameOf(record)}.pdf`,
  )

/** Students' results of tests and questionnaires. */
export default function AsesmenSection() {
  const { may, remove, restore } = useRecordActions('Asesmen', 'Asesmen')
  // The class joins the filter fields that the counselling lists share; it starts empty, which the
  // select shows as all classes.
  const list = useListFilter({ ...noNarrowing, kelas_id: '' })
  const results = useLiveQuery(bpbkQueries.asesmen.list(list.filter))
  // Undefined means closed, an empty object a new result, and an object with a record an edit. The
  // form gets dialog.record as it is, so the two open states need no flag.
  const [dialog, open] = useState<{ record?: Asesmen }>()
  // False without the manage right, otherwise the handler. The same value hides the toolbar button
  // and tells the empty list whether it can offer adding.
  const onAdd = may.manage && (() => open({}))
  // A deleted result can be restored and nothing else. For the others, printing does not depend on
  // the manage right, while editing leaves false in its place when the right is missing.
  const actions = (record: Asesmen) =>
    record.isDeleted
      ? [restore(record)]
      : [
          { label: 'Cetak Laporan', icon: Printer, onClick: () => print(record) },
          may.manage && { label: 'Edit Asesmen', icon: Pencil, onClick: () => open({ record }) },
          fileAction(record, record.dokumen_id),
          remove(record),
        ]
  return (
    <Card>
      <Table
        name="Asesmen"
        data={results}
        columns={columns}
        card={(result) => (
          <UnfoldingCard title={nameOf(result)} line={result.hasil_skor || result.nama_asesmen}>
            <StudentChip student={result.Siswa} />
            <div>
              <Instrument name={result.nama_asesmen} />
            </div>
            <p className="text-muted">{formatTanggal(result.tanggal)}</p>
          </UnfoldingCard>
        )}
        actions={(record) => <RowActions name={nameOf(record)} actions={actions(record)} />}
        toolbarLeft={
          <ListFilters list={list}>
            <KelasSelect
              aria-label="Kelas"
              className="lg:w-44"
              clearable
              placeholder="Semua Kelas"
              value={list.filter.kelas_id}
              onValueChange={(kelas_id) => list.narrow({ kelas_id })}
            />
          </ListFilters>
        }
        toolbarRight={onAdd && <AddButton name="Asesmen" onClick={onAdd} />}
        emptyMessage={<NoRows name="asesmen" icon={ListChecks} onClear={list.isNarrowed && list.clear} onAdd={onAdd} />}
        {...list.paging}
      />
      <OnDemand>{dialog && <AsesmenForm record={dialog.record} onClose={() => open(undefined)} />}</OnDemand>
    </Card>
  )
}

/**
 * The kind is worked out from the instrument's name and is not read from the record, so a renamed
 * result may change its badge.
 */
const Instrument = ({ name }: { name: string }) => (
  <>
    <p className="font-medium">{name}</p>
    <Badge>{assessmentKind(name)}</Badge>
  </>
)

/**
 * The column '_kind' ignores its cell value and derives the kind from the name in the same row, as
 * the card does. The table uses this constant on rendering, when the module has already been
 * evaluated, so it may stand below the component.
 */
const columns: TableColumn<Asesmen>[] = [
  ...studentColumns,
  { key: 'tanggal', label: 'Tanggal Tes', render: (day) => formatTanggal(day) },
  { key: 'nama_asesmen', label: 'Asesmen', ...note },
  { key: '_kind', label: 'Jenis', render: (_, { nama_asesmen }) => assessmentKind(nama_asesmen) },
  { key: 'hasil_skor', label: 'Hasil', ...note },
]
