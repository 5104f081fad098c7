/*
 * Lists teachers with the state of their teaching documents and lets those with the right review
 * one or copy last year's. Documents and teachers are read separately and joined here by guru_id
 * into rows, which are then sorted by state, filtered and cut into pages. A single dialog state
 * decides which modal is open. The early returns handle a missing period and reads that have not
 * succeeded, so the joining below them can count on documents being there.
 */
import { useQuery } from '@tanstack/react-query'
import { ChevronDown, CopyPlus, FileText } from 'lucide-react'
import { lazy, useState } from 'react'

import { useIsSemesterKnown, useTahunPelajaranOptions } from '@/academic/periods/queries'
import { dataChanged } from '@/core/cache'
import { pageOf } from '@/core/records'
import { useRights } from '@/core/rights'
import { mentions } from '@/core/search'
import { perangkatAjarQuery } from '@/curriculum/repository/queries'
import { jenisLabel, type PerangkatAjar } from '@/curriculum/rules'
import { NoPeriod } from '@/pickers/period/NoPeriod'
import { useGuruOptions } from '@/teachers/queries'
import type { Guru } from '@/teachers/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { Filters } from '@/ui/data/Filters'
import { NoRows } from '@/ui/data/NoRows'
import { Pagination } from '@/ui/data/Pagination'
import { useListFilter } from '@/ui/data/useListFilter'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card, Toolbar } from '@/ui/frame/Page'
import { PersonPhoto } from '@/ui/people/PersonPhoto'

import { DocumentChip } from './DashboardComponents'
import { TEACHER_DOC_STATUS_ORDER, teacherDocStatus, type TeacherDocStatus } from './rules'
import { asQuery, type Period } from './useOfficeCounts'

/**
 * Both modals are fetched only when one is first opened.
 */
const PerangkatAjarRolloverModal = lazy(() => import('@/curriculum/repository/PerangkatAjarRolloverModal'))
const PerangkatAjarReviewModal = lazy(() => import('@/curriculum/repository/PerangkatAjarReviewModal'))

/**
 * Only id and name are certain, because an author who is not in the teachers' list is built from
 * his document alone; photo and nip may be missing.
 */
type Author = Pick<Guru, 'id' | 'nama_guru'> & Partial<Guru>
type Row = { guru: Author; documents: PerangkatAjar[]; state: TeacherDocStatus }

/**
 * The keys are the values of TeacherDocStatus. The order here sets that of the filter's options
 * only, while the rows are sorted by TEACHER_DOC_STATUS_ORDER. With as const the tones stay
 * literals that Badge can accept as variants.
 */
const states = {
  pending: { label: 'Menunggu Review', tone: 'warning' },
  rejected: { label: 'Perlu Revisi', tone: 'danger' },
  approved: { label: 'Disetujui', tone: 'success' },
  unsubmitted: { label: 'Belum Mengumpulkan', tone: 'neutral' },
} as const

/**
 * The empty value means no filter, which is how the matching below reads it.
 */
const stateOptions = [
  { value: '', label: 'Semua status' },
  ...Object.entries(states).map(([value, { label }]) => ({ value, label })),
]

