import { lazy, Suspense, useEffect, useEffectEvent, type ReactNode } from 'react'
import { useSearchParams } from 'react-router'

import { StaffProfilGuruTab } from '@/access/profile/embeds'
import { useAuth } from '@/core/auth'
import { cache } from '@/core/cache'
import { useAuthStore } from '@/core/session'
import { deskFrame } from '@/dashboards/overview/rules'
import { MyProctorDuties } from '@/exams/sessions/embeds'
import { NilaiPklView } from '@/internship/grading/embeds'
import { UniversalEcosystemTopbar } from '@/navigation/embeds'
import { resolveHomeDashboard } from '@/navigation/home/rules'
import { StaffWeeklyScheduleWidget } from '@/schedule/week/embeds'
import { HubCard } from '@/ui/cards/Hub'
import { Spinner } from '@/ui/feedback/Feedback'
import { InfraErrorBoundary } from '@/ui/frame/InfraErrorBoundary'
import { Page } from '@/ui/frame/Page'
import { AwaitedDesk } from '@/ui/frame/SideMenu'
import { useEcosystem } from '@/ui/theme/EcosystemProvider'

import { useJournal } from './DirectKbmFeed'
import { useStaffFacts, type StaffFacts } from './facts'
import ProctorCall from './ProctorCall'
import { useStaffTimeline } from './queries'
import { screens } from './screens'
import { sectionsOf } from './sections'
import { StaffActionHubTab } from './StaffActionHubTab'
import { StaffBerandaTab } from './StaffBerandaTab'
import { StaffHome } from './StaffHome'
import { homeTabOf, openedTab, tabsOf, type StaffTab } from './tabs'
import { useKbmSessionAlerts } from './useKbmSessionAlerts'
import { WorkspaceTabs } from './WorkspaceTabs'

// Few schools have roles of their own.
const RoleHome = lazy(() => import('./RoleHome'))

/** Where all of the school's staff work: one tab for each of somebody's desks. */
export default function UnifiedStaffDashboard() {
  const staff = useStaffFacts()
  const day = useStaffTimeline(staff.activeGuruId)
  useKbmSessionAlerts({ schedules: day.timelineItems })
  const { tabs, tab, home } = useGuardedTab(staff)

  const frame = staff.user ? deskFrame(staff.user, staff.isAdmin, tab?.id ?? null) : { hasMenu: false }
  const waiting = (
    <AwaitedDesk {...frame} hasTabs={!tab}>
      <Spinner />
    </AwaitedDesk>
  )
  if (!tab) return waiting
  return (
    <div className="lg:first:-mt-4">
      <title>{`${tab.label} · Kelvora`}</title>
      <div className="lg:mr-[calc(-1rem-var(--beside))] lg:mb-4 lg:-ml-4">
        <WorkspaceTabs tabs={tabs} active={tab} />
      </div>
      <InfraErrorBoundary place={tab.id} fallbackTitle={`${tab.label} gagal ditampilkan`}>
        <Suspense key={tab.id} fallback={waiting}>
          <TabScreen tab={tab} staff={staff} day={day} />
        </Suspense>
      </InfraErrorBoundary>
      {[home?.id, 'ringkasan'].includes(tab.id) && <ProctorCall />}
    </div>
  )
}

/** The tab in the address. Whoever may not open it is led to his own first one, without a step in the history. */
function useGuardedTab(staff: StaffFacts) {
  const { user, isLoading } = useAuth()
  const [query, setQuery] = useSearchParams()
  const tabs = tabsOf(staff)
  const tab = openedTab(query.get('tab'), tabs, staff, query.get('subtab'))
  const homeId = resolveHomeDashboard(user).tab
  // That of an administrator who is the principal, too, is not among his tabs.
  const home = openedTab(homeId, tabs, staff) ?? homeTabOf(tabs, homeId)

  const correct = useEffectEvent(() => {
    // What somebody may do is known only once his record is complete.
    if (!tab && home && !useAuthStore.getState().isLoading) setQuery({ tab: home.id }, { replace: true })
  })
  const isRefused = !tab
  useEffect(() => correct(), [isRefused, isLoading])
  return { tabs, tab, home }
}

type ScreenProps = { tab: StaffTab; staff: StaffFacts; day: ReturnType<typeof useStaffTimeline> }

function TabScreen({ tab, staff, day: { timeline } }: ScreenProps) {
  const { id, label } = tab
  const section = useSearchParams()[0].get('subtab')
  const refresh = () => void cache.invalidateQueries({ refetchType: 'active' })
  const own = (content: ReactNode) => (
    <Page title={label}>
      <div>
        <Bar title={label} isHome={id === 'ringkasan'} onRefresh={refresh} isRefreshing={timeline.isRefetching} />
        {content}
      </div>
    </Page>
  )
  if (id === 'profil') return own(<StaffProfilGuruTab waliKelasNama={staff.waliKelasNama} />)
  if (id === 'action_hub') return own(<AllTasks />)
  if (id === 'jadwal')
    return own(
      <HubCard noPadding>
        <StaffWeeklyScheduleWidget guruId={staff.activeGuruId} />
      </HubCard>,
    )
  // A principal who teaches has the teachers' sections behind his own first page.
  const isSpecialHome = staff.isPureGerbangStaff || (staff.isKepsek && !section)
  if (id === 'ringkasan' && !isSpecialHome && !staff.hasOwnRole && (staff.teaches || staff.isTeacherAccount))
    return own(<StaffBerandaTab staff={staff} timeline={timeline} />)
  if (id === 'ringkasan' && section && Object.hasOwn(duties, section))
    return own(<HubCard noPadding>{duties[section]}</HubCard>)
  if (id === 'ringkasan' && !isSpecialHome)
    return own(staff.hasOwnRole ? <RoleHome staff={staff} /> : <StaffHome staff={staff} timeline={timeline} />)
  const shown = id !== 'ringkasan' ? id : staff.isKepsek ? 'kepsek' : 'gerbang'
  const Screen = screens[shown]
  if (Screen && shown === 'gerbang')
    return (
      <Page title={label}>
        <Screen />
      </Page>
    )
  // The class's roll has no desk among the staff's: its link leads to the lessons.
  return Screen ? <Screen /> : own(<StaffBerandaTab staff={staff} timeline={timeline} />)
}

function AllTasks() {
  const journal = useJournal()
  return (
    <>
      <StaffActionHubTab onOpenJournal={({ id }) => journal.openJournal({ sesiId: id as string })} />
      {journal.dialog}
    </>
  )
}

/** Of the teachers' sections, those that fall to others, too: the principal examines, and the office watches over exams. */
const duties: Record<string, ReactNode> = {
  pengawas_cbt: <MyProctorDuties />,
  sidang_guru: <NilaiPklView asExaminer />,
}

type BarProps = { title: string; isHome: boolean; onRefresh: () => void; isRefreshing: boolean }

/** On phones, above the workspace's own screens. From a section one returns to the day. */
function Bar({ title, isHome, ...refresh }: BarProps) {
  const { ecosystem } = useEcosystem()
  const subtab = useSearchParams()[0].get('subtab')
  // Only the dock leads to the timetable.
  const sections = [...sectionsOf({ isPengujiSidang: true }), { id: 'jadwal', label: 'Jadwal Mengajar' }]
  const section = isHome ? sections.find(({ id }) => id === subtab) : undefined
  return (
    <UniversalEcosystemTopbar
      ecosystem={ecosystem}
      title={section?.label ?? title}
      hideBack={isHome && !section}
      backTo="/dashboard?tab=ringkasan"
      {...refresh}
    />
  )
}
