/*
 * Decides whether a member of staff sees the whole DutyDesk with the gate included or the gate
 * panel alone. The main desk right, a place in the duty roster or a post found by holdsDutyPost
 * each suffices for the whole desk, and the title follows the same decision. In a phone frame a
 * topbar is added, whose refresh reports the desk's data as changed.
 */
import { useQuery } from '@tanstack/react-query'
import { Suspense } from 'react'

import { strukturQueries } from '@/academic/organisation/queries'
import { useIsPhoneFrame } from '@/core/breakpoints'
import { dataChanged } from '@/core/cache'
import { useRoleFlags } from '@/core/rights'
import { UniversalEcosystemTopbar } from '@/navigation/embeds'
import { usePiketGuruOptions } from '@/student-affairs/duty-roster/queries'
import { Page } from '@/ui/frame/Page'

import { DutyDesk } from './DutyDesk'
import { PiketSecurity } from './PiketSecurity'
import { holdsDutyPost } from './rules'
import { useDeskRights } from './useDeskRights'
import { usePersona } from './usePersona'

/** Duty teachers run the whole desk from their workspace; security officers have the gate alone. */
export default function StaffPiketOperasionalTab() {
  const { user, activeGuruId: guruId } = useRoleFlags()
  const { mainDesk } = useDeskRights()
  // Only the last test below needs the units, so they are not fetched when mainDesk has already
  // settled the matter.
  const units = useQuery({ ...strukturQueries.units({ is_active: true }), enabled: !mainDesk })
  const { list: roster } = usePiketGuruOptions()
  const isOnDuty =
    mainDesk ||
    roster.some(({ guru_id }) => guru_id === guruId) ||
    holdsDutyPost(units.data ?? [], { guruId, userId: user?.id })
  // Passes true whatever mainDesk says, unlike PiketPage, which passes the right itself.
  const persona = usePersona(true)
  const title = isOnDuty ? 'Meja Piket' : 'Pos Keamanan'
  const isPhone = useIsPhoneFrame()
  return (
    <Page title={title}>
      <Suspense>
        {isPhone && (
          <UniversalEcosystemTopbar
            ecosystem="piket"
            title={title}
            onRefresh={() => void dataChanged('piket', 'sesi', 'guru-izin', 'jadwal-piket')}
          />
        )}
      </Suspense>
      {isOnDuty ? <DutyDesk persona={persona} hasGate /> : <PiketSecurity />}
    </Page>
  )
}
