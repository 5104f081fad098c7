/*
 * A tabbed view puts a progress table of interns beside a separately loaded list of visits. The
 * table's rows pass through a fixed chain: placements are fetched, reduced by currentPerStudent,
 * narrowed by search and class, then by the selected figure, and finally paged. The figures above
 * the table count the rows before that last narrowing. The column definitions, the figures and the
 * phone cards share the same small counting functions, so their numbers agree.
 */
import { lazy, useState } from 'react'
import { z } from 'zod'

import { formatHariTanggal } from '@/core/dates'
import { getTenantToday } from '@/core/time'
import { PklStatusBadge } from '@/internship/PklStatusBadge'
import { Intern } from '@/internship/placements/placementRows'
import { usePlacements } from '@/internship/placements/queries'
import {
  currentPerStudent,
  shownStatusOf,
  type Penempatan,
  attendedDays,
  classNameOf,
  internOf,
  studentNameOf,
  matchesSearch,
} from '@/internship/placements/rules'
import { usePagedRows, usePklViewer, usePlacementScope } from '@/internship/scope'
import { HubBentoGrid, HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { LabelledSelect } from '@/ui/controls/LabelledSelect'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { MoreFilters } from '@/ui/data/MoreFilters'
import { RowCard } from '@/ui/data/RowCard'
import { Table, type TableColumn } from '@/ui/data/Table'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

import { choicesOf, latestDay } from './rules'

/**
 * Loaded on demand: the visits when their tab is opened, the detail dialog when a row is.
 */
const KunjunganPklView = lazy(() => import('@/internship/visits/KunjunganPklView'))
const SiswaBimbinganDetailModal = lazy(() => import('@/internship/supervisor/SiswaBimbinganDetailModal'))

/**
 * Limits the length of what is typed. The messages are shown to the user in place of the table's
 * rows.
 */
const monitoringSearchSchema = z.object({
  searchTerm: z.string().max(100, 'Kata kunci pencarian paling panjang 100 karakter').optional(),
  filterClass: z.string().max(50, 'Nama kelas paling panjang 50 karakter').optional(),
})

/**
 * The const assertion keeps the ids as literals, from which the tab state below takes its type.
 */
const tabs = [
  { id: 'siswa', label: 'Kemajuan Siswa' },
  { id: 'kunjungan', label: 'Kunjungan' },
] as const

/** How far each intern has come, and who has been visited. */
export default function MonitoringPklSection({ hideLayout }: { hideLayout?: boolean }) {
  const [tab, setTab] = useState<(typeof tabs)[number]['id']>('siswa')
  // Only the selected tab is mounted, so going to the visits and back resets the search text,
  // class and figure held by InternProgress.
  const content = (
    <div className="grid grid-cols-1 gap-3">
      <TabSwitcher
        aria-label="Tampilan monitoring"
        className="max-lg:mx-gutter max-lg:mt-2"
        options={tabs}
        activeTab={tab}
        onChange={setTab}
      />
      <OnDemand text="Memuat kunjungan...">{tab === 'siswa' ? <InternProgress /> : <KunjunganPklView />}</OnDemand>
    </div>
  )
  // With hideLayout the caller supplies the page frame; otherwise the section brings its own title
  // and layout.
  return hideLayout ? content : <AcademicPageLayout title="Monitoring PKL">{content}</AcademicPageLayout>
}

/**
 * Counts attendance days, not interns. A day whose flag is missing or null counts as unverified
 * too.
 */
const unverified = ({ AbsensiPkl }: Penempatan) => AbsensiPkl.filter(({ is_verified }) => !is_verified).length
const visits = ({ kunjungan_json }: Penempatan) => kunjungan_json.length

/**
 * Builds a numeric column in which one function both sorts and renders, so the order always
 * matches the figures shown. The key type demands a leading underscore, the mark these columns use
 * for values computed from the row.
 */
const counted = (key: `_${string}`, label: string, count: (row: Penempatan) => number): TableColumn<Penempatan> => ({
  key,
  label,
  align: 'right',
  className: 'whitespace-normal',
  sortable: true,
  sortValue: count,
  render: (_: unknown, row: Penempatan) => count(row),
})

/**
 * None of these keys is read from the row directly: each column has its own render, and a sortable
 * one also needs sortValue.
 */
const columns: TableColumn<Penempatan>[] = [
  {
    key: '_siswa',
    label: 'Siswa PKL',
    sortable: true,
    sortValue: studentNameOf,
    className: 'w-1/3 max-w-0 truncate',
    render: (_, row) => <Intern row={row} />,
  },
  {
    key: '_mitra',
    label: 'Mitra',
    className: 'max-w-40 truncate',
    // Long names are cut off by the cell, so the title offers the full one on hover. It takes
    // undefined but not null, hence the fallback.
    render: (_, { Mitra }) => <span title={Mitra?.nama ?? undefined}>{Mitra?.nama}</span>,
  },
  { key: '_status', label: 'Status', render: (_, row) => <PklStatusBadge status={shownStatusOf(row)} /> },
  { key: '_terakhir', label: 'Presensi Terakhir', render: (_, row) => formatHariTanggal(latestDay(row)?.tanggal) },
  counted('_hadir', 'Hadir', attendedDays),
  counted('_pending', 'Belum Diverifikasi', unverified),
  counted('_kunjungan', 'Kunjungan', visits),
]

/**
 * Each key is at once the cell's title, its id and the value stored when it is selected, so
 * renaming one changes all three. The groups overlap: an active intern with 3 unverified days and
 * no visits counts in three of them. The last one tests the stored status, while the first two
 * test the status as shown.
 */
const figures: Record<string, (row: Penempatan) => boolean> = {
  'Aktif Praktik': (row) => shownStatusOf(row) === 'AKTIF',
  'Periode Berakhir': (row) => shownStatusOf(row) === 'PERIODE_BERAKHIR',
  'Menunggu Verifikasi': (row) => unverified(row) > 0,
  'Belum Dikunjungi': (row) => row.status === 'AKTIF' && !visits(row),
}

function InternProgress() {
  const viewer = usePklViewer()
  // Undefined for viewers who may see others, which leaves the query unrestricted by teacher;
  // everyone else is held to their own id.
  const guruId = viewer.seesOthers ? undefined : viewer.guruId
  const sent = usePlacementScope({ guruId }, ['kelas_id'])
  // With a teacher id the attendance variant is requested, without one the list variant.
  const query = usePlacements(guruId ? 'attendance' : 'list', sent.scope, sent.isKnown)
  const [searchTerm, setSearch] = useState('')
  const [filterClass, setClass] = useState('ALL')
  // Must be a key of figures or undefined. The non-null assertion further down relies on it, and
  // holds because the only setter takes its titles from that object.
  const [figure, showOnly] = useState<string>()
  // Keeps the row as it was when clicked, so the dialog stays open even if a filter or refetch
  // drops that row from the table.
  const [detail, openDetail] = useState<Penempatan>()
  // The first problem's message, or undefined when the input is valid. A search of 101 characters
  // is refused, one of 100 is not.
  const refusal = monitoringSearchSchema.safeParse({ searchTerm, filterClass }).error?.issues[0]?.message
  // The class choices are drawn from this list rather than the filtered one, so picking a class
  // does not remove the others from the select.
  const all = currentPerStudent(query.data ?? [], getTenantToday())
  // A refusal rejects every row, so the table is empty and the figures read 0. The class test
  // passes if the filter equals the row's class or ALL: for a row in class A, the filters A and
  // ALL pass and B does not.
  const found = all.filter(
    (row) => !refusal && matchesSearch(row, searchTerm) && [classNameOf(row), 'ALL'].includes(filterClass),
  )
  // The figure is applied last and only to the table. With 12 rows found and 5 unvisited,
  // selecting the unvisited leaves 5 rows while the other cells still count among the 12.
  const paging = usePagedRows(query, figure ? found.filter(figures[figure]!) : found)
  return (
    <>
      <HubCard noPadding>
        <HubBentoGrid
          columns={4}
          cells={Object.entries(figures).map(([title, isCounted]) => ({
            id: title,
            title,
            value: query.data ? `${found.filter(isCounted).length} Siswa` : '–',
            isActive: title === figure,
            // A second click on the active cell lifts the restriction.
            onClick: () => showOnly(title === figure ? undefined : title),
          }))}
        />
      </HubCard>
      <Card>
        <Table
          {...paging}
          name="Siswa PKL"
          columns={columns}
          emptyMessage={refusal ?? 'Tidak ada siswa PKL yang sesuai'}
          card={(row) => (
            <RowCard
              title={studentNameOf(row)}
              badge={
                !['AKTIF', 'SELESAI'].includes(shownStatusOf(row)) && <PklStatusBadge status={shownStatusOf(row)} />
              }
              onOpen={() => openDetail(row)}
            >
              <p className="truncate">
                {shownStatusOf(row) === 'SELESAI' && 'Selesai • '}
                {attendedDays(row)} hari hadir • {visits(row)} kunjungan • {row.Mitra?.nama}
              </p>
            </RowCard>
          )}
          onRowClick={openDetail}
          toolbarLeft={
            <>
              <DebouncedSearchInput placeholder="Cari siswa atau mitra..." value={searchTerm} onChange={setSearch} />
              <MoreFilters
                count={sent.count + Number(filterClass !== 'ALL')}
                onClear={() => {
                  // Clears what the filter badge counts, namely the scope fields plus one for a
                  // class other than ALL. The search text and the selected figure stay.
                  sent.clear()
                  // The class lives in this component's own state, so clearing the scope does not
                  // reach it.
                  setClass('ALL')
                }}
              >
                {sent.fields}
                <LabelledSelect
                  label="Kelas"
                  options={choicesOf('Semua kelas', all.map(classNameOf))}
                  value={filterClass}
                  onChange={setClass}
                />
              </MoreFilters>
            </>
          }
          actions={(row) => (
            <AppButton
              variant="ghost"
              size="sm"
              className="max-md:hidden"
              aria-label={`Jurnal ${studentNameOf(row)}`}
              onClick={() => openDetail(row)}
            >
              Jurnal
            </AppButton>
          )}
        />
      </Card>
      {detail && (
        <OnDemand>
          <SiswaBimbinganDetailModal
            penempatanId={detail.id}
            intern={internOf(detail)}
            onClose={() => openDetail(undefined)}
          />
        </OnDemand>
      )}
    </>
  )
}
