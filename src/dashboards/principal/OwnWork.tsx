import { useRoleFlags } from '@/core/rights'
import { DirectKbmFeed } from '@/dashboards/staff/DirectKbmFeed'
import { OwnDesks } from '@/dashboards/staff/OwnDesks'
import { useStaffTimeline } from '@/dashboards/staff/queries'

/** What an acting principal goes on doing: the day's lessons, and the desks of the other posts. */
export function OwnWork() {
  const { activeGuruId } = useRoleFlags()
  const { timeline } = useStaffTimeline(activeGuruId)
  return (
    <>
      <DirectKbmFeed timeline={timeline} guruId={activeGuruId} hidesEmptyDay />
      <OwnDesks />
    </>
  )
}
