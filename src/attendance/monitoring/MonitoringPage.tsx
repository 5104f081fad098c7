/*
 * Wraps the monitoring desk in a page. A head who is also an admin is not put in executive mode.
 */
import { useRoleFlags } from '@/core/rights'
import { PageLayout } from '@/ui/frame/PageLayout'

import MonitoringKbmWidget from './MonitoringKbmWidget'

export default function MonitoringPage() {
  const { isKepalaSekolah, isAdmin } = useRoleFlags()
  return (
    <PageLayout title="Live Monitoring KBM">
      <MonitoringKbmWidget isExecutive={!!isKepalaSekolah && !isAdmin} />
    </PageLayout>
  )
}