/** The teachers' documents, teacher by teacher: those who wait for a review come first. */
export default function KurikulumPerangkatTab(period: Period) {
  // One right governs both the copying from last year and the review buttons.
  const may = useRights({ review: 'curriculum.manage' }, 'isKurikulum')
  // The documents wait until the semester is known, as the semester is part of their query.
  const isSemesterKnown = useIsSemesterKnown(period.semesterId)
  const documents = useQuery({
    ...perangkatAjarQuery(asQuery(period)),
    enabled: !!period.tahunPelajaranId && isSemesterKnown,
  })
  const years = useTahunPelajaranOptions()
  const teachers = useGuruOptions()
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '', state: '' }, 15)
  // One state for both dialogs, so they cannot be open together: the word means the copying, a
  // document means its review, undefined means neither.
  const [dialog, open] = useState<'rollover' | PerangkatAjar>()
  // The returns from here on must stay below all the hooks, whose order React needs unchanged.
  // While the years are still loading, a missing year is not yet reported; the idle document query
  // then leads to the next return.
  if (!period.tahunPelajaranId && !years.isLoading) return <NoPeriod title="Pilih tahun pelajaran" />
  // Data from an earlier read is kept when a later one fails, so only a first failure lands here.
  if (!documents.data) return <Reading query={documents} name="Perangkat ajar" />
  // A later read that fails closes no review that is being written.
  if (!teachers.rawList.length && (teachers.isLoading || teachers.isError))
    return <Reading query={{ ...teachers, error: null, isFetching: false }} name="Guru" />

  // Who has left, or is no teacher by his record, may still have something that waits.
  const others = documents.data.flatMap(({ guru_id: id, Guru }): Author[] =>
    id && !teachers.rawList.some((guru) => guru.id === id) ? [{ id, nama_guru: Guru?.nama_guru ?? '-' }] : [],
  )
  // The Map leaves one entry per id: an unlisted teacher with three documents gives three authors
  // but one row. Documents without a guru_id get no row. Since map makes a new array, the sort
  // leaves the cached list alone, and being stable it keeps the order of teachers within a state.
  const rows = [...teachers.rawList, ...new Map(others.map((guru) => [guru.id, guru])).values()]
    .map((guru): Row => {
      // A teacher without documents gets an empty array and still has a row.
      const own = documents.data.filter(({ guru_id }) => guru_id === guru.id)
      return { guru, documents: own, state: teacherDocStatus(own) }
    })
    .sort((a, b) => TEACHER_DOC_STATUS_ORDER[a.state] - TEACHER_DOC_STATUS_ORDER[b.state])
  // State and search must both fit; the search looks at the name and at the nip.
  const matches = ({ guru, state }: Row) =>
    (!filter.state || state === filter.state) && mentions(filter.search, guru.nama_guru, guru.nip)
  // Pages are cut after the sorting, so what waits for review is at the front of the whole list
  // and not just of each page.
  const page = pageOf(filter, matches)(rows)
  const close = () => open(undefined)
  const rollover = (
    <AppButton variant="outline" onClick={() => open('rollover')}>
      <CopyPlus aria-hidden /> Salin dari Tahun Lalu
    </AppButton>
  )

  // After a copy dataChanged has the documents read again, which rebuilds the rows. The status
  // filter counts as 1 when set, and clearing it there leaves the search as it is.
  return (
    <Card>
      <Toolbar action={may.review && rollover}>
        <DebouncedSearchInput
          placeholder="Cari guru..."
          value={filter.search}
          onChange={(search) => narrow({ search })}
        />
        <Filters count={Number(!!filter.state)} onClear={() => narrow({ state: '' })}>
          <Select
            aria-label="Status"
            className="w-52"
            options={stateOptions}
            value={filter.state}
            onChange={(state) => narrow({ state })}
          />
        </Filters>
      </Toolbar>
      {page.rows.map((row) => (
        <TeacherRow key={row.guru.id} {...row} onReview={may.review && open} />
      ))}
      {page.total ? (
        <Pagination
          {...paging}
          pageSizeOptions={[15, 30, 60]}
          currentPage={page.page}
          totalPages={page.pages}
          total={page.total}
        />
      ) : (
        <NoRows name="guru" icon={FileText} onClear={isNarrowed && clear} />
      )}
      <OnDemand>
        {typeof dialog === 'object' && <PerangkatAjarReviewModal perangkat={dialog} onClose={close} />}
        {dialog === 'rollover' && (
          <PerangkatAjarRolloverModal
            currentTargetTpId={period.tahunPelajaranId}
            onSuccess={() => void dataChanged('perangkat-ajar')}
            onClose={close}
          />
        )}
      </OnDemand>
    </Card>
  )
}

/**
 * The browser's own details element holds whether a row is unfolded, so no React state is needed;
 * the key by teacher id lets it follow its row when a new state moves it. With onReview false the
 * documents are listed without buttons.
 */
const TeacherRow = ({
  guru,
  documents,
  state,
  onReview,
}: Row & { onReview: false | ((document: PerangkatAjar) => void) }) => (
  <details className="group border-t">
    <summary className="flex cursor-pointer list-none items-center gap-3 px-4 py-2 hover:bg-hover">
      <PersonPhoto name={guru.nama_guru} foto={guru.foto} size="sm" />
      <span className="flex min-w-0 grow flex-wrap items-center gap-x-3">
        <span className="grow font-medium max-sm:basis-full">{guru.nama_guru}</span>
        <span className="text-sm text-muted">{documents.length} dokumen</span>
        <Badge variant={states[state].tone}>{states[state].label}</Badge>
      </span>
      <ChevronDown aria-hidden size={16} className="shrink-0 text-muted group-open:rotate-180" />
    </summary>
    <ul className="divide-y bg-sunken px-4">
      {documents.map((document) => (
        <li key={document.id} className="flex items-center gap-3 py-2">
          <span className="min-w-0 grow text-base">
            {document.judul}
            <span className="block text-sm text-muted">
              {[jenisLabel(document.jenis), document.Mapel?.nama_mapel].filter(Boolean).join(' · ')}
            </span>
          </span>
          <DocumentChip status={document.status} />
          {onReview && (
            <AppButton
              variant="outline"
              size="sm"
              aria-label={`Periksa ${document.judul}`}
              onClick={() => onReview(document)}
            >
              Periksa
            </AppButton>
          )}
        </li>
      ))}
      {!documents.length && <li className="py-3 text-sm text-muted">Belum ada dokumen pada periode ini.</li>}
    </ul>
  </details>
)
