/*
 * Runs the list of teachers or students around the shared table: filtering, sorting, paging,
 * ticking, exporting and reminding. All rows come in at once, `listedRows` narrows and orders them
 * in the browser, and a slice of the result becomes the page. Ticks are kept by id apart from the
 * filter, so the export can take rows that the list is not showing.
 */
import { useMutation } from '@tanstack/react-query'
import { Download } from 'lucide-react'
import { lazy, useMemo, useState } from 'react'
import toast from 'react-hot-toast'

import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { Filters } from '@/ui/data/Filters'
import { useListFilter } from '@/ui/data/useListFilter'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { listedRows, type ComplianceFilterState, type ComplianceRow } from './rules'
import { StudentComplianceList } from './StudentComplianceList'
import { TeacherComplianceList } from './TeacherComplianceList'

const ComplianceNudgeModal = lazy(() => import('./ComplianceNudgeModal'))

/**
 * The first entry of each is a field of the filter, and the keys of the last are the values it may
 * take. `as const` keeps those names exact, so `filter[name]` is type-checked.
 */
const choices = [
  ['statusFilter', 'Status', { ALL: 'Semua Status', ACTIVE: 'Lengkap', PASSIVE: 'Sebagian', DORMANT: 'Belum Lengkap' }],
  [
    'selectedIssueFilter',
    'Kendala',
    { '': 'Semua Kendala', RFID: 'Kartu RFID', WhatsApp: 'WhatsApp', Akun: 'Akun portal', login: 'Login' },
  ],
] as const

/**
 * Sorted upwards by score, so those who lack the most come first. It is also the yardstick for
 * counting active filters: a field that equals its value here isn't counted.
 */
const blank: ComplianceFilterState = {
  searchTerm: '',
  statusFilter: 'ALL',
  selectedIssueFilter: '',
  sortBy: 'complianceScore',
  sortOrder: 'asc',
}

type Props = {
  whose: 'Guru' | 'Siswa'
  rows: ComplianceRow[]
  tenantId?: string
  /** The band that a figure above counts. */
  status?: string
}

export function PeopleList({ whose, rows, tenantId, status = blank.statusFilter }: Props) {
  // The status goes in as a starting value. The parent remounts this list to apply one again.
  const { filter, narrow, paging } = useListFilter(blank, 25, { statusFilter: status })
  const [ticked, tick] = useState<string[]>([])
  // The row to be reminded, and at the same time what opens the dialog. Its `noWaOrtu` stands in
  // when `noWa` is null or undefined.
  const [reminded, remind] = useState<ComplianceRow>()
  const listed = useMemo(() => listedRows(rows, filter), [rows, filter])
  // Narrowing can leave the page behind the end. On page 2 at 25 a page, a list cut to 10 rows
  // gives 1, so page 1 is shown. An empty list gives 0, which becomes 1.
  const page = Math.min(filter.page, Math.ceil(listed.length / filter.limit) || 1)
  const exporting = useMutation({
    mutationFn: async () => {
      toast('Menyiapkan file laporan kepatuhan...')
      // Loaded only when somebody exports. If loading fails, `onError` reports it like any other
      // failure.
      const { exportComplianceReport } = await import('./exportReport')
      // Ticked people are looked up in `rows`, so a later filter doesn't drop them from the
      // report. With nothing ticked the whole filtered list goes out, not just the visible page.
      await exportComplianceReport(whose, ticked.length ? rows.filter(({ id }) => ticked.includes(id)) : listed)
    },
    onSuccess: () => toast.success('Laporan berhasil diekspor!'),
    onError: () => toast.error('Gagal mengekspor laporan'),
  })
  const List = whose === 'Guru' ? TeacherComplianceList : StudentComplianceList
  return (
    <Card>
      <List
        {...paging}
        data={listed.slice((page - 1) * filter.limit, page * filter.limit)}
        totalItems={listed.length}
        currentPage={page}
        sortBy={filter.sortBy}
        sortOrder={filter.sortOrder}
        onSort={(sortBy, sortOrder) => narrow({ sortBy, sortOrder })}
        selectedRowKeys={ticked}
        onSelectedRowKeysChange={tick}
        onNudge={remind}
        toolbarLeft={
          <>
            <DebouncedSearchInput
              aria-label={`Cari ${whose.toLowerCase()}`}
              placeholder="Cari nama atau nomor..."
              value={filter.searchTerm}
              onChange={(searchTerm) => narrow({ searchTerm })}
            />
            <Filters
              count={choices.filter(([name]) => filter[name] !== blank[name]).length}
              onClear={() => narrow({ statusFilter: blank.statusFilter, selectedIssueFilter: '' })}
            >
              {choices.map(([name, label, labels]) => (
                <div key={name} className="lg:w-38">
                  <Select
                    aria-label={label}
                    options={Object.entries(labels).map(([value, text]) => ({ value, label: text }))}
                    value={filter[name]}
                    onChange={(value) => narrow({ [name]: value })}
                  />
                </div>
              ))}
            </Filters>
          </>
        }
        tools={[
          {
            label: ticked.length ? `Ekspor (${ticked.length})` : 'Ekspor',
            icon: Download,
            isLoading: exporting.isPending,
            onClick: () => exporting.mutate(),
          },
        ]}
      />
      <OnDemand>
        {reminded && (
          <ComplianceNudgeModal
            target={{ ...reminded, noWa: reminded.noWa ?? reminded.noWaOrtu, role: whose.toUpperCase() }}
            tenantId={tenantId}
            onClose={() => remind(undefined)}
          />
        )}
      </OnDemand>
    </Card>
  )
}
