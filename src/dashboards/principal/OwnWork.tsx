import { useQuery } from '@tanstack/react-query'
import { Presentation } from 'lucide-react'
import { useNavigate } from 'react-router'

import { useRoleFlags } from '@/core/rights'
import { bebanGuruQueries } from '@/curriculum/queries'
import { DirectKbmFeed } from '@/dashboards/staff/DirectKbmFeed'
import { OwnDesks } from '@/dashboards/staff/OwnDesks'
import { useStaffTimeline } from '@/dashboards/staff/queries'
import { HubCard, HubListRow } from '@/ui/cards/Hub'

/** What an acting principal goes on doing: the day's lessons, what belongs to them, and the desks of the other posts. */
export function OwnWork() {
  const { activeGuruId } = useRoleFlags()
  const { timeline } = useStaffTimeline(activeGuruId)
  const navigate = useNavigate()
  const loads = useQuery({ ...bebanGuruQueries.list(), enabled: !!activeGuruId, staleTime: 300_000 })
  const teaches = loads.data?.some(({ id, current_jp }) => id === activeGuruId && current_jp !== 0)
  return (
    <>
      <DirectKbmFeed timeline={timeline} guruId={activeGuruId} hidesEmptyDay />
      {teaches && (
        <HubCard noPadding>
          <HubListRow
            title="Ruang Mengajar Saya"
            subtitle="Jadwal, perangkat ajar, bank soal, dan nilai"
            icon={Presentation}
            onClick={() => void navigate('/dashboard?tab=ringkasan&subtab=agenda')}
          />
        </HubCard>
      )}
      <OwnDesks />
    </>
  )
}
