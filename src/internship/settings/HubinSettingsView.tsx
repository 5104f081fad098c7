/*
 * Lets the office look through and change the internship settings of each school year, one tab for
 * each group. `useYears` joins the stored settings with the years that have none, and `Settings`
 * hands that query to the recap table of the chosen tab. A table's button puts its year into
 * `edited`, which opens the form of the same tab; closing the form empties it again. The tabs for
 * periods and storage have no table, and storage works on the active year alone.
 */
import { useQuery } from '@tanstack/react-query'
import { Suspense, useState } from 'react'

import { useTahunPelajaranOptions } from '@/academic/periods/queries'
import { hubinQueries } from '@/internship/queries'
import { PeriodeOperasionalKbmView } from '@/schedule/operational-periods/embeds'
import { SectionCard } from '@/ui/cards/SectionCard'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Reading, Spinner } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

import PklSkemaSettingsModal from './PklSkemaSettingsModal'
import { HubinSettingsRekapTable, HubinSiklusRekapTable, HubinSkemaRekapTable } from './recaps'
import { withDefaults, type HubinSettings } from './rules'
import { HubinYearConfigModal, StorageForm, VisitCycleForm } from './yearForms'

const tabs = [
  { id: 'skema', label: 'Skema Penilaian' },
  { id: 'siklus', label: 'Siklus Kunjungan' },
  { id: 'dokumen', label: 'Data Sertifikat' },
  { id: 'periode', label: 'Periode PKL' },
  { id: 'penyimpanan', label: 'Penyimpanan' },
] as const

/**
 * The tabs that show a table of years. `Recap` and `Form` get the same props in each, so
 * `Settings` can draw them without knowing the group.
 */
const byYear = {
  skema: { Recap: HubinSkemaRekapTable, Form: PklSkemaSettingsModal },
  siklus: { Recap: HubinSiklusRekapTable, Form: VisitCycleForm },
  dokumen: { Recap: HubinSettingsRekapTable, Form: HubinYearConfigModal },
}

/** How each school year's internships are visited, graded and certified. */
export default function HubinSettingsView({ hideLayout = false }) {
  // Without the frame, the tabs can stand inside a page that has its own title.
  if (hideLayout) return <Settings />
  return (
    <AcademicPageLayout title="Pengaturan PKL">
      <Settings />
    </AcademicPageLayout>
  )
}

/** Every school year, also those for which nothing is stored. */
function useYears() {
  const { rawList, activeYear } = useTahunPelajaranOptions()
  return useQuery({
    ...hubinQueries.settingsOfAllYears(),
    // An inline `select` runs again at each render, so school years that arrive after the settings
    // are still taken in.
    select: (stored) => {
      const unset = rawList
        .filter(({ id }) => !stored.some(({ tahun_pelajaran_id }) => tahun_pelajaran_id === id))
        .map(({ id, tahun }) => withDefaults({ tahun_pelajaran_id: id, tahun_ajaran: tahun }))
      // A year counts as active if its settings say so or if its name is that of the active school
      // year. Names sort as text in descending order, so 2026/2027 comes before 2025/2026. Sorting
      // happens in place, but on a new array, which leaves the cached settings as they were.
      return [...stored, ...unset]
        .map((year) => ({ ...year, is_active: year.is_active || year.tahun_ajaran === activeYear?.tahun }))
        .sort((a, b) => b.tahun_ajaran.localeCompare(a.tahun_ajaran))
    },
  })
}

function Settings() {
  const [tab, setTab] = useState<(typeof tabs)[number]['id']>('skema')
  const [edited, edit] = useState<HubinSettings>()
  const years = useYears()
  // If several years are marked active, the newest is taken; if none is, the newest of all. It is
  // undefined while loading and when there are no years, which the storage tab tells apart by
  // `years.data`.
  const active = years.data?.find(({ is_active }) => is_active) ?? years.data?.[0]
  // False for the two tabs without a table. The comparisons also narrow `tab` to the keys of
  // `byYear`.
  const group = tab !== 'periode' && tab !== 'penyimpanan' && byYear[tab]
  return (
    <div className="grid grid-cols-1 gap-3">
      <TabSwitcher
        className="max-lg:mx-gutter"
        aria-label="Pengaturan PKL"
        options={tabs}
        activeTab={tab}
        onChange={setTab}
      />
      {group && (
        <Card>
          <group.Recap years={years} onEdit={edit} />
          {edited && <group.Form year={edited} onClose={() => edit(undefined)} />}
        </Card>
      )}
      {tab === 'periode' && (
        <Suspense fallback={<Spinner />}>
          <PeriodeOperasionalKbmView scope="PKL" />
        </Suspense>
      )}
      {tab === 'penyimpanan' && (
        <SectionCard title={`Penyimpanan Berkas PKL ${active?.tahun_ajaran ?? ''}`} fullWidth>
          {active ? (
            <StorageForm year={active} />
          ) : years.data ? (
            'Belum ada tahun pelajaran'
          ) : (
            <Reading query={years} name="Pengaturan" />
          )}
        </SectionCard>
      )}
    </div>
  )
}
