/*
 * Renders the duty desk as a row of tabs with one panel mounted at a time. The persona decides
 * which tabs exist and is handed unchanged to the open panel, so the panels decide for themselves
 * what they show for it. The chosen tab is a wish that is checked against the persona's tabs on
 * each render. Around the panel stand the persona's badge and post picker, the teachers on duty,
 * and a reminder dialog offered at the main desk.
 */
import { BellRing } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'

import { useIsPhoneFrame } from '@/core/breakpoints'
import { useLiveQuery } from '@/core/live'
import { PiketNotifModal } from '@/student-affairs/duty-roster/embeds'
import { usePiketGuruOptions } from '@/student-affairs/duty-roster/queries'
import { guruIzinQueries } from '@/student-affairs/teacher-leave/queries'
import { Select } from '@/ui/controls/Select'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { ListTools } from '@/ui/data/ListTools'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Counter } from '@/ui/feedback/Badge'
import { Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import { LatePanel } from './LatePanel'
import { PermitDeskPanel } from './PermitDeskPanel'
import { PermitHistoryPanel } from './PermitHistoryPanel'
import { PiketRecapPanel } from './PiketRecapPanel'
import { PiketSecurity } from './PiketSecurity'
import type { Persona } from './usePersona'

/**
 * Both calls must stay at module level: made inside the component, they would yield a new
 * component type on each render and remount the panel. Until the code has loaded, the Suspense
 * around the panel shows a spinner in its place.
 */
const TeacherLeavePanel = lazy(() => import('@/student-affairs/teacher-leave/TeacherLeavePanel'))
const SessionMonitor = lazy(() => import('@/student-affairs/teacher-leave/SessionMonitor'))

/**
 * The order of the keys is the order of the tabs, and the keys themselves form the Tab type, so a
 * new entry also needs a look at the filter in DutyDesk.
 */
const panels = {
  izin: { label: 'Izin Siswa', Panel: PermitDeskPanel },
  terlambat: { label: 'Terlambat', Panel: LatePanel },
  gerbang: { label: 'Pos Keamanan', Panel: PiketSecurity },
  kbm: { label: 'Monitor KBM', Panel: SessionMonitor },
  guru: { label: 'Izin Guru', Panel: TeacherLeavePanel },
  riwayat: { label: 'Riwayat', Panel: PermitHistoryPanel },
  rekap: { label: 'Rekap', Panel: PiketRecapPanel },
}

type Tab = keyof typeof panels
type Props = { persona: Persona; hasGate?: boolean; firstTab?: Tab }

/** A day at the duty desk: students' permits, lessons that have not begun, and teachers' leave. */
export function DutyDesk({ persona, hasGate, firstTab = 'izin' }: Props) {
  // `firstTab` counts at mount only; a later change of the prop doesn't move the open tab.
  const [chosen, choose] = useState(firstTab)
  const [isReminding, remind] = useState(false)
  const isPhone = useIsPhoneFrame()
  const isMain = persona.mode === 'UTAMA'
  // Asked for at the main desk alone, since no other persona has the 'guru' tab that carries the
  // count. Undefined and 0 both leave the tab without a badge.
  const waiting = useLiveQuery({ ...guruIzinQueries.list({ status: 'PENDING' }), enabled: isMain }).data?.length
  // The main desk gets six tabs, or seven with `hasGate`; any other persona gets 'izin' and
  // 'riwayat'.
  const tabs = (Object.keys(panels) as Tab[]).filter((id) =>
    isMain ? id !== 'gerbang' || hasGate : id === 'izin' || id === 'riwayat',
  )
  // If 'rekap' is chosen and the persona then leaves UTAMA mode, 'izin' opens instead. `chosen`
  // keeps 'rekap', which comes back with the main desk. The fallback must be a tab that both kinds
  // of persona have.
  const tab = tabs.includes(chosen) ? chosen : 'izin'
  const { Panel } = panels[tab]
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      <div className="flex flex-wrap items-center gap-2 max-lg:px-gutter max-lg:pt-2">
        <div className="min-w-0 grow basis-72 text-sm text-muted max-lg:hidden">
          <p>
            <span className={`mr-2 rounded-sm px-1.5 py-0.5 text-xs font-medium ${persona.badgeClass}`}>
              {persona.badgeLabel}
            </span>
            {persona.subtitle}
          </p>
          {!isPhone && <OnDutyToday />}
        </div>
        {persona.options.length > 1 && (
          <Select
            aria-label="Pos piket"
            placeholder="Pilih jurusan"
            className="w-52 max-lg:w-auto max-lg:flex-1"
            options={persona.options}
            value={persona.namaJurusan ?? ''}
            onChange={persona.choose}
          />
        )}
        {isMain && <ListTools tools={[{ label: 'Notifikasi WA', icon: BellRing, onClick: () => remind(true) }]} />}
      </div>
      {persona.problem && <AppAlert variant="destructive">{persona.problem}</AppAlert>}
      <TabSwitcher
        aria-label="Meja piket"
        className="max-lg:mx-gutter"
        options={tabs.map((id) => ({
          id,
          label: panels[id].label,
          badge: id === 'guru' && !!waiting && <Counter>{waiting}</Counter>,
        }))}
        activeTab={tab}
        onChange={choose}
      />
      <Suspense fallback={<Spinner />}>
        <Panel persona={persona} />
      </Suspense>
      {isPhone && <OnDutyToday />}
      <OnDemand>{isReminding && <PiketNotifModal onClose={() => remind(false)} />}</OnDemand>
    </div>
  )
}

function OnDutyToday() {
  // `data` tells "not known yet", shown as '-', from a loaded but empty roster, shown as 'belum
  // dijadwalkan'.
  const { data, options } = usePiketGuruOptions()
  const names = options.map(({ label }) => label).join(' • ') || 'belum dijadwalkan'
  return (
    <p className="text-sm text-muted max-lg:px-gutter lg:mt-1 lg:line-clamp-2" title={data && names}>
      Guru piket hari ini: {data ? names : '-'}
    </p>
  )
}
