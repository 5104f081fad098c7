/*
 * Picks the landing screen by the user's role: platform staff are redirected, roles listed in
 * `visitors` get their own view in a card, and everybody else gets the staff dashboard, which is
 * loaded only when it is rendered.
 */
import { lazy, Suspense } from 'react'
import { Navigate } from 'react-router'

import { UniversalCoopMemberView } from '@/cooperative/governance/embeds'
import { useAuthStore, type SessionUser } from '@/core/session'
import { ParentDashboard, SiswaDashboard } from '@/dashboards/embeds'
import { homePath } from '@/navigation/home/rules'
import { Spinner } from '@/ui/feedback/Feedback'
import { Card, Page } from '@/ui/frame/Page'

const UnifiedStaffDashboard = lazy(() => import('./UnifiedStaffDashboard'))

/** Where everybody lands after signing in. */
export default function DashboardPage() {
  const user = useAuthStore((session) => session.user)
  const home = homePath(user)
  // `replace` keeps this page out of the history, so the back button does not lead into the
  // redirect again.
  if (isPlatformStaff(user)) return <Navigate to={home} replace />
  const Visitor = visitors[user?.role.name ?? '']
  if (!Visitor) {
    return (
      <Suspense fallback={<Spinner />}>
        <UnifiedStaffDashboard />
      </Suspense>
    )
  }
  return (
    <Page title="Beranda">
      <Card>
        <Visitor />
      </Card>
    </Page>
  )
}

/**
 * A plain `ADMIN` does not match and so lands on the staff dashboard.
 */
const isPlatformStaff = (user: SessionUser | null) => /^(SUPERADMIN$|PLATFORM_)/.test(user?.role.name ?? '')

/** Who does not work at the school. */
const visitors: Record<string, typeof SiswaDashboard | undefined> = {
  SISWA: SiswaDashboard,
  STUDENT: SiswaDashboard,
  ORANG_TUA: ParentDashboard,
  ANGGOTA_KOPERASI_EXTERNAL: UniversalCoopMemberView,
}
