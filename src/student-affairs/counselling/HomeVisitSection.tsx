/*
 * Lists home visits as table rows or unfolding cards, and opens the form for a new or an existing
 * visit. The list filter drives a live query, whose result goes to the table whole.
 * useRecordActions brings the rights, the row actions for removing, restoring and history, and the
 * history dialog, which is rendered beside the form because its state doesn't lie in this
 * component.
 */
import { House, Pencil, Plus } from 'lucide-react'
import { lazy, useState } from 'react'

import { formatTanggal } from '@/core/dates'
import { useLiveQuery } from '@/core/live'
import { note, studentColumns } from '@/student-affairs/studentColumns'
import { AppButton } from '@/ui/controls/AppButton'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { Table, type TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { useListFilter } from '@/ui/data/useListFilter'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'
import { StudentChip } from '@/ui/people/StudentIdentityChip'

import { bpbkQueries } from './queries'
import type { HomeVisit } from './rules'
import { fileAction, ListFilters, nameOf, noNarrowing, useRecordActions } from './SectionParts'

const HomeVisitForm = lazy(() => import('./HomeVisitForm'))

/** The counsellors' visits to parents. */
export default function HomeVisitSection() {
  const { may, remove, restore, history, historyDialog } = useRecordActions('HomeVisit', 'Kunjungan')
  const list = useListFilter(noNarrowing)
  const visits = useLiveQuery(bpbkQueries.homeVisit.list(list.filter))
  // undefined means closed, an empty object a new visit, and an object with a record an edit.
  // Holding the bare record wouldn't do: a new visit would look the same as a closed form.
  const [dialog, open] = useState<{ record?: HomeVisit }>()
  // This is false without the right to manage. The toolbar button and the empty list both take it,
  // so the two offers to add a visit come and go together.
  const onAdd = may.manage && (() => open({}))
  // A deleted visit can just be restored. Otherwise the edit entry is false for those who may not
  // manage, while the helpers decide by themselves what they give for file, history and removal.
  const actions = (record: HomeVisit) =>
    record.isDeleted
      ? [restore(record)]
      : [
          may.manage && { label: 'Edit Kunjungan', icon: Pencil, onClick: () => open({ record }) },
          fileAction(record, record.foto_dokumen_id),
          history(record),
          remove(record),
        ]
  return (
    <Card>
      <Table
        name="Kunjungan rumah"
        data={visits}
        columns={columns}
        card={(visit) => (
          <UnfoldingCard
            title={nameOf(visit)}
            line={`${formatTanggal(visit.tanggal, { year: undefined })} • ${visit.alasan}`}
          >
            <StudentChip student={visit.Siswa} />
            <p>{visit.hasil || 'Hasil belum dicatat.'}</p>
          </UnfoldingCard>
        )}
        actions={(record) => <RowActions name={nameOf(record)} actions={actions(record)} />}
        toolbarLeft={<ListFilters list={list} />}
        toolbarRight={
          onAdd && (
            <AppButton onClick={onAdd}>
              <Plus aria-hidden /> Catat Home Visit
            </AppButton>
          )
        }
        emptyMessage={
          <NoRows name="kunjungan rumah" icon={House} onClear={list.isNarrowed && list.clear} onAdd={onAdd} />
        }
        {...list.paging}
      />
      <OnDemand>
        {dialog && <HomeVisitForm record={dialog.record} onClose={() => open(undefined)} />}
        {historyDialog}
      </OnDemand>
    </Card>
  )
}

/**
 * Read when the component renders, by which time the module has run to its end, so it can stand
 * below its use. The two long texts share the settings in note.
 */
const columns: TableColumn<HomeVisit>[] = [
  ...studentColumns,
  { key: 'tanggal', label: 'Tanggal', render: (day) => formatTanggal(day) },
  { key: 'alasan', label: 'Alasan', ...note },
  { key: 'hasil', label: 'Hasil', ...note },
]
