import type { UseQueryResult } from '@tanstack/react-query'
import { UserRound } from 'lucide-react'
import { useMemo, type ReactNode } from 'react'

import { pageOf } from '@/core/records'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { Filters } from '@/ui/data/Filters'
import { RowActions } from '@/ui/data/RowActions'
import { Table } from '@/ui/data/Table'
import type { useListFilter } from '@/ui/data/useListFilter'
import { Badge } from '@/ui/feedback/Badge'

import { categoryOptions, firstFilter, type RowFilter } from './rowFilter'
import {
  categoryLabels,
  compareRombelNames,
  EMPTY_VALUE,
  formatDiffValue,
  GRADE_GROUPS,
  rombelOf,
  schoolIdOf,
  type Comparison,
  type DapodikComparisonRow as Row,
} from './rules'

type Props = {
  query: UseQueryResult<Comparison>
  filtered: Row[]
  list: ReturnType<typeof useListFilter<RowFilter>>
  selection: { selectedRowKeys?: string[]; onSelectedRowKeysChange?: (ids: string[]) => void }
  tools: ReactNode
  bulkActions: ReactNode
  onOpen: (siswaId?: string) => void
}

const choices = (all: string, names: string[]) => [
  { value: '', label: all },
  ...names.map((name) => ({ value: name, label: name })),
]

export function ComparisonTable({ query, filtered, list, selection, tools, bulkActions, onOpen }: Props) {
  const { filter, narrow, clear, paging } = list
  const rows = query.data?.rows
  const classes = useMemo(() => [...new Set(rows?.map(rombelOf))].sort(compareRombelNames), [rows])
  return (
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
          <Filters
            count={[filter.category !== firstFilter.category, filter.tingkat, filter.rombel].filter(Boolean).length}
            onClear={clear}
          >
            <Select
              aria-label="Kategori selisih"
              className="lg:w-44"
              options={categoryOptions}
              value={filter.category}
              onChange={(category) => narrow({ category })}
            />
            <Select
              aria-label="Tingkat"
              className="lg:w-44"
              options={choices('Semua Tingkat', GRADE_GROUPS)}
              value={filter.tingkat}
              onChange={(tingkat) => narrow({ tingkat })}
            />
            <Select
              aria-label="Rombel"
              className="lg:w-44"
              options={choices('Semua Rombel', classes)}
              value={filter.rombel}
              onChange={(rombel) => narrow({ rombel })}
            />
          </Filters>
        </>
      }
      columns={[
        { key: 'nama', label: 'Nama Siswa', render: (nama) => <span className="font-medium">{nama}</span> },
        { key: 'nisn', label: 'NISN', render: (nisn) => nisn || '-' },
        { key: 'rombel', label: 'Rombel', render: (_, row) => rombelOf(row) },
        { key: 'diffs', label: 'Hasil (Kelvora → Dapodik)', render: (_, row) => <Finding row={row} /> },
      ]}
      card={(row) => (
        <div className="min-w-0">
          <p className="font-medium">{row.nama}</p>
          <p className="text-sm text-muted">
            {rombelOf(row)} • {row.nisn || '-'}
          </p>
          <Finding row={row} />
        </div>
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
  )
}

function Finding({ row: { status = '', diffs = [] } }: { row: Row }) {
  if (status === 'MATCH') return <span className="text-muted">{categoryLabels.MATCH}</span>
  if (!diffs.length)
    return <Badge variant={status === 'KELVORA_ONLY' ? 'danger' : 'info'}>{categoryLabels[status] ?? status}</Badge>
  return diffs.map(({ field, label, kelvora, dapodik }) => (
    <p key={field} className="text-sm">
      <span className="font-medium text-warning-ink">{label}:</span> <Value shown={formatDiffValue(field, kelvora)} /> →{' '}
      <Value shown={formatDiffValue(field, dapodik)} />
    </p>
  ))
}

const Value = ({ shown }: { shown: string }) => (shown === EMPTY_VALUE ? <i className="text-muted">{shown}</i> : shown)
