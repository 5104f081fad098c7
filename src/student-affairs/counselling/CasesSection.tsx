/*
 * Lists counselling cases page by page and opens the dialogs that work on them. The filter feeds
 * the query, the query fills the table, and a row's actions either set the dialog state or, for
 * reopening, ask for confirmation first. One state holds the dialog, so two of these can't be open
 * together, and closing sets it back to undefined. What a row offers depends on the user's rights,
 * on whether it is deleted and on its status.
 */
import { CircleCheck, ClipboardList, Eye, Pencil, RotateCcw } from 'lucide-react'
import { lazy, useState } from 'react'

import { formatTanggal } from '@/core/dates'
import { OPEN } from '@/student-affairs/rules'
import { studentColumns } from '@/student-affairs/studentColumns'
import { Select } from '@/ui/controls/Select'
import { AddButton } from '@/ui/data/AddButton'
import { ListTools } from '@/ui/data/ListTools'
import { RowActions } from '@/ui/data/RowActions'
import { RowCard } from '@/ui/data/RowCard'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useColumns } from '@/ui/data/useColumns'
import { useListFilter } from '@/ui/data/useListFilter'
import { useSortedPages } from '@/ui/data/useSortedPages'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { bpbkQueries } from './queries'
import {
  CASE_STATUS_LABELS,
  type KasusBK,
  type Visibility,
  VISIBILITY_LABELS,
  choicesOf,
  getPrioritasColor,
  getStatusColor,
  getVisibilityColor,
} from './rules'
import { Code, ListFilters, nameOf, noNarrowing, useRecordActions } from './SectionParts'
import { useReopenCase } from './writes'

/**
 * Loaded when first rendered, so that the list doesn't wait for the code of its dialogs.
 */
const CaseClosingForm = lazy(() => import('./CaseClosingForm'))
const CaseDetailModal = lazy(() => import('./CaseDetailModal'))
const CaseFormModal = lazy(() => import('./CaseFormModal'))

/**
 * OPEN comes before the statuses taken from the labels; the empty value is the choice without a
 * status filter.
 */
const states = [{ value: OPEN, label: 'Aktif' }, { value: '', label: 'Semua Status' }, ...choicesOf(CASE_STATUS_LABELS)]

/** The cases that the school lets this user see. */
export default function CasesSection() {
  const { may, remove, restore } = useRecordActions('KasusBK', 'Kasus')
  // Those who manage cases begin with the open ones, others without a status filter.
  const narrowing = useListFilter({ ...noNarrowing, status: may.manage ? OPEN : '' })
  const { filter, narrow, paging } = narrowing
  const { list, sorting } = useSortedPages(bpbkQueries.cases, filter)
  // A form without a record opens a new case. The union makes the type checker demand a record for
  // detail and close, which have nothing to work on without one.
  const [dialog, open] = useState<{ mode: 'form'; record?: KasusBK } | { mode: 'detail' | 'close'; record: KasusBK }>()
  const close = () => open(undefined)
  // caseColumns is handed over uncalled, because the hook supplies hasAll, on which the marking of
  // priority and status depends.
  const { layout, columnsTool } = useColumns(caseColumns)
  // Just run is kept from the hook: the menu calls it with the case, whose title then goes into
  // the question.
  const reopen = useRowAction(useReopenCase(), ({ judul }: KasusBK) => ({
    title: 'Buka Kembali Kasus',
    description: `Kasus "${judul}" akan didampingi kembali.`,
    confirmText: 'Buka Kembali',
    style: 'info',
  })).run

  // A deleted case can be looked at and restored, nothing else. For the rest, an entry that needs
  // the right to manage turns into false without it, so the list keeps its order but can have
  // gaps.
  function actions(record: KasusBK) {
    const detail = {
      label: 'Detail',
      hint: 'Lihat Rincian & Modul Terhubung',
      icon: Eye,
      isOnCard: true,
      onClick: () => open({ mode: 'detail', record }),
    }
    if (record.isDeleted) return [detail, restore(record)]
    // One place in the menu serves both directions: a SELESAI case can be reopened, a case in
    // another status closed. Closing goes through its own form, reopening through a confirmation.
    const turn =
      record.status === 'SELESAI'
        ? { label: 'Buka Kembali Kasus', icon: RotateCcw, onClick: () => reopen(record) }
        : { label: 'Tutup Kasus (Selesaikan)', icon: CircleCheck, onClick: () => open({ mode: 'close', record }) }
    const edit = { label: 'Edit Kasus', icon: Pencil, onClick: () => open({ mode: 'form', record }) }
    return [detail, may.manage && edit, may.manage && turn, remove(record)]
  }
  return (
    <Card>
      <Table
        name="Daftar Kasus Siswa"
        data={list}
        {...layout}
        card={(record) => <CaseCard record={record} onOpen={() => open({ mode: 'detail', record })} />}
        actions={(record) => <RowActions name={nameOf(record)} actions={actions(record)} />}
        toolbarLeft={
          <ListFilters list={narrowing}>
            <Select
              aria-label="Status kasus"
              className="lg:w-40"
              options={states}
              value={filter.status}
              onChange={(status) => narrow({ status })}
            />
          </ListFilters>
        }
        toolbarRight={
          <>
            <ListTools tools={[columnsTool]} />
            {may.manage && <AddButton name="Kasus" onClick={() => open({ mode: 'form' })} />}
          </>
        }
        emptyMessage={<Notice icon={ClipboardList} title="Tidak ada catatan kasus BK yang ditemukan." />}
        {...paging}
        {...sorting}
      />
      <OnDemand>
        {dialog?.mode === 'form' && <CaseFormModal record={dialog.record} onClose={close} />}
        {dialog?.mode === 'detail' && <CaseDetailModal record={dialog.record} onClose={close} />}
        {dialog?.mode === 'close' && <CaseClosingForm record={dialog.record} onClose={close} />}
      </OnDemand>
    </Card>
  )
}

