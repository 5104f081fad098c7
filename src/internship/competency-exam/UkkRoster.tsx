/*
 * Lists one exam's students in a paged, searchable table and opens from it the grading form or the
 * certificate dialog. Rows pass through one chain: the whole roster is narrowed by the caller's
 * filter, then cut into pages, while the graded rows among the narrowed ones become the list the
 * certificate dialog works with. One state value says which window is open and for whom, and the
 * student is looked up in the roster again on each render, so an open window follows newer
 * results.
 */
import { Award, FileBadge, Pencil } from 'lucide-react'
import { lazy, useMemo, useState } from 'react'

import { UkkSertifikatModal } from '@/internship/competency-certificates/embeds'
import { LatestRead } from '@/print/preview/readiness'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { LabelledSelect } from '@/ui/controls/LabelledSelect'
import { MoreFilters } from '@/ui/data/MoreFilters'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useCutPages } from '@/ui/data/useCutPages'
import type { useListFilter } from '@/ui/data/useListFilter'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { isPassed, predicateNamed, UKK_PREDICATES } from './editions'
import type { ukkQueries } from './queries'
import { classesOf, isRowShown, type Exam, type UkkRosterRow, type UkkSession, type wholeRoster } from './rules'

/**
 * Fetched when it is first rendered, so looking through the roster does not load the form. A lazy
 * component needs a Suspense boundary somewhere above it.
 */
const UkkResultFormModal = lazy(() => import('./UkkResultFormModal'))

type Props = {
  exam: Exam
  /**
   * Takes away the grading action alone; certificates stay reachable for a reader who may not
   * edit.
   */
  readOnly: boolean
  /**
   * The unfiltered list: the class choices and the row of an open window are both taken from it,
   * so neither shrinks when the table is narrowed.
   */
  roster: UkkRosterRow[]
  /** From which the roster is made. */
  results: ReturnType<typeof ukkQueries.results>
  /**
   * Used here for the session filter alone; the name in a row comes from its own `sesi_nama`.
   */
  sessions: UkkSession[]
  list: ReturnType<typeof useListFilter<typeof wholeRoster>>
}

/**
 * Completion is tested first, so an ungraded student gets the plain text whatever his predicate
 * holds. A predicate with no match in the list leaves the variant undefined, but its text still
 * shows.
 */
const predicateOf = ({ isCompleted, predikat }: UkkRosterRow) =>
  isCompleted ? (
    <Badge variant={predicateNamed(predikat)?.badgeClass}>{predikat}</Badge>
  ) : (
    <span className="text-muted">Belum dinilai</span>
  )

/**
 * Looks at the predicate and not at whether the student has been graded, so every use below either
 * tests `isCompleted` first or searches among graded rows. A new use has to do the same, or
 * ungraded students are judged as well.
 */
const hasFailed = ({ predikat }: UkkRosterRow) => !isPassed(predikat)

/**
 * Only a missing score becomes a dash: 0 is a real score and prints as "0", which a test with `||`
 * would lose. Indonesian formatting puts a comma before decimals, so 87.5 reads "87,5".
 */
const numberOf = (score: number | null) => score?.toLocaleString('id-ID') ?? '-'

/**
 * Kept outside the component so that the array stays the same between renders. The text columns
 * use `||`, so an empty session name or certificate number shows a dash just as a missing one
 * does.
 */
const columns: TableColumn<UkkRosterRow>[] = [
  {
    key: 'nama_siswa',
    label: 'Siswa',
    className: 'py-1',
    sortable: true,
    render: (name, { nis, kelas }) => (
      <>
        {name}
        <p className="text-sm font-normal text-muted">
          {nis} • {kelas}
        </p>
      </>
    ),
  },
  { key: 'sesi_nama', label: 'Sesi', sortable: true, render: (name) => name || '-' },
  { key: 'nilai_praktik', label: 'Praktik', align: 'right', sortable: true, render: numberOf },
  { key: 'nilai_teori', label: 'Teori', align: 'right', sortable: true, render: numberOf },
  { key: 'predikat', label: 'Predikat', render: (_, row) => predicateOf(row) },
  { key: 'nomor_sertifikat', label: 'No. Sertifikat', render: (number) => number || '-' },
]

