/*
 * Lists the school's staff in a table that can be searched and narrowed by employment status and
 * kind of work. The rows arrive complete from the caller, so filtering happens in the browser
 * without a request. The controls write to one filter object, from which the visible rows are
 * derived. The column definitions and the hours display stand below the component, which reads
 * them only when it renders.
 */
import { useMemo, useState } from 'react'
import { useNavigate } from 'react-router'

import type { StaffDashboardStats } from '@/dashboards/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { Table, type TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'

import { isListed, MINIMUM_JP, type PtkFilter } from './rules'

/**
 * Derived from the dashboard's own type, so a change to its staff entries shows up here as a type
 * error.
 */
type Ptk = StaffDashboardStats['ptkList'][number]

/**
 * The values are codes handed to the filter, and the labels are what people read, so TETAP appears
 * as "GTY / Yayasan". ALL is the starting value, meaning no restriction.
 */
const statuses = [
  { value: 'ALL', label: 'Semua Status' },
  { value: 'PNS', label: 'PNS' },
  { value: 'PPPK', label: 'PPPK' },
  { value: 'TETAP', label: 'GTY / Yayasan' },
  { value: 'HONOR', label: 'Honorer / Kontrak' },
]
/**
 * Serves both the filter's options and the status column, so a kind added here appears in both.
 */
const jobs = { PENDIDIK: 'Guru Pendidik', TENAGA_KEPENDIDIKAN: 'Tenaga Kependidikan' }
/**
 * Object.entries keeps the order in which jobs is written, so teachers come right after the option
 * for all.
 */
const kinds = [
  { value: 'ALL', label: 'Semua Jenis PTK' },
  ...Object.entries(jobs).map(([value, label]) => ({ value, label })),
]

/** Everybody who works at the school. */
export function PtkTab({ rows }: { rows: Ptk[] }) {
  const navigate = useNavigate()
  const [filter, setFilter] = useState<PtkFilter>({ search: '', status: 'ALL', jenis: 'ALL' })
  // Recomputed only when the rows or the filter change. The filter is given first and yields the
  // test that is then applied to each row.
  const listed = useMemo(() => rows.filter(isListed(filter)), [rows, filter])
  // Merges one control's change into the rest, so choosing PNS keeps the typed search and the kind
  // of work.
  const narrow = (change: Partial<PtkFilter>) => setFilter({ ...filter, ...change })
  // The card shows a person in brief with the same Hours element as the last column, so both judge
  // the teaching load alike. The void before navigate marks its possible promise as deliberately
  // not awaited.
  return (
    <section className="card">
      <div className="flex flex-wrap gap-2 border-b px-gutter py-2.5 lg:px-2.5">
        <DebouncedSearchInput
          className="grow"
          delay={150}
          placeholder="Cari Nama, NIP, atau NUPTK..."
          value={filter.search}
          onChange={(search) => narrow({ search })}
        />
        <Select
          aria-label="Status kepegawaian"
          className="w-44 max-lg:grow"
          options={statuses}
          value={filter.status}
          onChange={(status) => narrow({ status })}
        />
        <Select
          aria-label="Jenis PTK"
          className="w-48 max-lg:grow"
          options={kinds}
          value={filter.jenis}
          onChange={(jenis) => narrow({ jenis })}
        />
      </div>
      <Table
        data={listed}
        name="PTK"
        columns={columns}
        card={(ptk) => (
          <>
            <p className="font-semibold">{ptk.nama}</p>
            <p className="text-sm text-muted">
              {ptk.jabatan} · <Hours count={ptk.totalJamKumulatif} />
            </p>
          </>
        )}
        actions={() => (
          <AppButton variant="ghost" size="sm" onClick={() => void navigate('/academic/guru')}>
            Detail
          </AppButton>
        )}
        emptyMessage="Tidak ada data PTK yang sesuai kriteria pencarian."
      />
    </section>
  )
}

/**
 * The minimum itself counts as reached: a count equal to MINIMUM_JP gets the success colour, one
 * below it the warning colour.
 */
const Hours = ({ count }: { count: number }) => (
  <span className={`font-semibold ${count >= MINIMUM_JP ? 'text-success-ink' : 'text-warning-ink'}`}>{count} JP</span>
)

/**
 * Kept outside the component, so the table receives the same array at every render. Each render
 * function gets the value under key first and the whole row second, which lets one column show two
 * fields.
 */
const columns: TableColumn<Ptk>[] = [
  {
    key: 'nama',
    label: 'Nama PTK & NIP',
    // The dash stands in for an empty string as well as for a missing number, because || tests for
    // any falsy value.
    render: (nama, { nip }) => (
      <>
        {nama}
        <span className="block text-sm font-normal text-muted">NIP: {nip || '-'}</span>
      </>
    ),
  },
  {
    key: 'statusKepegawaian',
    label: 'Jenis & Status',
    // The cast only satisfies the compiler and checks nothing. A kind that is not in jobs finds
    // undefined, and ?? then shows its raw code instead of a blank.
    render: (status, { jenisPtk }) => (
      <>
        <Badge>{status || '-'}</Badge>
        <span className="block text-sm text-muted">{jobs[jenisPtk as keyof typeof jobs] ?? jenisPtk}</span>
      </>
    ),
  },
  {
    key: 'nuptk',
    label: 'NUPTK & Ijazah',
    // Each line has its own dash, so a missing NUPTK does not hide a known education.
    render: (nuptk, { pendidikan }) => (
      <>
        {nuptk || '-'}
        <span className="block text-sm text-muted">{pendidikan || '-'}</span>
      </>
    ),
  },
  {
    key: 'jabatan',
    label: 'Jabatan Pokok',
    render: (jabatan, { isAsesor }) => (
      <>
        {jabatan} {isAsesor && <Badge variant="info">Asesor LSP</Badge>}
      </>
    ),
  },
  { key: 'totalJamKumulatif', label: 'Beban JP', align: 'right', render: (hours) => <Hours count={hours} /> },
]
