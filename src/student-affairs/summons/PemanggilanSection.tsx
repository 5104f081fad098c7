/*
 * Lists the summonses of parents and opens the dialogs that belong to them. The filter drives the
 * query, and the row buttons put a mode and a summons into one `dialog` state that decides which
 * form or history appears. The counsellor's rights decide which actions are offered. Writing is
 * left to the forms and to the delete action.
 */
import { MailOpen } from 'lucide-react'
import { lazy, useState } from 'react'

import { useLiveQuery } from '@/core/live'
import { HistoryDialog } from '@/student-affairs/counselling/embeds'
import { bpbkQueries, useCounsellorRights } from '@/student-affairs/counselling/queries'
import type { Pemanggilan } from '@/student-affairs/counselling/rules'
import { OPEN } from '@/student-affairs/rules'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { AddButton } from '@/ui/data/AddButton'
import { Filters } from '@/ui/data/Filters'
import { NoRows } from '@/ui/data/NoRows'
import { Table } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { SummonsButtons, SummonsCard, summonsColumns, type SummonsActions } from './SummonsRows'
import { useDeleteSummons } from './writes'

/**
 * Loaded when first rendered, so the list does not wait for the code of forms that may never be
 * opened.
 */
const PemanggilanForm = lazy(() => import('./PemanggilanForm'))
const OutcomeForm = lazy(() => import('./OutcomeForm'))

const statuses = [
  { value: OPEN, label: 'Menunggu' },
  { value: 'ALL', label: 'Semua status' },
  { value: 'BARU', label: 'Belum dikirim' },
  { value: 'DIKIRIM', label: 'Dikirim' },
  { value: 'HADIR', label: 'Hadir' },
  { value: 'TIDAK_HADIR', label: 'Tidak hadir' },
]
/**
 * Not a status of a summons but a choice of this filter, offered only to those who may restore.
 */
const deleted = { value: 'DELETED', label: 'Terhapus' }

/**
 * Only a new summons can do without an item; the other modes need one, and the type makes the
 * compiler insist on it.
 */
type Dialog = { mode: 'new'; item?: Pemanggilan } | { mode: 'edit' | 'outcome' | 'history'; item: Pemanggilan }

/** Parents are summoned: the meeting is scheduled and sent, and afterwards its outcome is recorded. */
export default function PemanggilanSection() {
  const may = useCounsellorRights()
  // The list starts at what is still waiting. The filter therefore counts as set whenever the
  // status is anything else, even "Semua status", and clearing it returns to OPEN, not to ALL.
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '', status: OPEN })
  // DELETED must not reach the query as a status. It is replaced by an empty status with
  // `show_deleted`, while the search text and the rest of the filter stay as they are.
  const summons = useLiveQuery(
    bpbkQueries.pemanggilan.list(
      filter.status === deleted.value ? { ...filter, status: '', show_deleted: true } : filter,
    ),
  )
  const [dialog, open] = useState<Dialog>()
  const close = () => open(undefined)
  // The second sentence appears only for a summons at DIKIRIM; for other states `filter(Boolean)`
  // drops the false, so no stray word or space is left in the text.
  const onDelete = useRowAction(useDeleteSummons(), ({ Siswa, status }: Pemanggilan) => ({
    title: 'Hapus Pemanggilan',
    description: [
      `Pemanggilan orang tua ${Siswa?.nama_siswa ?? 'siswa'} akan dihapus.`,
      // Nobody else tells them.
      status === 'DIKIRIM' && 'Panggilan sudah terkirim: kabari orang tua bila pertemuan ini batal.',
    ]
      .filter(Boolean)
      .join(' '),
    confirmText: 'Hapus Pemanggilan',
  })).run
  // Shared by the table's buttons and the cards, so both offer the same actions. Without the right
  // to manage, `changes` is false and only the view of the history remains.
  const actions: SummonsActions = {
    onViewDetail: (item) => open({ mode: 'history', item }),
    changes: may.manage && {
      onEdit: (item) => open({ mode: 'edit', item }),
      onRecordOutcome: (item) => open({ mode: 'outcome', item }),
      // Opens the form for a new summons with the old one as its start: student, reason and case
      // carry over, and the old record is left untouched.
      onReSummon: (item) => open({ mode: 'new', item }),
      onDelete,
    },
  }
  // False without the right to manage, which hides the add button in the toolbar and is also
  // passed to the empty list.
  const onAdd = may.manage && (() => open({ mode: 'new' }))
  return (
    <Card>
      <Table
        data={summons}
        name="Pemanggilan"
        columns={[
          ...summonsColumns,
          {
            key: 'actions',
            label: 'Aksi',
            className: 'w-px',
            align: 'right',
            render: (_, item) => <SummonsButtons item={item} {...actions} />,
          },
        ]}
        card={(item) => <SummonsCard item={item} {...actions} />}
        toolbarLeft={
          <>
            <DebouncedSearchInput
              placeholder="Cari siswa atau alasan..."
              value={filter.search}
              onChange={(search) => narrow({ search })}
            />
            <Filters count={Number(filter.status !== OPEN)} onClear={() => narrow({ status: OPEN })}>
              <Select
                aria-label="Status"
                className="md:w-44"
                options={may.restore ? [...statuses, deleted] : statuses}
                value={filter.status}
                onChange={(status) => narrow({ status })}
              />
            </Filters>
          </>
        }
        toolbarRight={onAdd && <AddButton name="Pemanggilan" onClick={onAdd} />}
        emptyMessage={<NoRows name="pemanggilan" icon={MailOpen} onClear={isNarrowed && clear} onAdd={onAdd} />}
        {...paging}
      />
      <OnDemand>
        {dialog?.mode === 'new' && <PemanggilanForm start={dialog.item} onClose={close} />}
        {dialog?.mode === 'edit' && <PemanggilanForm record={dialog.item} onClose={close} />}
        {dialog?.mode === 'outcome' && <OutcomeForm record={dialog.item} onClose={close} />}
        {dialog?.mode === 'history' && <HistoryDialog siswaId={dialog.item.siswa_id} onClose={close} />}
      </OnDemand>
    </Card>
  )
}
