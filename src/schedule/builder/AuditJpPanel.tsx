/*
 * Shows in a dialog how many hours of each teaching assignment are already in the timetable. The
 * figures arrive finished in `audit`; the panel filters the items by text and status, cuts out one
 * page and hands the rows to the table. Search, status and page live in one state, because a new
 * filter must also reset the page. From a row, an item is passed to `onPlot` and the dialog
 * closes.
 */
import { memo, useState } from 'react'

import { mentions } from '@/core/search'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { Pagination } from '@/ui/data/Pagination'
import { Tabular, type TabularColumn } from '@/ui/data/Tabular'
import { Modal } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { Progress } from '@/ui/feedback/Progress'

import type { JpAuditItem, JpAuditResult } from './rules'

type Status = JpAuditItem['status']
/**
 * `onPlot` gets the whole item, so the caller knows the teacher, subject and class to open.
 */
type Props = { audit: JpAuditResult; onPlot: (item: JpAuditItem) => void; onClose: () => void }

/**
 * Rows a page. Page 2 takes `slice(25, 50)`, the 26th to the 50th item, and 60 items make 3 pages.
 */
const PAGE = 25

/**
 * `satisfies` makes a new status a type error until it has a colour. Too many hours look the same
 * as complete, since nothing is lacking.
 */
const placedColours = {
  UNSCHEDULED: 'text-danger-ink',
  PARTIAL: 'text-warning-ink',
  COMPLETE: 'text-success-ink',
  OVERALLOCATED: 'text-success-ink',
} satisfies Record<Status, string>

/**
 * An empty text, `false` or nothing is returned as it is, and React draws none of them, so callers
 * can pass a condition directly. A number is not accepted, because a 0 would be drawn.
 */
const Below = ({ children }: { children?: string | false }) =>
  children && <p className="text-xs font-normal text-muted">{children}</p>

/**
 * These columns need nothing from the props, so they are built once, outside the component. The
 * column with the button depends on callbacks and is added while rendering.
 */
const facts: TabularColumn<JpAuditItem>[] = [
  {
    key: 'guru',
    label: 'Guru',
    className: 'min-w-44 font-medium',
    // Without a number the `&&` gives an empty value, and the line with `NIP.` disappears.
    render: ({ guruNama, guruNip }) => (
      <>
        {guruNama}
        <Below>{guruNip && `NIP. ${guruNip}`}</Below>
      </>
    ),
  },
  {
    key: 'mapel',
    label: 'Mata Pelajaran',
    className: 'min-w-44',
    render: ({ mapelNama, mapelKode }) => (
      <>
        {mapelNama}
        <Below>{mapelKode}</Below>
      </>
    ),
  },
  {
    key: 'kelas',
    label: 'Kelas',
    className: 'whitespace-nowrap',
    // `!!` turns a grade of 0 into `false`, so that no stray 0 appears under the class.
    render: ({ kelasNama, jurusanKode, tingkat }) => (
      <>
        {kelasNama} {jurusanKode && <Badge>{jurusanKode}</Badge>}
        <Below>{!!tingkat && `Tingkat ${tingkat}`}</Below>
      </>
    ),
  },
  {
    key: 'jp',
    label: 'Terpasang',
    className: 'whitespace-nowrap',
    // The missing hours are named only above zero, so a complete assignment has no second line.
    render: ({ placedJp, targetJp, remainingJp, status }) => (
      <>
        <b className={placedColours[status]}>{placedJp}</b> / {targetJp} JP
        <Below>{remainingJp > 0 && `Kurang ${remainingJp} JP`}</Below>
      </>
    ),
  },
  {
    key: 'status',
    label: 'Status',
    // Picks the badge by status from a small table. `OVERALLOCATED` has none, so its cell stays
    // blank, although the filter can still select it.
    render: ({ status, remainingJp }) =>
      ({
        UNSCHEDULED: <Badge variant="danger">0 JP (Kosong)</Badge>,
        PARTIAL: <Badge variant="warning">{`Kurang ${remainingJp} JP`}</Badge>,
        COMPLETE: <Badge variant="success">Lengkap</Badge>,
        OVERALLOCATED: null,
      })[status],
  },
]

/** Every assignment with the hours that it has in the timetable. */
export const AuditJpPanel = memo(function AuditJpPanel({ audit, onPlot, onClose }: Props) {
  // An empty status means any status. Each change writes the whole object, because `setFilter`
  // replaces it and does not merge.
  const [{ search, status, page }, setFilter] = useState({ search: '', status: '' as Status | '', page: 1 })
  // Filtering comes before paging, so a search covers the items of other pages too, and the page
  // count follows from what is found.
  const items = audit.items.filter(
    (item) => (!status || item.status === status) && mentions(search, item.guruNama, item.mapelNama, item.kelasNama),
  )
  // Defined inside the component because its button calls `onPlot` and `onClose`.
  const plot: TabularColumn<JpAuditItem> = {
    key: 'plot',
    label: 'Aksi',
    align: 'right',
    // An assignment without any hours gets the stronger button, as it has the most left to do.
    render: (item) => (
      <AppButton
        size="sm"
        variant={item.status === 'UNSCHEDULED' ? 'primary' : 'outline'}
        title={`Buka grid jadwal untuk mem-plot ${item.mapelNama} (${item.kelasNama})`}
        onClick={() => {
          // The item is handed over first, while the dialog is still open; closing it then
          // uncovers the grid.
          onPlot(item)
          onClose()
        }}
      >
        Plot ke Grid
      </AppButton>
    ),
  }
  // The total and the counts in the status options come from `audit`, so they stay the same while
  // the table is filtered. Search and status return to page 1: someone on page 3 would otherwise
  // see an empty table once the matches fit on one page.
  return (
    <Modal title="Audit Alokasi JP" size="5xl" onClose={onClose}>
      <p>
        <b>{audit.completionPercentage}%</b> terpasang: {audit.overallPlacedJp} dari {audit.overallTargetJp} JP, sisa{' '}
        {audit.overallRemainingJp} JP
      </p>
      <Progress aria-label="JP terpasang" className="mt-1" value={audit.completionPercentage} />
      <div className="my-3 flex flex-wrap gap-2">
        <DebouncedSearchInput
          placeholder="Cari guru, mapel, kelas..."
          value={search}
          onImmediateChange={(text) => setFilter({ search: text, status, page: 1 })}
        />
        <Select<Status | ''>
          aria-label="Status alokasi"
          className="lg:w-60"
          value={status}
          onChange={(next) => setFilter({ search, status: next, page: 1 })}
          options={[
            { value: '', label: `Semua penugasan (${audit.totalAssignments})` },
            { value: 'UNSCHEDULED', label: `Belum terjadwal (${audit.unscheduledCount})` },
            { value: 'PARTIAL', label: `Kurang jam (${audit.partialCount})` },
            { value: 'OVERALLOCATED', label: `Kelebihan jam (${audit.overallocatedCount})` },
            { value: 'COMPLETE', label: `Sudah lengkap (${audit.completeCount})` },
          ]}
        />
      </div>
      <Tabular
        compact
        columns={[...facts, plot]}
        data={items.slice((page - 1) * PAGE, page * PAGE)}
        emptyMessage="Tidak ada penugasan yang sesuai."
      />
      <Pagination
        total={items.length}
        currentPage={page}
        totalPages={Math.ceil(items.length / PAGE)}
        onPageChange={(next) => setFilter({ search, status, page: next })}
      />
    </Modal>
  )
})
