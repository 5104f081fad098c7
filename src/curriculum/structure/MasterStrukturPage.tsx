import { useQuery } from '@tanstack/react-query'
import { Copy, Printer } from 'lucide-react'
import { lazy, useState } from 'react'

import { jurusanQueries } from '@/academic/majors/queries'
import { useTahunPelajaranOptions } from '@/academic/periods/queries'
import { useJenjang } from '@/academic/state'
import { useRights } from '@/core/rights'
import { NoPeriod } from '@/pickers/period/NoPeriod'
import { AppButton } from '@/ui/controls/AppButton'
import { Select } from '@/ui/controls/Select'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { GradePlotting } from './GradePlotting'
import { strukturKurikulumQuery } from './queries'
import { StrukturKurikulumView } from './StrukturKurikulumView'

const CloneStrukturModal = lazy(() => import('./CloneStrukturModal'))
const StrukturKurikulumPrintModal = lazy(() => import('./StrukturKurikulumPrintModal'))

const views = [
  { id: 'plotting', label: 'Plotting JP' },
  { id: 'overview', label: 'Ikhtisar' },
] as const

/** A desk gives its own school year; alone, the page offers the choice. */
export default function MasterStrukturPage({ tahunPelajaranId }: { tahunPelajaranId?: string }) {
  const may = useRights({ manage: 'curriculum.manage' })
  const { hasMajors } = useJenjang()
  const years = useTahunPelajaranOptions()
  const [chosenYear, chooseYear] = useState<string>()
  const [chosenMajor, chooseMajor] = useState<string>()
  const [view, show] = useState<(typeof views)[number]['id']>('plotting')
  const [dialog, open] = useState<'clone' | 'print'>()

  const year = years.rawList.find(({ id }) => id === (tahunPelajaranId || chosenYear || years.activeYear?.id))
  const rows = useQuery({ ...strukturKurikulumQuery({ tahun_pelajaran_id: year?.id }), enabled: !!year })
  const allMajors = useQuery(jurusanQueries.whole())
  const majors = hasMajors ? (allMajors.data ?? []) : []
  const jurusanId = chosenMajor ?? majors[0]?.id ?? ''
  const close = () => open(undefined)

  function content() {
    if (years.isError) return <Reading query={{ ...years, error: null, isFetching: false }} name="Tahun pelajaran" />
    if (!year && !years.isLoading) return <NoPeriod title="Tahun ajaran wajib dipilih" />
    if (!allMajors.data) return <Reading query={allMajors} name="Jurusan" />
    if (!year || !rows.data) return <Reading query={rows} name="Struktur kurikulum" />
    const scope = { yearRows: rows.data, majors, jurusanId, onMajorChange: chooseMajor }
    if (view === 'overview') return <StrukturKurikulumView {...scope} />
    return <GradePlotting {...scope} yearId={year.id} readOnly={!may.manage} />
  }

  return (
    <AcademicPageLayout title="Struktur Kurikulum" hardeningModuleKey="kurikulum_struktur_page">
      <div className="grid grid-cols-1 gap-3">
        <div className="flex flex-wrap items-center gap-2 max-lg:px-gutter max-lg:pt-2">
          <TabSwitcher aria-label="Tampilan" options={views} activeTab={view} onChange={show} />
          <span className="grow" />
          {!tahunPelajaranId && (
            <Select
              aria-label="Tahun pelajaran"
              className="w-48"
              options={years.options}
              value={year?.id}
              onChange={chooseYear}
            />
          )}
          {may.manage && (
            <AppButton variant="outline" onClick={() => open('clone')}>
              <Copy aria-hidden /> Salin Struktur
            </AppButton>
          )}
          <AppButton variant="outline" disabled={!rows.data} onClick={() => open('print')}>
            <Printer aria-hidden /> Cetak
          </AppButton>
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
            tahun={year.tahun}
            onClose={close}
          />
        )}
      </OnDemand>
    </AcademicPageLayout>
  )
}
