/*
 * Lists students with their violation and achievement points and opens a student's full profile in
 * a dialog. The page holds the id of the profile shown, which comes from the address or from a
 * click in the roster. The roster keeps its own filter, paging and sorting, and hands an id up
 * through the page's setter. Badges, columns and phone cards all take their points from
 * netPointsOf, so they agree with each other.
 */
import { memo, Suspense, useState } from 'react'
import { useParams } from 'react-router'

import { useKelasOptions } from '@/academic/classes/queries'
import { useIsMobile } from '@/core/breakpoints'
import { useIsReader } from '@/core/rights'
import { readsRecords } from '@/student-affairs/readers'
import { StudentLine } from '@/student-affairs/studentColumns'
import { siswaListQuery } from '@/students/identity/queries'
import { siswaQueries } from '@/students/queries'
import { SiswaDetailView } from '@/students/record/embeds'
import type { Siswa, SiswaFilter } from '@/students/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { Filters } from '@/ui/data/Filters'
import { RowCard } from '@/ui/data/RowCard'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { useSortedPages } from '@/ui/data/useSortedPages'
import { Modal } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { Spinner } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card, Toolbar } from '@/ui/frame/Page'

import { netPointsOf } from './rules'

/** Students with their points, and each one's profile. */
export default function SiswaKasusPage() {
  const { siswaId } = useParams()
  // The id last seen in the address, kept apart from the one shown, so that a change of address
  // can be told from a dialog that was closed.
  const [asked, setAsked] = useState(siswaId)
  const [shown, show] = useState(siswaId)
  // Set during render, so React starts over with the new id before it draws the old profile. With
  // student A in the address, closing empties the shown id while the asked one stays A, and the
  // dialog remains closed. When the address changes to B, the two differ and B opens. Without
  // setting the asked id here, the render would repeat endlessly.
  if (asked !== siswaId) {
    setAsked(siswaId)
    show(siswaId)
  }
  // Closes the dialog only; the address keeps its student.
  const close = () => show(undefined)
  return (
    <AcademicPageLayout
      title="Data Kasus Siswa BP/BK"
      hardeningModuleKey="bpbk_siswa_kasus"
      instruction={guide}
      canView={useIsReader(readsRecords)}
    >
      <Roster onViewSiswaDetail={show} />
      {shown && (
        <Modal title="Profil Lengkap & Linimasa Siswa" size="4xl" onClose={close}>
          <Suspense fallback={<Spinner />}>
            <SiswaDetailView siswaId={shown} canEdit={false} onBack={close} />
          </Suspense>
        </Modal>
      )}
    </AcademicPageLayout>
  )
}

const guide = {
  title: 'Panduan Data Kasus Siswa',
  description: 'Halaman ini menampilkan profil siswa beserta akumulasi poin dan riwayat pembinaan secara detail.',
  items: [
    { text: 'Cari siswa menggunakan nama atau NIS untuk memantau riwayat kasus mereka secara komprehensif.' },
    { text: 'Klik ikon detail pada siswa untuk membuka dialog profil lengkap dan garis waktu konseling.' },
  ],
}

/**
 * Adds to a student whatever netPointsOf reads, so a row can be passed to it as it is.
 */
type Row = Siswa & Parameters<typeof netPointsOf>[0]

const statuses = [
  { value: 'AKTIF', label: 'Aktif' },
  { value: 'KELUAR', label: 'Keluar' },
  { value: 'MUTASI', label: 'Mutasi' },
  { value: 'DO', label: 'Drop Out' },
]
/**
 * Both the starting filter and what clearing goes back to. The search text is not part of it, so
 * clearing the filters leaves that alone. AKTIF is the usual status and doesn't count as a filter:
 * a chosen class together with KELUAR counts 2, a class with AKTIF counts 1.
 */
const choices = { kelas_id: '', status: 'AKTIF' }

// The points change with every violation, which the register's own list does not care about.
const rosterQueries = {
  // The staleTime must follow the spread to replace the one of the shared query. With 0 the data
  // is stale at once, so coming back to the page fetches the points again, while the cached rows
  // can be shown meanwhile.
  list: (filter: SiswaFilter) => ({ ...siswaListQuery(filter), staleTime: 0 }),
  whole: siswaQueries.whole,
}

/**
 * The setter passed in keeps its identity between renders, so memo spares the whole table when a
 * profile is opened or closed. An inline function in its place would undo that.
 */
