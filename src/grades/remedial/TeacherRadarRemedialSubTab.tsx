/*
 * Lists students per subject with their remedial state, under three clickable counts, and opens a
 * dialog for the chosen row. The period and the reviewed class decide what is fetched; the rows
 * then pass the class and search filter, next the status filter, and last the paging. The counts,
 * the table, the row numbers and the copied message each tap a different stage of that chain.
 * Whether `reviewed` holds a class switches the whole screen: the data asked for, the button
 * labels, the class filter and which dialog opens.
 */
import { useQuery } from '@tanstack/react-query'
import { Copy, Eye, LifeBuoy, Users } from 'lucide-react'
import { lazy, useState } from 'react'
import toast from 'react-hot-toast'

import { useIsMobile } from '@/core/breakpoints'
import { copyText } from '@/core/clipboard'
import { pageOf } from '@/core/records'
import { errorText } from '@/core/request'
import { useIsReader, useRoleFlags } from '@/core/rights'
import { mentions } from '@/core/search'
import { managesReports } from '@/grades/readers'
import { AcademicFilterBar } from '@/pickers/period/AcademicFilterBar'
import { PeriodReading, useGuardedPeriod } from '@/pickers/period/useGuardedPeriod'
import { HubBentoGrid } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Filters } from '@/ui/data/Filters'
import { NoRows } from '@/ui/data/NoRows'
import { Table } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { Notice } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import { remedialQueries } from './queries'
import { radarColumns, RadarCard } from './RadarRows'
import { remedialMessage, remedialState, type RemedialRadarRow } from './rules'

/**
 * The code of each dialog is fetched when it is first rendered, so the list appears without
 * waiting for it. A lazy component suspends while loading and needs a Suspense boundary above it.
 */
const RemedialQuickModal = lazy(() => import('./RemedialQuickModal'))
const StudentMultiSemesterMatrixModal = lazy(() => import('./StudentMultiSemesterMatrixModal'))

type Props = {
  /** Reviews this class in all its subjects, in place of the user's own sheets. */
  kelasId?: string
  /** The period of the screen around it, in place of its own choice. */
  tahunPelajaranId?: string
  semesterId?: string
}

/**
 * `as const` keeps the ids as the literals 'entry' and 'review', the two values that the scope
 * state accepts.
 */
const scopes = [
  { id: 'entry', label: 'Mapel Saya' },
  { id: 'review', label: 'Kelas Binaan' },
] as const

/**
 * The order of the cells from left to right. Each value needs its own entry in the states of
 * `rules.ts`, or its cell would carry the label of 'completed'.
 */
const statuses = ['needs_remedial', 'unassessed', 'completed']

/**
 * Class names are written out in full because Tailwind finds them by scanning the source text; a
 * name assembled from the tone at run time would get no CSS.
 */
const inks = { danger: 'text-danger-ink', warning: 'text-warning-ink', success: 'text-success-ink' }

