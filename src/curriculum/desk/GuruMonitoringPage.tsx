/*
 * Shows the teaching sessions of one day as a table or as cards. The day, class and teacher go
 * into the session query, while the search text and the paging are applied to its result in
 * `select`. The lists of classes and teachers serve twice: as choices in the filters and as the
 * source of the names in each line. The day is kept apart from the other filters, so clearing and
 * the check for an empty result have to deal with both.
 */
import { useQuery } from '@tanstack/react-query'
import { CalendarX } from 'lucide-react'
import { Link } from 'react-router'

import { kelasQueries } from '@/academic/classes/queries'
import { sesiListQuery, useSessionEvents } from '@/attendance/lesson/queries'
import { optionsOf, pageOf, toOptions } from '@/core/records'
import { mentions } from '@/core/search'
import { useChosenDay, useToday } from '@/core/useToday'
import { guruQueries } from '@/teachers/queries'
import { DatePicker } from '@/ui/controls/DatePicker'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Filters } from '@/ui/data/Filters'
import { NoRows } from '@/ui/data/NoRows'
import { Table, type TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { useListFilter } from '@/ui/data/useListFilter'
import { Badge } from '@/ui/feedback/Badge'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

/**
 * Everything is already text as it will be shown, so the table, the card and the search all work
 * on the same words.
 */
type Line = { id: string; kelas: string; guru: string; mapel: string; kind: string; status: string; present: string }

const columns: TableColumn<Line>[] = [
  { key: 'guru', label: 'Guru', className: 'max-w-72 whitespace-normal' },
  { key: 'kelas', label: 'Kelas', className: 'whitespace-nowrap' },
  { key: 'mapel', label: 'Mata Pelajaran', className: 'w-2/5 max-w-80 truncate' },
  { key: 'kind', label: 'Jenis' },
  { key: 'status', label: 'Status', render: (status) => <Status status={status} /> },
  { key: 'present', label: 'Kehadiran', align: 'right', className: 'whitespace-nowrap' },
]

/** One day's lessons, by class and teacher. */
export default function GuruMonitoringPage() {
  // The chosen day is not among these fields. `isNarrowed` therefore does not cover it, and the
  // empty message compares `tanggal` with today as well.
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({
    kelas_id: '',
    guru_id: '',
    search: '',
  })
  const today = useToday()
  const [tanggal, chooseDay] = useChosenDay()
  const { kelas_id, guru_id, search } = filter
  // The options are made in `select`, so the query's cache keeps the full rows for other readers
  // of the same query. A class without a name still gets a label, '-'.
  const classes = optionsOf(
    useQuery({ ...kelasQueries.whole(), select: (rows) => toOptions(rows, ({ nama_kelas }) => nama_kelas || '-') }),
  )
  const teachers = optionsOf(
    useQuery({ ...guruQueries.whole(), select: (rows) => toOptions(rows, ({ nama_guru }) => nama_guru || '-') }),
  )
  /** Who or what has left the school since is named by the lesson alone. */
  const nameIn = (options: { value: string; label: string }[], id: string | null | undefined, told: string) =>
    options.find(({ value }) => value === id)?.label ?? told
  // Two steps, because `clear` knows only the fields of the list filter; without the second,
  // another day would stay chosen.
  function clearAll() {
    clear()
    chooseDay(today)
  }
  // For a substituted lesson `guru` holds both names, so a search for either teacher finds it.
  // Kind and status are not searched.
  const matches = (line: Line) => mentions(search, `${line.guru} ${line.kelas} ${line.mapel}`)
  useSessionEvents()
  // The day and both ids are part of the query, so changing one asks for other sessions. A new
  // search text only runs `select` again on those already loaded.
  const lines = useQuery({
    ...sesiListQuery({ tanggal, kelas_id, guru_id }),
    // `pageOf` takes the filter and the test first and then the finished lines, so names are
    // filled in before the search looks at them. This function is new at each render, so names are
    // looked up again once the classes or teachers arrive. A status that is empty or not text
    // becomes 'DRAFT'. Attendance reads like '30 / 36 Siswa Hadir', where 36 is the size of the
    // class or, if that is missing, the total of the session's summary.
    select: (sessions) =>
      pageOf(
        filter,
        matches,
      )(
        sessions.map((session) => ({
          id: session.id,
          kelas: nameIn(classes.options, session.kelas_id, session.kelas_nama),
          guru: session.guru_pengganti_nama
            ? `${session.guru_pengganti_nama} (menggantikan ${session.guru_nama})`
            : nameIn(teachers.options, session.guru_id, session.guru_nama),
          mapel: session.mapel_nama,
          kind: session.jenis_kegiatan || 'KBM',
          status: (typeof session._raw.status === 'string' && session._raw.status.toUpperCase()) || 'DRAFT',
          present: `${session.summary.HADIR} / ${(session._raw as { total_siswa_kelas?: number }).total_siswa_kelas ?? session.summary.total} Siswa Hadir`,
        })),
      ),
  })

  return (
    <AcademicPageLayout title="Monitoring Mengajar Guru">
      <nav aria-label="Jejak" className="mb-2 text-sm text-muted max-lg:hidden">
        <Link to="/attendance/ops" className="underline">
          Presensi
        </Link>{' '}
        › Monitoring Mengajar Guru
      </nav>
      <Card>
        <Table
          data={lines}
          name="Sesi mengajar"
          columns={columns}
          card={(line) => <SessionMonitorCard {...line} />}
          toolbarLeft={
            <>
              <DebouncedSearchInput
                placeholder="Cari guru, kelas, mapel..."
                value={search}
                onChange={(text) => narrow({ search: text })}
              />
              <Filters count={Number(!!kelas_id) + Number(!!guru_id)} onClear={clearAll}>
                <DatePicker
                  aria-label="Tanggal"
                  className="w-56"
                  value={tanggal}
                  onChange={(day) => {
                    // Emptying the picker means today, since the page needs a day to ask for. The
                    // day lies outside the list filter, so the page is set back by hand; page 4 of
                    // a busy day may not exist on the next.
                    chooseDay(day || today)
                    narrow({ page: 1 })
                  }}
                />
                <SearchableSelect
                  aria-label="Kelas"
                  className="w-44"
                  clearable
                  placeholder="Semua kelas"
                  emptyMessage="Tidak ditemukan."
                  {...classes}
                  value={kelas_id}
                  onValueChange={(id) => narrow({ kelas_id: id })}
                />
                <SearchableSelect
                  aria-label="Guru"
                  className="w-56"
                  clearable
                  placeholder="Semua guru"
                  emptyMessage="Tidak ditemukan."
                  {...teachers}
                  value={guru_id}
                  onValueChange={(id) => narrow({ guru_id: id })}
                />
              </Filters>
            </>
          }
          emptyMessage={
            <NoRows name="sesi mengajar" icon={CalendarX} onClear={(isNarrowed || tanggal !== today) && clearAll} />
          }
          {...paging}
        />
      </Card>
    </AcademicPageLayout>
  )
}

/** Running is what a lesson of today is expected to be. */
const Status = ({ status }: { status: string }) =>
  status === 'BERLANGSUNG' ? (
    <span className="text-xs text-muted">{status}</span>
  ) : (
    <Badge variant={status === 'SELESAI' ? 'success' : 'info'}>{status}</Badge>
  )

/**
 * While folded, the card shows a status only if it is not the expected 'BERLANGSUNG', so the
 * exceptions stand out in a long list. Unfolded, it shows the status in each case, beside the kind
 * of lesson and the attendance.
 */
const SessionMonitorCard = ({ kelas, guru, mapel, kind, status, present }: Line) => (
  <UnfoldingCard
    title={kelas}
    badge={status !== 'BERLANGSUNG' && <Status status={status} />}
    line={`${guru} · ${mapel}`}
  >
    <p className="flex items-center justify-between gap-2">
      <span className="flex items-center gap-2">
        <Badge variant="outline">{kind}</Badge> <Status status={status} />
      </span>
      {present}
    </p>
  </UnfoldingCard>
)