const Roster = memo(function Roster({ onViewSiswaDetail }: { onViewSiswaDetail: (siswaId: string) => void }) {
  const { filter, narrow, paging } = useListFilter({ search: '', ...choices })
  // The list carries data, error and fetching state together. The spinner stands only until there
  // is data or an error; after that the table gets the whole object, and a later fetch shows in
  // the search field instead.
  const { list, sorting } = useSortedPages(rosterQueries, filter)
  const classes = useKelasOptions()
  const isMobile = useIsMobile()
  const detail = ({ id }: Row) => (
    <AppButton size="sm" variant="outline" onClick={() => onViewSiswaDetail(id)}>
      Detail & Linimasa
    </AppButton>
  )
  return (
    <Card>
      <header className="px-gutter pt-3 lg:px-3">
        <h2 className="font-semibold">Roster Kasus & Bimbingan Siswa</h2>
        <p className="text-sm text-muted">Poin pelanggaran dan prestasi selama bersekolah</p>
      </header>
      <Toolbar lead={isMobile && 'Daftar Siswa'}>
        <DebouncedSearchInput
          aria-label="Cari nama atau nomor induk siswa"
          placeholder="Cari nama atau nomor induk siswa..."
          className="lg:w-80"
          isLoading={list.isFetching}
          value={filter.search}
          onChange={(search) => narrow({ search })}
        />
        <Filters count={Number(!!filter.kelas_id) + Number(filter.status !== 'AKTIF')} onClear={() => narrow(choices)}>
          <Select
            aria-label="Pilih Kelas"
            placeholder="Pilih Kelas"
            className="md:w-48"
            options={[{ value: '', label: 'Semua Kelas' }, ...classes.options]}
            value={filter.kelas_id}
            onChange={(kelas_id) => narrow({ kelas_id })}
          />
          <Select
            aria-label="Filter Status"
            placeholder="Filter Status"
            className="md:w-36"
            options={statuses}
            value={filter.status}
            onChange={(status) => narrow({ status })}
          />
        </Filters>
      </Toolbar>
      {!list.data && !list.isError ? (
        <Spinner text="Menghubungkan Database Siswa..." />
      ) : (
        <Table<Row>
          data={list}
          name="Daftar siswa"
          columns={[
            ...columns,
            { key: 'actions', label: 'Tindakan', className: 'w-px', render: (_, row) => detail(row) },
          ]}
          card={(row) => {
            // The net points appear once on a card: as a badge when the variant is not success,
            // otherwise in the text line. Parts that don't apply are false and are filtered out
            // before joining, so no stray separator remains. Achievements of 10 add "Prestasi
            // -10", and 0 adds nothing.
            const { achievements, net, variant } = netPointsOf(row)
            return (
              <RowCard
                title={row.nama_siswa}
                badge={variant !== 'success' && <Net row={row} />}
                onOpen={() => onViewSiswaDetail(row.id)}
              >
                {[
                  row.Kelas?.nama_kelas ?? '-',
                  variant === 'success' && `${net} Poin`,
                  achievements > 0 && `Prestasi -${achievements}`,
                ]
                  .filter(Boolean)
                  .join(' • ')}
              </RowCard>
            )
          }}
          emptyMessage="Tidak ada data siswa yang sesuai filter."
          {...paging}
          {...sorting}
        />
      )}
    </Card>
  )
})

const Net = ({ row }: { row: Row }) => <Badge variant={netPointsOf(row).variant}>{netPointsOf(row).net} Poin</Badge>

/**
 * Defined outside the component because these columns need nothing from it. The actions column
 * needs the click handler and is added in Roster.
 */
const columns: TableColumn<Row>[] = [
  {
    key: 'nama_siswa',
    label: 'Profil Siswa',
    sortable: true,
    className: 'max-w-80 min-w-52',
    render: (_, student) => <StudentLine student={student} />,
  },
  { key: 'nis', label: 'NIS' },
  { key: 'Kelas', label: 'Kelas', sortable: true, render: (kelas) => kelas?.nama_kelas ?? '-' },
  {
    key: '_pelanggaran',
    label: 'Pelanggaran',
    align: 'right',
    sortable: true,
    // Sorts by the number and not by the text shown, where "+10 Poin" would come before "+9 Poin".
    sortValue: (row) => netPointsOf(row).violations,
    render: (_, row) => `+${netPointsOf(row).violations} Poin`,
  },
  {
    key: '_prestasi',
    label: 'Prestasi',
    align: 'right',
    sortable: true,
    sortValue: (row) => netPointsOf(row).achievements,
    // The minus is only for display, as achievements lower the net points. A row with 15 shows
    // "-15 Poin" and sorts as 15.
    render: (_, row) => `-${netPointsOf(row).achievements} Poin`,
  },
  {
    key: '_net',
    label: 'Net Poin',
    align: 'right',
    sortable: true,
    sortValue: (row) => netPointsOf(row).net,
    render: (_, row) => <Net row={row} />,
  },
]
