import { CircleCheck, ClipboardList, Eye, Pencil, RotateCcw } from 'lucide-react'
import { lazy, useState } from 'react'

import { formatTanggal } from '@/core/dates'
import { Select } from '@/ui/controls/Select'
import { AddButton } from '@/ui/data/AddButton'
import { RowActions } from '@/ui/data/RowActions'
import { RowCard } from '@/ui/data/RowCard'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { useSortedPages } from '@/ui/data/useSortedPages'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'
import { StudentChip } from '@/ui/people/StudentIdentityChip'

import { OPEN } from './api'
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
import { ListFilters, nameOf, noNarrowing, useRecordActions } from './SectionParts'
import { useReopenCase } from './writes'

const CaseClosingForm = lazy(() => import('./CaseClosingForm'))
const CaseDetailModal = lazy(() => import('./CaseDetailModal'))
const CaseFormModal = lazy(() => import('./CaseFormModal'))

const states = [{ value: OPEN, label: 'Aktif' }, { value: '', label: 'Semua Status' }, ...choicesOf(CASE_STATUS_LABELS)]

/** The cases that the school lets this user see. */
export default function CasesSection() {
  const { may, remove, restore } = useRecordActions('KasusBK', 'Kasus')
  const narrowing = useListFilter({ ...noNarrowing, status: may.manage ? OPEN : '' })
  const { filter, narrow, paging } = narrowing
  const { list, sorting } = useSortedPages(bpbkQueries.cases, filter)
  const [dialog, open] = useState<{ mode: 'form'; record?: KasusBK } | { mode: 'detail' | 'close'; record: KasusBK }>()
  const close = () => open(undefined)
  const reopen = useRowAction(useReopenCase(), ({ judul }: KasusBK) => ({
    title: 'Buka Kembali Kasus',
    description: `Kasus "${judul}" akan didampingi kembali.`,
    confirmText: 'Buka Kembali',
    style: 'info',
  })).run

  function actions(record: KasusBK) {
    const detail = {
      label: 'Detail',
      hint: 'Lihat Rincian & Modul Terhubung',
      icon: Eye,
      isOnCard: true,
      onClick: () => open({ mode: 'detail', record }),
    }
    if (record.deleted_at) return [detail, restore(record)]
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
        columns={columns}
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
        toolbarRight={may.manage && <AddButton name="Kasus" onClick={() => open({ mode: 'form' })} />}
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

const columns: TableColumn<KasusBK>[] = [
  {
    key: 'tanggal_kasus',
    label: 'Tanggal',
    className: 'w-28 min-w-28!',
    sortable: true,
    render: (day) => formatTanggal(day, { day: '2-digit' }),
  },
  { key: 'Siswa', label: 'Siswa', className: 'min-w-64', render: (student) => <StudentChip student={student} /> },
  {
    key: 'judul',
    label: 'Kasus BK',
    className: 'w-full max-w-0 min-w-36 py-1.5',
    render: (judul, { keterangan, kategori }) => (
      <>
        <p className="truncate font-medium" title={judul}>
          {judul}
        </p>
        <p className="truncate text-sm text-muted">
          <Badge>{kategori}</Badge> {keterangan}
        </p>
      </>
    ),
  },
  {
    key: 'prioritas',
    label: 'Prioritas',
    sortable: true,
    render: (code) => <Badge variant={getPrioritasColor(code)}>{code}</Badge>,
  },
  {
    key: 'status',
    label: 'Status',
    sortable: true,
    render: (code) => <Badge variant={getStatusColor(code)}>{code}</Badge>,
  },
  { key: 'visibility', label: 'Privasi', render: visibility },
]
