/*
 * Shows referrals as a table or as cards, with search, paging and the dialogs that belong to a
 * row. The filter state is what the live query is built from, so a change made through `narrow` in
 * the toolbar leads to another list. One `dialog` state holds which dialog is open and for whom,
 * which keeps the form and the history from being open together. The counsellor's rights decide
 * whether adding, changing, deleting and the filter for deleted rows are offered.
 */
import { History, LifeBuoy, Pencil, Trash2 } from 'lucide-react'
import { lazy, useState } from 'react'

import { formatTanggal } from '@/core/dates'
import { useLiveQuery } from '@/core/live'
import { HistoryDialog } from '@/student-affairs/counselling/embeds'
import { bpbkQueries, useCounsellorRights } from '@/student-affairs/counselling/queries'
import type { Rujukan } from '@/student-affairs/counselling/rules'
import { note, studentColumns } from '@/student-affairs/studentColumns'
import { Checkbox } from '@/ui/controls/Checkbox'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { AddButton } from '@/ui/data/AddButton'
import { Filters } from '@/ui/data/Filters'
import { ListTools } from '@/ui/data/ListTools'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { Table, type TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { useColumns } from '@/ui/data/useColumns'
import { useListFilter } from '@/ui/data/useListFilter'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { RestoreButton } from './RestoreButton'
import { useDeleteReferral } from './writes'

/**
 * The form's code is fetched when it is first rendered. It suspends while that happens, so it has
 * to stay inside a boundary such as the `OnDemand` below.
 */
const RujukanForm = lazy(() => import('./RujukanForm'))

/**
 * Names the row in the card, its actions and the question before deleting. A referral that comes
 * without its student reads 'Siswa'.
 */
const nameOf = ({ Siswa }: Rujukan) => Siswa?.nama_siswa ?? 'Siswa'

/** Cases that were handed to somebody outside the counselling desk, and how they are getting on. */
export default function RujukanSection() {
  const may = useCounsellorRights()
  // `show_deleted` is either true or undefined, never false: the checkbox turns false into
  // undefined, so an unticked box leaves the filter as it was at the start.
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({
    search: '',
    show_deleted: undefined as true | undefined,
  })
  const referrals = useLiveQuery(bpbkQueries.rujukan.list(filter))
  // Undefined means closed, an empty object a new referral, `record` a change and `historyOf` the
  // history of that student. The empty object is truthy, which is why it opens the form.
  // `historyOf` is looked at first.
  const [dialog, open] = useState<{ record?: Rujukan; historyOf?: string }>()
  const close = () => open(undefined)
  // `columns` is declared further down as a constant. That works because the component first runs
  // after the whole module has been evaluated.
  const { layout, columnsTool } = useColumns(() => columns)
  // The text is made from the row in question, for example 'Rujukan Ani ke Klinik Sehat akan
  // dihapus.'
  const remove = useRowAction(useDeleteReferral(), (referral: Rujukan) => ({
    title: 'Hapus Rujukan',
    description: `Rujukan ${nameOf(referral)} ke ${referral.pihak_rujukan} akan dihapus.`,
    confirmText: 'Hapus Rujukan',
  })).run
  // False without the right to manage. The toolbar and the empty list share this value, so both
  // lose their way to add at once.
  const onAdd = may.manage && (() => open({}))

  // A deleted row offers nothing but its restoring, whatever the other rights are. For the rest, a
  // missing right leaves false in the list in place of an action, so the history remains for those
  // who may not manage.
  function actions(record: Rujukan) {
    if (record.isDeleted) return <RestoreButton kind="Rujukan" id={record.id} />
    return (
      <RowActions
        name={nameOf(record)}
        actions={[
          may.manage && { label: 'Ubah', icon: Pencil, onClick: () => open({ record }) },
          { label: 'Riwayat', icon: History, onClick: () => open({ historyOf: record.siswa_id }) },
          may.manage && { label: 'Hapus', icon: Trash2, onClick: () => remove(record), isDanger: true },
        ]}
      />
    )
  }
  return (
    <Card>
      <Table
        data={referrals}
        name="Rujukan"
        {...layout}
        card={(referral) => (
          <UnfoldingCard
            title={nameOf(referral)}
            line={`${formatTanggal(referral.tanggal_rujukan, { year: undefined })} • ${referral.pihak_rujukan}`}
          >
            <p className="text-muted">{referral.Siswa?.Kelas?.nama_kelas ?? '-'}</p>
            <p>
              <span className="text-muted">Kasus:</span> {referral.KasusBK?.judul ?? '-'}
            </p>
            <p>
              <span className="text-muted">Alasan:</span> {referral.alasan_rujukan}
            </p>
            {referral.progres_terakhir && (
              <p>
                <span className="text-muted">Progres:</span> {referral.progres_terakhir}
              </p>
            )}
          </UnfoldingCard>
        )}
        actions={actions}
        toolbarLeft={
          <>
            <DebouncedSearchInput
              placeholder="Cari siswa atau pihak..."
              value={filter.search}
              onChange={(search) => narrow({ search })}
            />
            {may.restore && (
              <Filters count={Number(!!filter.show_deleted)} onClear={() => narrow({ show_deleted: undefined })}>
                <Checkbox
                  label="Terhapus"
                  checked={!!filter.show_deleted}
                  onChange={(isOn) => narrow({ show_deleted: isOn || undefined })}
                />
              </Filters>
            )}
          </>
        }
        toolbarRight={
          <>
            <ListTools tools={[columnsTool]} />
            {onAdd && <AddButton name="Rujukan" onClick={onAdd} />}
          </>
        }
        emptyMessage={<NoRows name="rujukan" icon={LifeBuoy} onClear={isNarrowed && clear} onAdd={onAdd} />}
        {...paging}
      />
      <OnDemand>
        {dialog?.historyOf ? (
          <HistoryDialog siswaId={dialog.historyOf} onClose={close} />
        ) : (
          dialog && <RujukanForm record={dialog.record} onClose={close} />
        )}
      </OnDemand>
    </Card>
  )
}

/**
 * `render` receives the value under the column's key, here the related case or the date. A
 * referral without its case shows a dash.
 */
const columns: TableColumn<Rujukan>[] = [
  ...studentColumns,
  { key: 'KasusBK', label: 'Kasus', ...note, render: (kasus) => kasus?.judul ?? '-' },
  { key: 'pihak_rujukan', label: 'Pihak Rujukan', ...note },
  { key: 'tanggal_rujukan', label: 'Tanggal', render: (day) => formatTanggal(day) },
  { key: 'alasan_rujukan', label: 'Alasan', isExtra: true, ...note },
  { key: 'progres_terakhir', label: 'Progres Terakhir', ...note },
]
