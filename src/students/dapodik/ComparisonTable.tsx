/*
 * Shows the compared students as a table, or as cards, with search, filters and the findings of
 * each row. Filtering happens outside: the caller passes the narrowed rows next to the query, and
 * this component only cuts out the current page. The controls report to the shared list state,
 * whose new filter then comes back through the caller. The query's full rows serve to offer the
 * classes and to tell whether data has arrived.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { UserRound } from 'lucide-react'
import { useMemo, type ReactNode } from 'react'

import { useJenjang } from '@/academic/state'
import { useIsMobile } from '@/core/breakpoints'
import { pageOf } from '@/core/records'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { MoreFilters } from '@/ui/data/MoreFilters'
import { RowActions } from '@/ui/data/RowActions'
import { Table } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import type { useListFilter } from '@/ui/data/useListFilter'
import { Badge } from '@/ui/feedback/Badge'
import { Card } from '@/ui/frame/Page'

import { categoryOptions, firstFilter, type RowFilter } from './rowFilter'
import {
  categoryLabels,
  compareRombelNames,
  EMPTY_VALUE,
  formatDiffValue,
  gradeGroupsAt,
  rombelOf,
  schoolIdOf,
  type Comparison,
  type DapodikComparisonRow as Row,
} from './rules'

type Props = {
  query: UseQueryResult<Comparison>
  /**
   * Must come from the same rows as `query` and already reflect `list.filter`, since only paging
   * is applied here.
   */
  filtered: Row[]
  list: ReturnType<typeof useListFilter<RowFilter>>
  selection: { selectedRowKeys?: string[]; onSelectedRowKeysChange?: (ids: string[]) => void }
  tools: ReactNode
  bulkActions: ReactNode
  onOpen: (siswaId?: string) => void
}

/**
 * The empty value stands for no narrowing, which is also why the count of active filters can
 * simply test for truth.
 */
const choices = (all: string, names: string[]) => [
  { value: '', label: all },
  ...names.map((name) => ({ value: name, label: name })),
]

export function ComparisonTable({ query, filtered, list, selection, tools, bulkActions, onOpen }: Props) {
  const { filter, narrow, clear, paging } = list
  const rows = query.data?.rows
  // Taken from all rows, not the filtered ones, so choosing one class does not remove the others
  // from the select. Before the data arrives the set is empty.
  const classes = useMemo(() => [...new Set(rows?.map(rombelOf))].sort(compareRombelNames), [rows])
  const isMobile = useIsMobile()
  const { tingkatList } = useJenjang()
  // Built once and placed in one of two spots: in the toolbar on wide screens, within the further
  // filters on mobile. There it adds to the count of active filters, but only when it differs from
  // the first filter, as a category is always chosen.
  const category = (
    <Select
      aria-label="Kategori selisih"
      className="lg:w-52"
      options={categoryOptions}
      value={filter.category}
      onChange={(chosen) => narrow({ category: chosen })}
    />
  )
  // The page stays undefined until the query has rows, so the table can tell loading from a filter
  // that finds nothing. A profile can be opened only from rows that have a school id, since
  // students known to Dapodik alone may have none to open.
  return (
    <Card>
      <Table<Row>
        name="perbandingan Dapodik"
        data={{ ...query, data: rows && pageOf<Row>(filter)(filtered) }}
        {...paging}
        {...selection}
        bulkActions={bulkActions}
        emptyMessage="Tidak ada siswa pada kategori dan filter ini."
        toolbarRight={tools}
        toolbarLeft={
          <>
            <DebouncedSearchInput
              placeholder="Cari nama, NISN, NIK..."
              value={filter.search}
              onChange={(search) => narrow({ search })}
            />
            {!isMobile && category}
            <MoreFilters
              count={
                [isMobile && filter.category !== firstFilter.category, filter.tingkat, filter.rombel].filter(Boolean)
                  .length
              }
              onClear={clear}
            >
              {isMobile && category}
              <Select
                aria-label="Tingkat"
                options={choices('Semua Tingkat', gradeGroupsAt(tingkatList))}
                value={filter.tingkat}
                onChange={(tingkat) => narrow({ tingkat })}
              />
              <Select
                aria-label="Rombel"
                options={choices('Semua Rombel', classes)}
                value={filter.rombel}
                onChange={(rombel) => narrow({ rombel })}
              />
            </MoreFilters>
          </>
        }
        columns={[
          { key: 'nama', label: 'Nama Siswa', render: (nama) => <span className="font-medium">{nama}</span> },
          { key: 'nisn', label: 'NISN', render: (nisn) => nisn || '-' },
          { key: 'rombel', label: 'Rombel', render: (_, row) => rombelOf(row) },
          { key: 'diffs', label: 'Hasil (Kelvora → Dapodik)', render: (_, row) => <Finding row={row} /> },
        ]}
        card={(row) => (
          <UnfoldingCard title={row.nama ?? '-'} line={<Finding row={row} />}>
            <span className="text-muted">
              {rombelOf(row)} • NISN: {row.nisn || '-'}
            </span>
          </UnfoldingCard>
        )}
        actions={(row) => (
          <RowActions
            name={row.nama ?? ''}
            actions={[
              !!schoolIdOf(row) && { label: 'Lihat Profil', icon: UserRound, onClick: () => onOpen(schoolIdOf(row)) },
            ]}
          />
        )}
      />
    </Card>
  )
}

/**
 * Serves both the table column and the card. A missing status or list of differences falls back to
 * an empty one, so an incomplete row still renders.
 */
function Finding({ row: { status = '', diffs = [] } }: { row: Row }) {
  if (status === 'MATCH') return <span className="text-muted">{categoryLabels.MATCH}</span>
  // No differences without a match means there is nothing to set side by side, so the category
  // itself is shown. A status without a label appears under its raw name.
  if (!diffs.length)
    return <Badge variant={status === 'KELVORA_ONLY' ? 'danger' : 'info'}>{categoryLabels[status] ?? status}</Badge>
  // Each difference reads from the school's value to Dapodik's. On large screens every one takes
  // its own line, below that they run on as text, which is what the trailing space is for.
  return diffs.map(({ field, label, kelvora, dapodik }) => (
    <span key={field} className="text-sm lg:block">
      <span className="font-medium text-warning-ink">{label}:</span> <Value shown={formatDiffValue(field, kelvora)} /> →{' '}
      <Value shown={formatDiffValue(field, dapodik)} />{' '}
    </span>
  ))
}

/**
 * Recognises a missing value by its formatted text, so it relies on `formatDiffValue` returning
 * exactly `EMPTY_VALUE` for it.
 */
const Value = ({ shown }: { shown: string }) => (shown === EMPTY_VALUE ? <i className="text-muted">{shown}</i> : shown)
