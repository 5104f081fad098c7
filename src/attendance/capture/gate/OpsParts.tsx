/*
 * Supplies two small parts for gate screens: a badge for the connection, hidden from the `lg`
 * width up, and a button that opens the mass action on violations. The button keeps its own open
 * state and renders the modal only while that is true.
 */
import { ListChecks } from 'lucide-react'
import { useState } from 'react'

import { useRoleFlags } from '@/core/rights'
import { TindakMasalPelanggaranModal } from '@/student-affairs/discipline/records/embeds'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'

/** Wide screens have the frame's own. */
export const ConnectionMark = ({ isConnected }: { isConnected: boolean }) => (
  <Badge variant={isConnected ? 'success' : 'danger'} className="lg:hidden">
    {isConnected ? 'Online' : 'Terputus'}
  </Badge>
)

/** Closes the morning's late arrivals in one go, for those who coach them. */
export function MassActionButton() {
  // Both hooks must stay above the early return, since React needs the same hooks on every render.
  // Any one of the four roles is enough to see the button.
  const { isAdmin, isKesiswaan, isGerbang, isPiketGuru } = useRoleFlags()
  const [isOpen, open] = useState(false)
  if (!(isAdmin || isKesiswaan || isGerbang || isPiketGuru)) return null
  return (
    <>
      <AppButton variant="outline" className="ml-auto" onClick={() => open(true)}>
        <ListChecks aria-hidden /> Tindak Masal
      </AppButton>
      <OnDemand>{isOpen && <TindakMasalPelanggaranModal isOpen onClose={() => open(false)} />}</OnDemand>
    </>
  )
}
