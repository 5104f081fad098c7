import { lazy, Suspense } from 'react'

import { UniversalCoopMemberView } from '@/cooperative/portal/embeds'
import { useRoleFlags } from '@/core/rights'
import { Spinner } from '@/ui/feedback/Feedback'

const KoperasiDashboard = lazy(() => import('./KoperasiDashboard'))

/** Opens the board's desk to officers, and the member's own page to everybody else. */
export default function CooperativeDashboard() {
  const { isExternalMember, isSiswa, isKoperasi, isAdmin, canAny } = useRoleFlags()
  // Members from outside count as the cooperative's people, too.
  const isOfficer =
    !isExternalMember && !isSiswa && (isKoperasi || isAdmin || canAny(['coop.pos.access', 'coop.manage']))
  return <Suspense fallback={<Spinner />}>{isOfficer ? <KoperasiDashboard /> : <UniversalCoopMemberView />}</Suspense>
}
