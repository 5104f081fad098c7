/*
 * Presents the cadet programme as a page whose sections stay mounted once they have been opened. A
 * list of opened ids drives everything: the last id is the visible tab, and the earlier ones are
 * kept hidden by Activity. Sections receive the same open function as the tab switcher, so a link
 * inside a section and a click on a tab take the same path.
 */
import { Activity, Suspense, useState } from 'react'

import { useIsReader } from '@/core/rights'
import { AcademicFilterBar } from '@/pickers/period/AcademicFilterBar'
import { readsCadets } from '@/student-affairs/readers'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { InfraErrorBoundary } from '@/ui/frame/InfraErrorBoundary'

import { pageFigures, ScheduleStrip, TabPlaceholder } from './ProgrammeHead'
import { useCadetWorkspace } from './useCadetWorkspace'

export default function ProgramKetarunaanPage({ hideLayout = false }: { hideLayout?: boolean }) {
  const canView = useIsReader(readsCadets)
  const { programme, toolbarProps, menu, sectionsOf } = useCadetWorkspace()
  // The last one is shown. The others keep what was typed into them.
  const [opened, setOpened] = useState(['ringkasan'])
  // Moves the id to the end without ever listing it twice. From ringkasan, laporan_tim, opening
  // ringkasan gives laporan_tim, ringkasan.
  const open = (id: string) => setOpened([...opened.filter((other) => other !== id), id])
  const shown = opened.at(-1)
  // The schedule rules are left out of the switcher, and a short label is preferred where the menu
  // has one.
  const tabs = menu
    .filter(({ id }) => id !== 'aturan_presensi')
    .map(({ id, label, shortLabel }) => ({ id, label: shortLabel ?? label }))
  const sections = sectionsOf(open)
  // The opened sections are drawn in sorted order, not in the order of opening, so switching back
  // and forth changes only their mode and does not move them in the page. Hidden ones keep state
  // and DOM, but React cleans up their effects until they are shown again.
  const content = (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      <div className="flex flex-wrap items-center gap-2 print:hidden">
        <div className="min-w-0 grow basis-96">
          <ScheduleStrip of="cadet" programme={programme} />
        </div>
        <AcademicFilterBar variant="plain" {...toolbarProps} enableKelas={false} />
      </div>
      <TabSwitcher className="max-lg:mx-gutter print:hidden" options={tabs} value={shown} onChange={open} />
      {opened.toSorted().map((id) => (
        <Activity key={id} mode={id === shown ? 'visible' : 'hidden'}>
          <InfraErrorBoundary fallbackTitle="Program Ketarunaan gagal ditampilkan">
            <Suspense fallback={<TabPlaceholder />}>{sections[id]}</Suspense>
          </InfraErrorBoundary>
        </Activity>
      ))}
    </div>
  )
  if (hideLayout) return content
  return (
    <AcademicPageLayout
      title="Program Ketarunaan"
      hardeningModuleKey="program_ketarunaan"
      canView={canView}
      permissionMessage="Anda tidak memiliki izin untuk mengakses modul Program Ketarunaan."
      stats={pageFigures({ of: 'cadet', programme })}
      isLoadingStats={programme.isLoading}
    >
      {content}
    </AcademicPageLayout>
  )
}
