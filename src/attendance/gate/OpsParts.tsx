/*
 * Small pieces that both gate modes put in their top row: a badge for the connection, and two
 * buttons that open the violation dialogs. The buttons check the roles themselves, so a caller can
 * place them without asking first.
 */
import { ListChecks, ShieldAlert } from 'lucide-react'
import { useState } from 'react'

import { useRoleFlags } from '@/core/rights'
import { TindakMasalPelanggaranModal, CatatPelanggaranModal } from '@/student-affairs/violations/embeds'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'

/** Wide screens have the frame's own. */
export const ConnectionMark = ({ isConnected }: { isConnected: boolean }) => (
  <Badge variant={isConnected ? 'success' : 'danger'} className="lg:hidden">
    {isConnected ? 'Online' : 'Terputus'}
  </Badge>
)

/** For those who coach students at the gate: notes a violation, and closes the morning's late arrivals in one go. */
export function MassActionButton() {
  const { isAdmin, isKesiswaan, isGerbang, isPiketGuru } = useRoleFlags()
  // One value for both dialogs, so they can't be open together; undefined means that neither is.
  const [dialog, open] = useState<'record' | 'follow'>()
  const closing = { onClose: () => open(undefined) }
  // Comes after the hooks, which must run on each render even when the role shows nothing.
  if (!(isAdmin || isKesiswaan || isGerbang || isPiketGuru)) return null
  return (
    <>
      <IconButton label="Catat Pelanggaran" icon={ShieldAlert} className="ml-auto" onClick={() => open('record')} />
      <AppButton variant="outline" onClick={() => open('follow')}>
        <ListChecks aria-hidden /> Tindak Masal
      </AppButton>
      <OnDemand>
        {dialog === 'record' && <CatatPelanggaranModal {...closing} />}
        {dialog === 'follow' && <TindakMasalPelanggaranModal {...closing} />}
      </OnDemand>
    </>
  )
}
