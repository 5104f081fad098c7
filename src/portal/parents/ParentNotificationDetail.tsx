/*
 * Shows one notification in full. It is handed over in the router's location state and not
 * fetched, so an address opened by hand has nothing to show and ends in the notice.
 */
import { BellOff } from 'lucide-react'
import { useLocation, useNavigate } from 'react-router'

import { AppButton } from '@/ui/controls/AppButton'
import { Notice } from '@/ui/feedback/Feedback'

import { dateAt, timeAt } from './clock'
import { DASHBOARD, Panel, ParentPage } from './ParentPage'
import type { ParentNotification } from './rules'
import { useChosenChild } from './state'

export function ParentNotificationDetail() {
  const navigate = useNavigate()
  const child = useChosenChild()
  // State is null when a link passed none, hence the empty object. The cast checks nothing at run
  // time. `siswaId` may be missing, and then the comparison with the chosen child is skipped.
  const { notif, siswaId } = (useLocation().state ?? {}) as { notif?: ParentNotification; siswaId?: string }
  // The browser's history outlives a logout, and the next link may be another family's.
  if (!notif || !child || (siswaId && siswaId !== child.siswa_id)) {
    return (
      <Notice icon={BellOff} title="Notifikasi tidak ditemukan.">
        <AppButton variant="primary" onClick={() => void navigate(DASHBOARD)}>
          Kembali ke Dashboard
        </AppButton>
      </Notice>
    )
  }
  return (
    <ParentPage title="Detail Notifikasi" toPrevious>
      <Panel title={notif.title}>
        <p className="text-sm text-muted">
          {dateAt(child, notif.created_at)} · {timeAt(child, notif.created_at)}
        </p>
        <p className="whitespace-pre-line">{notif.message}</p>
      </Panel>
    </ParentPage>
  )
}