/**
 * The card spells out just the exceptions: a badge for TINGGI and the word Selesai for a finished
 * case. A SEDANG case in PROSES shows its name and title alone.
 */
const CaseCard = ({ record, onOpen }: { record: KasusBK; onOpen: () => void }) => (
  <RowCard
    title={nameOf(record)}
    badge={record.prioritas === 'TINGGI' && <Badge variant={getPrioritasColor('TINGGI')}>TINGGI</Badge>}
    onOpen={onOpen}
  >
    <p className="line-clamp-1">
      {record.status === 'SELESAI' && 'Selesai • '}
      {record.judul}
    </p>
  </RowCard>
)

/** The form tells who that is. */
const visibility = (code: Visibility) => (
  <Badge variant={getVisibilityColor(code)}>{VISIBILITY_LABELS[code]?.replace(/ \(.*/, '') ?? code}</Badge>
)

/** Most cases are neither urgent nor with somebody else. */
const caseColumns = (hasAll: boolean): TableColumn<KasusBK>[] => [
  {
    key: 'tanggal_kasus',
    label: 'Tanggal',
    className: 'w-28 min-w-28!',
    sortable: true,
    // Two digits keep the days aligned, 05 above 15.
    render: (day) => formatTanggal(day, { day: '2-digit' }),
  },
  ...studentColumns,
  {
    key: 'judul',
    label: 'Kasus BK',
    className: 'w-full max-w-0 min-w-44 truncate',
    // The cell truncates a long title, so the tooltip carries title and description in full.
    // filter(Boolean) drops an empty description, which gives 'Membolos' and not 'Membolos: '.
    render: (judul, { keterangan }) => <span title={[judul, keterangan].filter(Boolean).join(': ')}>{judul}</span>,
  },
  { key: 'kategori', label: 'Kategori', isExtra: true, render: (code) => <Badge>{code}</Badge> },
  {
    key: 'prioritas',
    label: 'Prioritas',
    sortable: true,
    // TINGGI is marked in either layout. SEDANG is marked when hasAll is true and passed on
    // unmarked when it is false.
    render: (code) => <Code isMarked={hasAll || code === 'TINGGI'} variant={getPrioritasColor(code)} code={code} />,
  },
  {
    key: 'status',
    label: 'Status',
    sortable: true,
    // RUJUKAN is the exception here, as TINGGI is for priority; TERBUKA is marked just when hasAll
    // is true.
    render: (code) => <Code isMarked={hasAll || code === 'RUJUKAN'} variant={getStatusColor(code)} code={code} />,
  },
  { key: 'visibility', label: 'Privasi', isExtra: true, render: visibility },
]
