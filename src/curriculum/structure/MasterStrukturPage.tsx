/*
 * Ties a school year and a major to the two views of the curriculum structure, the editable
 * plotting and the overview. The year is settled first, its rows are read next, and content then
 * picks a loading or error state or a view. Year, major, tab and open dialog live here, so the
 * chosen major survives a change of tab. Copying and printing work on the same year as the view.
 */
import { useQuery } from '@tanstack/react-query'
import { Copy, Printer } from 'lucide-react'
import { lazy, useState } from 'react'

import { jurusanQueries } from '@/academic/majors/queries'
import { useTahunPelajaranOptions } from '@/academic/periods/queries'
import { useJenjang } from '@/academic/state'
import { useRights } from '@/core/rights'
import { NoPeriod } from '@/pickers/period/NoPeriod'
import { Select } from '@/ui/controls/Select'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { ListTools } from '@/ui/data/ListTools'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { GradePlotting } from './GradePlotting'
import { strukturKurikulumQuery } from './queries'
import { StrukturKurikulumView } from './StrukturKurikulumView'

const CloneStrukturModal = lazy(() => import('./CloneStrukturModal'))
const StrukturKurikulumPrintModal = lazy(() => import('./StrukturKurikulumPrintModal'))

/**
 * Declared as const so that the ids become the exact type of the view state below.
 */
const views = [
  { id: 'plotting', label: 'Plotting JP' },
  { id: 'overview', label: 'Ikhtisar' },
] as const

/** A desk gives its own school year; alone, the page offers the choice. */
export default function MasterStrukturPage({ tahunPelajaranId }: { tahunPelajaranId?: string }) {
  // Decides two things: whether the copy tool is offered and whether the plotting view is
  // read-only.
  const may = useRights({ manage: 'curriculum.manage' }, 'isKurikulum')
  const { hasMajors } = useJenjang()
  const years = useTahunPelajaranOptions()
  const [chosenYear, chooseYear] = useState<string>()
  // Undefined means nothing chosen yet, while an empty string is the real choice of all majors.
  // Code that tests this has to keep the two apart.
  const [chosenMajor, chooseMajor] = useState<string>()
  const [view, show] = useState<(typeof views)[number]['id']>('plotting')
  const [dialog, open] = useState<'clone' | 'print'>()

  // The year given by the desk wins, then the user's choice, then the active year. The id is
  // settled before the search, so one that isn't in the list gives no year and doesn't fall
  // through to the next.
  const year = years.rawList.find(({ id }) => id === (tahunPelajaranId || chosenYear || years.activeYear?.id))
  // Held back until a year is known, so no request goes out without its id.
  const rows = useQuery({ ...strukturKurikulumQuery({ tahun_pelajaran_id: year?.id }), enabled: !!year })
  const allMajors = useQuery(jurusanQueries.whole())
  // A school without majors gets an empty list even if records exist, which also hides the major
  // select in the plotting view.
  const majors = hasMajors ? (allMajors.data ?? []) : []
  // The ?? keeps an empty string, so choosing all majors isn't undone by the first major. The
  // first major shown is then stored during render; React renders again at once, and the check for
  // undefined stops it from repeating.
  const jurusanId = chosenMajor ?? majors[0]?.id ?? ''
  // Once shown it stays, whatever major is added.
  if (jurusanId && chosenMajor === undefined) chooseMajor(jurusanId)
  const close = () => open(undefined)

  // The order of the checks matters. A failed list of years must be caught before the message that
  // a year is needed, or the failure would look like a missing choice. While the years are still
  // loading, neither applies and the later checks show a reading state.
  function content() {
    if (years.isError && !year)
      return <Reading query={{ ...years, error: null, isFetching: false }} name="Tahun pelajaran" />
    if (!year && !years.isLoading) return <NoPeriod title="Tahun ajaran wajib dipilih" />
    if (!allMajors.data) return <Reading query={allMajors} name="Jurusan" />
    if (!year || !rows.data) return <Reading query={rows} name="Struktur kurikulum" />
    // Both views get the same scope, and the plotting view adds what editing needs.
    const scope = { yearRows: rows.data, majors, jurusanId, onMajorChange: chooseMajor }
    if (view === 'overview') return <StrukturKurikulumView {...scope} />
    return <GradePlotting {...scope} yearId={year.id} readOnly={!may.manage} />
  }

  return (
    <AcademicPageLayout title="Struktur Kurikulum" hardeningModuleKey="kurikulum_struktur_page">
      <div className="grid grid-cols-1 gap-3">
        <div className="flex flex-wrap items-center gap-2 max-lg:px-gutter">
          <TabSwitcher aria-label="Tampilan" className="mr-auto" options={views} activeTab={view} onChange={show} />
          <ListTools
            tools={[
              may.manage && { label: 'Salin Struktur', icon: Copy, onClick: () => open('clone') },
              !!rows.data && { label: 'Cetak', icon: Printer, onClick: () => open('print') },
            ]}
          />
          {!tahunPelajaranId && (
            <Select
              aria-label="Tahun pelajaran"
              className="lg:w-48"
              options={years.options}
              value={year?.id}
              onChange={chooseYear}
            />
          )}
        </div>
        {content()}
      </div>
      <OnDemand>
        {dialog === 'clone' && <CloneStrukturModal targetId={year?.id} onClose={close} />}
        {dialog === 'print' && year && rows.data && (
          <StrukturKurikulumPrintModal
            rows={rows.data}
            majors={majors}
            jurusanId={jurusanId}
            tahunPelajaranId={year.id}
            tahun={year.tahun}
            onClose={close}
          />
        )}
      </OnDemand>
    </AcademicPageLayout>
  )
}