/** Who is below the pass mark, has no grade yet, or has made up for one. */
export default function TeacherRadarRemedialSubTab({ kelasId, ...given }: Props) {
  const { walikelasKelas } = useRoleFlags()
  const period = useGuardedPeriod(given)
  const [scope, setScope] = useState<'entry' | 'review'>('entry')
  // A class from the props wins over the tab. Undefined means the user's own sheets, which is also
  // the result when 'review' is chosen by someone without a homeroom class.
  const reviewed = kelasId ?? (scope === 'review' ? walikelasKelas?.id : undefined)
  // For class and status an empty text means no restriction.
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '', kelas: '', status: '' })
  // In another year the class had other students, whose grades are not their present homeroom teacher's to read.
  const readsAllYears = useIsReader(managesReports)
  // Holds just when a class is reviewed in a chosen period of another year by someone without the
  // wider reading right. Own sheets are exempt, since `reviewed` is then undefined, and so is the
  // time before a period is chosen.
  const isOthers = !!reviewed && !!period.chosen && !period.isThisYear && !readsAllYears
  // The status filter is not sent: the three counts need the rows of all states from one answer.
  // Class and period are part of the query key, so switching between them reads separate cache
  // entries.
  const radar = useQuery({
    ...remedialQueries.radar({ ...period.ids, kelas_id: reviewed }),
    enabled: !!period.chosen && !isOthers,
  })
  // The row whose dialog is open; undefined closes it.
  const [opened, open] = useState<RemedialRadarRow>()
  const isMobile = useIsMobile()

  const all = radar.data ?? []
  // Taken from all rows, not the filtered ones, so that the other classes remain on offer after
  // one is picked.
  const classes = [...new Set(all.map(({ nama_kelas }) => nama_kelas))].toSorted()
  // Leaves the status filter out on purpose. With counts of 4, 2 and 9, a click on the first cell
  // narrows the table to 4 rows while the cells still read 4, 2 and 9.
  const found = all.filter(
    ({ nama_siswa, nis, nama_mapel, nama_kelas }) =>
      (!filter.kelas || nama_kelas === filter.kelas) && mentions(filter.search, `${nama_siswa} ${nis} ${nama_mapel}`),
  )
  const shown = found.filter(({ status }) => !filter.status || status === filter.status)
  const page = pageOf<RemedialRadarRow>(filter)(shown)
  // Numbers run on across pages, as the place is looked up in the whole filtered list. The lookup
  // is by identity: a copied row object would not be found and would get the number 0.
  const numberOf = (row: RemedialRadarRow) => shown.indexOf(row) + 1

  // Copies the rows of every page that pass the current filters, but only those in need of
  // remedial work. With the status filter on 'completed' nothing is left, and a toast says so.
  function copyRemedialList() {
    const rows = shown.filter(({ status }) => status === 'needs_remedial')
    // Leaving here on an empty list is also what makes `rows[0]!` below valid.
    if (!rows.length) return void toast('Tidak ada siswa yang berstatus perlu remedial.')
    const { semester, tahun_pelajaran: tahun } = period.names
    // A reviewed class is named by the first row. Otherwise the filter names it, and its empty
    // text drops the class line from the message.
    const kelas = reviewed ? rows[0]!.nama_kelas : filter.kelas
    // The `&&` passes a missing semester on as it is, instead of turning it into the text
    // "Semester undefined".
    copyText(remedialMessage(rows, { semester: semester && `Semester ${semester}`, tahun, kelas })).then(
      () => toast.success(`${rows.length} data remedial berhasil disalin ke clipboard!`),
      (error: unknown) => toast.error(errorText(error)),
    )
  }

  // Builds the one button that both the table column and the mobile card show, so the two layouts
  // cannot drift apart. Its spoken label adds student and subject, because the visible text
  // repeats from row to row.
  function action(row: RemedialRadarRow) {
    // Reviewing is tested first: a completed row in a reviewed class still offers the details, not
    // a grade update.
    const label = reviewed ? 'Lihat Rincian' : row.status === 'completed' ? 'Perbarui Nilai' : 'Input Remedial'
    return (
      <AppButton
        variant="outline"
        size="sm"
        className={`max-md:w-full ${inks[remedialState(row.status).tone]}`}
        aria-label={`${label} ${row.nama_siswa}, ${row.nama_mapel}`}
        onClick={() => open(row)}
      >
        {reviewed && <Eye aria-hidden />} {label}
      </AppButton>
    )
  }

  // Made once and placed in the left toolbar on mobile or the right one elsewhere. On mobile only
  // the icon remains, so the aria-label has to name the button.
  const copying = (
    <AppButton variant="outline" aria-label="Salin Daftar Remedial" disabled={!radar.data} onClick={copyRemedialList}>
      <Copy aria-hidden /> {!isMobile && 'Salin Daftar Remedial'}
    </AppButton>
  )
  // `isOthers` is tested before `period.chosen` because it implies a chosen period; the other way
  // round, the table would appear for a query that is disabled.
  return (
    <>
      <div className="flex flex-wrap items-center gap-2 border-b px-gutter py-2 lg:px-3">
        <h2 className="mr-auto text-lg font-semibold max-lg:sr-only">Radar Remedial</h2>
        {!kelasId && walikelasKelas && (
          <TabSwitcher
            aria-label="Lingkup radar"
            options={scopes}
            activeTab={scope}
            onChange={(next) => {
              // The filters are cleared with the scope because the class filter is hidden during a
              // review: a class picked before would go on narrowing the rows with no control
              // showing it.
              setScope(next)
              clear()
            }}
          />
        )}
        {!given.semesterId && <AcademicFilterBar {...period.toolbarProps} />}
      </div>
      <HubBentoGrid
        columns={3}
        className="border-b *:grid-cols-3"
        cells={statuses.map((status) => ({
          id: status,
          title: remedialState(status).short,
          value: radar.data ? found.filter((row) => row.status === status).length : '-',
          isActive: filter.status === status,
          // A second click on the active cell lifts the status filter again.
          onClick: () => narrow({ status: filter.status === status ? '' : status }),
        }))}
      />
      {isOthers ? (
        <Notice
          icon={Users}
          title="Kelas ini berisi siswa lain pada tahun itu"
          text="Nilai lama siswa Anda terlihat dari tahun berjalan, melalui Lihat Rincian."
        />
      ) : period.chosen ? (
        <Table
          data={{ ...radar, data: radar.data && page }}
          name="Radar remedial"
          columns={radarColumns(numberOf, action)}
          card={(row) => (
            <RadarCard row={row} number={numberOf(row)}>
              {action(row)}
            </RadarCard>
          )}
          {...paging}
          emptyMessage={<NoRows name="siswa yang perlu remedial" icon={LifeBuoy} onClear={isNarrowed && clear} />}
          toolbarLeft={
            <>
              <DebouncedSearchInput
                placeholder="Cari siswa atau mapel..."
                value={filter.search}
                onImmediateChange={(text) => narrow({ search: text })}
              />
              {!reviewed && (
                <Filters count={Number(!!filter.kelas)} onClear={() => narrow({ kelas: '' })}>
                  <Select
                    aria-label="Kelas"
                    className="w-36"
                    options={[
                      { value: '', label: 'Semua kelas' },
                      ...classes.map((name) => ({ value: name, label: name })),
                    ]}
                    value={filter.kelas}
                    onChange={(kelas) => narrow({ kelas })}
                  />
                </Filters>
              )}
              {isMobile && copying}
            </>
          }
          toolbarRight={!isMobile && copying}
        />
      ) : (
        <PeriodReading period={period} />
      )}
      <OnDemand>
        {opened && reviewed && <StudentMultiSemesterMatrixModal student={opened} onClose={() => open(undefined)} />}
        {opened && !reviewed && <RemedialQuickModal row={opened} period={period.ids} onClose={() => open(undefined)} />}
      </OnDemand>
    </>
  )
}
