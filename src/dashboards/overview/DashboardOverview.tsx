/*
 * Chooses the dashboard an account sees after signing in and lets it switch to the others it has.
 * The tabs and the first of them come from `./rules`; a `tab` in the address, the choice made here
 * and that first tab then decide, in this order, which one is shown. Platform accounts are sent on
 * to their own home. Two effects run beside this: one notes an officer's duty in local storage,
 * the other reports from the phone app.
 */
import clsx from 'clsx'
import { lazy, Suspense, useEffect, useEffectEvent, useState, type ComponentType } from 'react'
import { Navigate, useSearchParams } from 'react-router'

import { SatpamDashboard } from '@/attendance/security-desk/embeds'
import { UniversalCoopMemberView } from '@/cooperative/portal/embeds'
import { getMyPetugasStatus } from '@/core/authApi'
import { isNativeApp } from '@/core/phone'
import { useRoleFlags } from '@/core/rights'
import type { SessionUser } from '@/core/session'
import { UnifiedStaffDashboard } from '@/dashboards/staff/embeds'
import { homePath } from '@/navigation/home/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Spinner } from '@/ui/feedback/Feedback'
import { AwaitedDesk } from '@/ui/frame/SideMenu'

import { arrivalOf, buildDashboardTabs, deskFrame, type DashboardTabId } from './rules'

/**
 * Created once, outside the component: a `lazy` made while rendering would be a new type each
 * time, and the dashboard would lose its state.
 */
const KepalaSekolahDashboard = lazy(() => import('@/dashboards/principal/KepalaSekolahDashboard'))
const ProctorCall = lazy(() => import('@/dashboards/staff/ProctorCall'))
const ParentDashboard = lazy(() => import('./ParentHome'))
const SiswaDashboard = lazy(() => import('@/dashboards/student/SiswaDashboard'))
const PetugasDashboard = lazy(() => import('@/dashboards/class-officers/PetugasDashboard'))

/**
 * As a `Record` over the tab ids, it fails to compile when a new tab has no dashboard.
 */
const dashboards: Record<DashboardTabId, ComponentType> = {
  overview: lazy(() => import('./SchoolOverview')),
  gerbang: SatpamDashboard,
  petugas: PetugasDashboard,
  kepsek_dashboard: KepalaSekolahDashboard,
  unified_staff: UnifiedStaffDashboard,
  siswa: SiswaDashboard,
  ortu: ParentDashboard,
  coop_member: UniversalCoopMemberView,
}

/** Where everybody lands after signing in. An address with a `tab` names a desk of the staff's workspace. */
export default function DashboardOverview() {
  const { user, isAdmin } = useRoleFlags()
  const [address, setAddress] = useSearchParams()
  // The mere presence counts, so an empty `?tab=` names the workspace as well.
  const namesDesk = address.has('tab')
  const [chosen, choose] = useState<DashboardTabId>()
  useOfficerMark(user)
  useDeviceReport(user)
  // The hooks stand above this return because React needs the same ones at each render; both
  // effects therefore accept a null user.
  if (!user) return null
  // The `$` belongs to SUPERADMIN alone: that name must match in full, while PLATFORM_ is a
  // prefix.
  if (/^(SUPERADMIN$|PLATFORM_)/.test(user.role.name)) return <Navigate to={homePath(user)} replace />

  const tabs = buildDashboardTabs(user, isAdmin)
  const first = arrivalOf(user, tabs)
  // Pupils, parents and cooperative members stay on their own dashboard even if the address has a
  // `tab`.
  const isVisitor = first === 'siswa' || first === 'ortu' || first === 'coop_member'
  // With `?tab=admin`, staff get the workspace. Otherwise the choice counts while it is still
  // among the tabs, and the first tab takes over if it has gone.
  const current = namesDesk && !isVisitor ? 'unified_staff' : (tabs.find(({ id }) => id === chosen)?.id ?? first)
  const Dashboard = dashboards[current]
  // The workspace has its own way to every desk, but none to the officer's dashboard.
  const offersTabs = !namesDesk || tabs.some(({ id }) => id === 'petugas')
  // A single tab needs no switch, and whoever holds the position GERBANG gets none at all.
  const showsTabs = tabs.length > 1 && offersTabs && !user.position_codes?.includes('GERBANG')
  return (
    <>
      {(showsTabs || current === 'overview') && (
        <div className={clsx('mb-2 flex items-center gap-2 lg:mb-4', showsTabs ? 'max-lg:m-gutter' : 'max-lg:hidden')}>
          {showsTabs && (
            <TabSwitcher
              aria-label="Dashboard"
              options={tabs}
              value={current}
              onChange={(id) => {
                choose(id)
                // While the address has a `tab`, the workspace wins over `chosen`, so the address
                // must be cleared for the new choice to show.
                if (namesDesk && id !== 'unified_staff') setAddress({})
                remember(`preferred_view_${user.id}`, id)
              }}
            />
          )}
          {current === 'overview' && (
            // A phone's dock leads there.
            <AppButton className="ml-auto max-lg:hidden" onClick={() => setAddress({ tab: 'admin' })}>
              Buka Dashboard Admin
            </AppButton>
          )}
        </div>
      )}
      <Suspense
        fallback={
          <AwaitedDesk {...deskFrame(user, isAdmin, address.get('tab'))}>
            <Spinner />
          </AwaitedDesk>
        }
      >
        <Dashboard />
      </Suspense>
      {/* The workspace calls them by itself. */}
      {(current === 'gerbang' || current === 'kepsek_dashboard') && (
        <Suspense>
          <ProctorCall />
        </Suspense>
      )}
    </>
  )
}

function remember(key: string, value: string) {
  try {
    // `setItem` throws when the quota is used up or the browser blocks storage.
    localStorage.setItem(key, value)
  } catch {
    // A full storage keeps nobody from their dashboard.
  }
}

/** Notes on the device whether somebody serves as a class's attendance officer. */
function useOfficerMark(user: SessionUser | null) {
  // Null or false for other roles and for nobody signed in, which ends the effect at once.
  const id = user && /^(SISWA|GURU|PETUGAS_KELAS)$/.test(user.role.name) && user.id
  useEffect(() => {
    if (!id) return
    // A failed request is noted as "false", just like the answer that the person isn't active.
    void getMyPetugasStatus()
      .then(
        ({ data }) => !!data?.active,
        () => false,
      )
      .then((isActive) => remember(`petugas_active_${id}`, String(isActive)))
  }, [id])
}

/** When the phone app started, its owner may not have been signed in yet. */
function useDeviceReport(user: SessionUser | null) {
  // `useEffectEvent` sees the latest user without making the object a dependency, so a refreshed
  // user with the same id sends no second report.
  const report = useEffectEvent(() => {
    // Neither a browser nor an impersonated session reports.
    if (!isNativeApp() || user?.is_impersonated) return
    // Loaded on demand, so browsers never fetch it from here; if loading fails, the report is
    // dropped silently.
    import('@/shell/telemetry/writes').then(
      ({ sendUniversalAppTelemetryPing }) => sendUniversalAppTelemetryPing(user),
      () => {},
    )
  })
  // Runs on mount, even with nobody signed in, and again once the id changes from undefined to
  // that of the user.
  useEffect(() => report(), [user?.id])
}