/** The final-year students with their results, and the way to their certificates. */
export default function UkkRoster({ exam, readOnly, roster, results, sessions, list }: Props) {
  const { filter, narrow, isNarrowed, clear, paging } = list
  // Undefined means that no window is open. The kind of window and its row are set together, so
  // one can never be shown with the row meant for the other.
  const [dialog, open] = useState<{ name: 'result' | 'certificate'; row: UkkRosterRow }>()
  const close = () => open(undefined)
  // The stored row is a snapshot from the click, so the current one is sought by `siswa_id`. The
  // search goes through `roster` and not `found`: a student graded while the list shows "Belum
  // dinilai" may drop out of the filter, yet his window must keep its row. If he has left the
  // roster altogether, the snapshot still serves.
  const opened = dialog && (roster.find(({ siswa_id }) => siswa_id === dialog.row.siswa_id) ?? dialog.row)
  const found = useMemo(() => roster.filter((row) => isRowShown(row, filter)), [roster, filter])
  // `shown` can be undefined, which is why the table below falls back to page 1 of 1. The total it
  // is given counts `found`, that is all rows that pass the filter and not those of the current
  // page.
  const { shown, sorting } = useCutPages(found, filter)
  // Built from all narrowed rows, not from the page in view: if the filter finds 40 students of
  // whom 25 are graded, 25 go to the certificate dialog. Each gets `siswa_id` as its `id`,
  // replacing the row's own, which may be absent, as the fallback in `rowKey` shows.
  const graded = useMemo(
    () => found.filter((row) => row.isCompleted).map((row) => ({ ...row, id: row.siswa_id })),
    [found],
  )
  // Each option is a pair of value and text, and a single entry serves as both: `['DONE', 'Sudah
  // dinilai']` shows its second part, while a class given as one name is shown and filtered by
  // that name. 'ALL' stands for no restriction, and the count on `MoreFilters` relies on that same
  // word to tell which filters are in use.
  const choice = (name: 'status' | 'predikat' | 'kelas' | 'sesi', label: string, options: string[][]) => (
    <LabelledSelect
      label={label}
      value={filter[name]}
      onChange={(value) => narrow({ [name]: value })}
      options={[['ALL', 'Semua'], ...options].map(([value = '', text = value]) => ({ value, label: text }))}
    />
  )
  // The print button opens the dialog at the first graded student who passed, or else at the first
  // graded one. That `graded[0]!` exists is ensured by the button being disabled while the list is
  // empty. A class name is passed on when all graded rows share one class; with two or more it
  // stays undefined. The search text is not counted among the extra filters, since its own field
  // shows it.
  return (
    <Card>
      <Table
        name="Peserta UKK"
        data={shown?.rows}
        pagination={{
          currentPage: shown?.page ?? 1,
          totalPages: shown?.pages ?? 1,
          totalItems: found.length,
          ...paging,
        }}
        {...sorting}
        rowKey={(row) => row.id ?? row.siswa_id}
        columns={columns}
        card={(row) => (
          <>
            <p className="flex flex-wrap items-center gap-x-2">
              <span className="font-semibold wrap-anywhere">{row.nama_siswa}</span>
              {row.isCompleted && hasFailed(row) && predicateOf(row)}
            </p>
            <p className="truncate text-sm text-muted">
              {row.isCompleted
                ? `${numberOf(row.nilai_praktik)}${hasFailed(row) ? '' : ` ${row.predikat}`}`
                : 'Belum dinilai'}
              {` • ${row.sesi_nama ?? 'Belum diplot'} • ${row.kelas}`}
            </p>
          </>
        )}
        actions={(row) => (
          <RowActions
            name={row.nama_siswa}
            actions={[
              !readOnly && {
                label: row.isCompleted ? 'Ubah Nilai' : 'Input Nilai',
                icon: Pencil,
                onClick: () => open({ name: 'result', row }),
              },
              row.isCompleted && {
                label: hasFailed(row) ? 'Surat Keterangan' : 'Sertifikat',
                icon: FileBadge,
                // Passed and failed students open the same dialog; just the label of the action
                // differs.
                onClick: () => open({ name: 'certificate', row }),
              },
            ]}
          />
        )}
        emptyMessage={<NoRows name="peserta" icon={Award} onClear={isNarrowed && clear} />}
        toolbarLeft={
          <>
            <DebouncedSearchInput
              placeholder="Cari nama, NIS, sertifikat..."
              value={filter.search}
              onChange={(search) => narrow({ search })}
            />
            <MoreFilters
              count={[filter.status, filter.predikat, filter.kelas, filter.sesi].filter((one) => one !== 'ALL').length}
              onClear={clear}
            >
              {choice(
                'kelas',
                'Kelas',
                classesOf(roster).map((name) => [name]),
              )}
              {choice('sesi', 'Sesi', [
                ['UNPLOTTED', 'Belum diplot'],
                ...sessions.map(({ id, nama_sesi }) => [id, nama_sesi]),
              ])}
              {choice('status', 'Status', [
                ['DONE', 'Sudah dinilai'],
                ['PENDING', 'Belum dinilai'],
              ])}
              {choice(
                'predikat',
                'Predikat',
                UKK_PREDICATES.map(({ labelId }) => [labelId]),
              )}
            </MoreFilters>
          </>
        }
        toolbarRight={
          <AppButton
            disabled={!graded.length}
            onClick={() => open({ name: 'certificate', row: graded.find((row) => !hasFailed(row)) ?? graded[0]! })}
          >
            <FileBadge aria-hidden /> Cetak Sertifikat
          </AppButton>
        }
      />
      <OnDemand onClose={close}>
        {opened && (
          // The other examiner may have graded more students since the page was opened.
          <LatestRead name="Hasil UKK" query={results}>
            {dialog.name === 'result' ? (
              <UkkResultFormModal exam={exam} row={opened} onClose={close} />
            ) : (
              <UkkSertifikatModal
                siswaId={opened.siswa_id}
                kelasNama={classesOf(graded).length === 1 ? opened.kelas : undefined}
                jurusanId={exam.jurusanId}
                jurusanNama={exam.jurusanNama}
                tahunAjaran={exam.year}
                studentsList={graded}
                onClose={close}
              />
            )}
          </LatestRead>
        )}
      </OnDemand>
    </Card>
  )
}
