/*
 * Shows tracer study answers in one of two views: a student sees and updates their own, other
 * viewers get figures and a searchable table of answers. The two views are separate components
 * with separate queries, so choosing one does not start the reads of the other. In the table view,
 * one matches function serves both the screen and the Excel export, which keeps their rows under
 * the same filter. The export reads the answers anew, while the table works from the query's data.
 */
import { useQuery } from '@tanstack/react-query'
import { ClipboardList, Download, GraduationCap } from 'lucide-react'
import { lazy, useState } from 'react'

import { readAnew } from '@/core/cache'
import { percentText } from '@/core/percent'
import { mentions } from '@/core/search'
import { AnalyticsCard, AnalyticsRow } from '@/ui/cards/AnalyticsCard'
import { HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { ListTools } from '@/ui/data/ListTools'
import { MoreFilters } from '@/ui/data/MoreFilters'
import { NoRows } from '@/ui/data/NoRows'
import { Table } from '@/ui/data/Table'
import { useCutPages } from '@/ui/data/useCutPages'
import { useListFilter } from '@/ui/data/useListFilter'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

import { careerQueries } from './queries'
import { ALUMNI_STATUSES, shortMajorOf, type TracerStudyEntry } from './rules'
import { OwnAnswerCard, tracerColumns, TracerMobileCard } from './tracerRows'
import { exportTracerStudyExcel } from './tracerSheet'
import { useViewer } from './useViewer'

/**
 * Only the student view opens this form, so its code is fetched when that happens.
 */
const TracerForm = lazy(() => import('./TracerForm'))

/** What graduates do now: a graduate's own answer, and all answers for staff. */
export default function TracerStudyPage({ hideLayout = false }) {
  // hideLayout returns the bare section, for use inside a page that already has its own frame.
  const section = useViewer().isStudent ? <OwnAnswer /> : <TracerStudySection />
  return hideLayout ? (
    section
  ) : (
    <AcademicPageLayout title="Tracer Study" hardeningModuleKey="hubin_tracer">
      {section}
    </AcademicPageLayout>
  )
}

/**
 * Reads a list but uses its first entry. An empty list is a normal result and leads to the
 * invitation to answer.
 */
function OwnAnswer() {
  const answers = useQuery(careerQueries.ownTracer())
  const [isOpen, open] = useState(false)
  // Covers both loading and failure, since either leaves data unset. It must stay below the hooks,
  // which React needs to run in the same order on each render.
  if (!answers.data) return <Reading query={answers} name="Jawaban tracer study" />
  // Undefined for an empty list; TracerForm then starts blank, and otherwise it is filled with the
  // earlier answer.
  const [answer] = answers.data
  return (
    <>
      {answer ? (
        <HubCard title="Jawaban Anda" actionLabel="Perbarui Jawaban" onAction={() => open(true)}>
          <OwnAnswerCard entry={answer} />
        </HubCard>
      ) : (
        <Card>
          <Notice icon={ClipboardList} title="Sudah lulus?" text="Ceritakan kepada sekolah apa kegiatan Anda sekarang.">
            <AppButton onClick={() => open(true)}>Isi Tracer Study</AppButton>
          </Notice>
        </Card>
      )}
      <OnDemand>{isOpen && <TracerForm answer={answer} onClose={() => open(false)} />}</OnDemand>
    </>
  )
}

/**
 * The constant assertion keeps the field names as literal types, so that each can index the
 * statistics. The order here is the order of the cards.
 */
const figures = [
  ['Terserap (kerja, usaha, kuliah)', 'serapan_persen'],
  ['Bekerja', 'persen_bekerja'],
  ['Kuliah', 'persen_kuliah'],
  ['Wirausaha', 'persen_wirausaha'],
  ['Mencari Kerja', 'persen_mencari'],
] as const

function TracerStudySection() {
  const answers = useQuery(careerQueries.tracer())
  // The figures come from their own query and do not follow the filters below: narrowing the table
  // to one year leaves the cards unchanged. A failed read here is reported separately and does not
  // take the table away.
  const stats = useQuery(careerQueries.tracerStats())
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '', year: '', status: '', major: '' })
  const [isExporting, setExporting] = useState(false)
  // An empty filter accepts any entry; otherwise the values must be equal. The year is turned into
  // text first because the select holds strings: 2023 in the entry matches '2023' in the filter.
  // The student may be absent, in which case the search gets undefined for name and number.
  const matches = (entry: TracerStudyEntry) =>
    ['', String(entry.tahun_lulus)].includes(filter.year) &&
    ['', entry.status_alumni].includes(filter.status) &&
    ['', shortMajorOf(entry)].includes(filter.major) &&
    mentions(filter.search, entry.Siswa?.nama_siswa, entry.Siswa?.nis)
  // The filter runs over the full list before paging, so a search also finds entries on later
  // pages. Until the answers arrive the list is undefined, not empty, and the export tool stays
  // hidden while shown is unset.
  const { inOrder, shown, sorting } = useCutPages(answers.data?.filter(matches), filter)

  // Builds one filter select from the values that occur. Empty values are dropped, the rest become
  // text, duplicates merge and the result is sorted as text: 2023, null, 2022, 2023 gives '2022'
  // and '2023'. The label swaps the first underscore for a space, so MENCARI_KERJA reads MENCARI
  // KERJA while the value stays intact. The default covers the time before the answers are loaded.
  const choice = (name: 'year' | 'status' | 'major', label: string, values: readonly unknown[] = []) => (
    <Select
      aria-label={label}
      value={filter[name]}
      onChange={(value) => narrow({ [name]: value })}
      options={[
        { value: '', label: `Semua ${label}` },
        ...[...new Set(values.filter(Boolean).map(String))]
          .sort()
          .map((value) => ({ value, label: value.replace('_', ' ') })),
      ]}
    />
  )
  function exportAll() {
    setExporting(true)
    // Passed as a function, so the exporter decides when to read. It applies the filter that was
    // set at the click and the table's current sort order, but to the whole result and not just
    // the page on screen.
    const read = async () => inOrder((await readAnew(careerQueries.tracer()))!.filter(matches))
    // The busy state ends on success and on failure alike, so the button cannot stay stuck in its
    // loading look.
    void exportTracerStudyExcel(read, filter.year).finally(() => setExporting(false))
  }

  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-4">
      <FailedRead query={stats} name="Statistik tracer study" />
      <AnalyticsRow>
        {figures.map(([title, field]) => {
          // Undefined while loading or after a failed read, which shows a dash. The type check in
          // the card lets a real 0 through as a percentage, where a plain truth test would hide
          // it.
          const share = stats.data?.[field]
          return (
            <AnalyticsCard
              key={field}
              title={title}
              value={typeof share === 'number' ? percentText(share) : '-'}
              isLoading={stats.isLoading}
              mobileCompact
            />
          )
        })}
      </AnalyticsRow>
      <Card>
        <Table
          name="Tracer study"
          data={{ ...answers, data: shown }}
          {...paging}
          {...sorting}
          columns={tracerColumns}
          card={(entry) => <TracerMobileCard entry={entry} />}
          emptyMessage={<NoRows name="jawaban alumni" icon={GraduationCap} onClear={isNarrowed && clear} />}
          toolbarLeft={
            <>
              <DebouncedSearchInput
                placeholder="Cari nama atau NIS..."
                value={filter.search}
                onChange={(search) => narrow({ search })}
              />
              <MoreFilters count={[filter.year, filter.status, filter.major].filter(Boolean).length} onClear={clear}>
                {choice(
                  'year',
                  'Angkatan',
                  answers.data?.map(({ tahun_lulus }) => tahun_lulus),
                )}
                {choice('status', 'Status', ALUMNI_STATUSES)}
                {choice('major', 'Jurusan', answers.data?.map(shortMajorOf))}
              </MoreFilters>
            </>
          }
          toolbarRight={
            <ListTools
              tools={[
                !!shown && {
                  label: 'Ekspor ke Excel',
                  caption: 'Ekspor',
                  icon: Download,
                  isLoading: isExporting,
                  onClick: exportAll,
                },
              ]}
            />
          }
        />
      </Card>
    </div>
  )
}
