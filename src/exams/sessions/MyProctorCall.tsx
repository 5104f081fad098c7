/*
 * Narrows the viewer's proctoring sessions to those live or due and not yet answered, then offers
 * them together in one modal. Closing it marks every listed session as answered in component
 * state, while entering a desk rewrites the search parameters to that session.
 */
import { useState } from 'react'
import { useSearchParams } from 'react-router'

import { useServerNow } from '@/core/useNow'
import { useCbtOperationMode, useMyPengawasCbtSchedules } from '@/exams/queries'
import { useFreeMoment } from '@/ui/dialog/useFreeMoment'

import { CbtPengawasDispatchModal } from './CbtPengawasDispatchModal'
import { isCallDismissed } from './dismissals'
import { isSessionDue, isSessionLive } from './rules'

/** The duty call on a teacher's home, for sessions that run or whose time has come. */
export default function MyProctorCall({ guruNama }: { guruNama?: string }) {
  const { myPengawasCbtData } = useMyPengawasCbtSchedules()
  const { activeEvent } = useCbtOperationMode()
  const [address, go] = useSearchParams()
  const now = useServerNow(30_000)
  // Holds where the tab's storage does not.
  const [answered, answer] = useState<string[]>([])
  // Answers are keyed by id plus status, so a session answered before it starts calls again once
  // its status changes.
  const live = myPengawasCbtData
    .filter((jadwal) => isSessionLive(jadwal, now) || isSessionDue(jadwal, now))
    .filter((jadwal) => !isCallDismissed(jadwal, activeEvent?.id) && !answered.includes(jadwal.id + jadwal.status))
  const isElsewhere = !['pengawas_cbt', 'cbt'].includes(address.get('subtab') ?? '')
  // On the two proctoring subtabs the hook gets false; a missing subtab counts as elsewhere.
  const isOpen = useFreeMoment(isElsewhere && live.length > 0)
  if (!isOpen) return null
  return (
    <CbtPengawasDispatchModal
      liveSchedules={live}
      guruNama={guruNama}
      eventId={activeEvent?.id}
      eventName={activeEvent?.nama_event}
      onClose={() => answer([...answered, ...live.map(({ id, status }) => id + status)])}
      onEnterMejaPengawas={(sesi) => go({ tab: 'ringkasan', subtab: 'pengawas_cbt', sesi })}
    />
  )
}
