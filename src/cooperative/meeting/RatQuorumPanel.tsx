/*
 * Shows the quorum figures of a meeting and, for managers, the buttons that move it through its
 * lifecycle. Figures come from the separate quorum data when given, else from the meeting. The
 * buttons hold no state and send nothing themselves: they report the wanted status to the parent
 * through callbacks, and the next button appears once the parent passes in a meeting with the new
 * status.
 */
import { RefreshCw } from 'lucide-react'

import { percentText } from '@/core/percent'
import { AnalyticsCard, AnalyticsRow } from '@/ui/cards/AnalyticsCard'
import { AppButton } from '@/ui/controls/AppButton'

import { isOver, meetingStatusLabel, type RatMeeting, type RatMeetingStatus, type RatQuorumStats } from './rules'

/**
 * An absent onResyncQuorum or onOpenClosureWizard also decides what is shown: without the first
 * there is no sync button, and without the second a closed meeting offers no SHU distribution.
 */
type Props = {
  currentMeeting: RatMeeting
  quorumData?: RatQuorumStats
  isLoading?: boolean
  canManage?: boolean
  onLifecycleAdvance?: (status: RatMeetingStatus, label: string) => void
  isAdvancingLifecycle?: boolean
  onOpenClosureWizard?: () => void
  onResyncQuorum?: () => void
  isResyncingQuorum?: boolean
}

export function RatQuorumPanel(props: Props) {
  const { currentMeeting, quorumData, isLoading, canManage } = props
  const { totalEligibleMembers, quorumTarget, actualAttendance } = quorumData ?? currentMeeting
  // The verdict delivered with quorumData wins over a local comparison. Without it the test is
  // inclusive, so 51 present against a target of 51 counts as reached. The percentage is shown
  // only when quorumData exists.
  const isReached = quorumData?.isQuorumReached ?? actualAttendance >= quorumTarget
  const card = { isLoading, mobileCompact: true, variant: 'compact-premium' } as const
  return (
    <section aria-label="Kuorum Sidang" className="grid gap-2">
      <div className="flex flex-wrap items-center gap-2 max-lg:px-gutter">
        <h3 className="mr-auto font-semibold max-sm:w-full">Kuorum Sidang</h3>
        {canManage && <Lifecycle {...props} />}
      </div>
      <AnalyticsRow>
        <AnalyticsCard {...card} title="Anggota Aktif" value={`${totalEligibleMembers} Orang`} />
        <AnalyticsCard {...card} title="Target Kuorum" value={`${quorumTarget} Orang`} />
        <AnalyticsCard
          {...card}
          title="Kehadiran"
          value={`${actualAttendance} Orang${quorumData ? ` (${percentText(quorumData.percentage)})` : ''}`}
          subtitle={isReached ? 'Kuorum Sah' : 'Belum Kuorum'}
          gradient={isReached ? 'from-success-soft to-surface' : 'from-warning-soft to-surface'}
        />
        <AnalyticsCard {...card} title="Status Sidang" value={meetingStatusLabel(currentMeeting.status)} />
      </AnalyticsRow>
    </section>
  )
}

/**
 * A meeting without a status is treated as a draft, so it offers "Buka Registrasi".
 */
function Lifecycle({ currentMeeting: { status = 'DRAFT' }, onOpenClosureWizard, onResyncQuorum, ...props }: Props) {
  // When given, instead replaces the direct status change. Closing uses this to open the wizard
  // first; with no wizard callback the button falls back to reporting CLOSED to the parent.
  const step = (next: RatMeetingStatus, label: string, instead?: () => void) => (
    <AppButton
      variant={next === 'CLOSED' ? 'danger' : 'primary'}
      isLoading={props.isAdvancingLifecycle}
      onClick={instead ?? (() => props.onLifecycleAdvance?.(next, label))}
    >
      {label}
    </AppButton>
  )
  // The status conditions do not overlap, so at most one step is offered. A meeting still in
  // REGISTRATION_OPEN can be started too, so this panel does not hold the session back until
  // quorum is reached.
  return (
    <>
      {onResyncQuorum && !isOver(status) && (
        <AppButton
          variant="outline"
          title="Sinkronkan ulang basis kuorum dengan jumlah anggota aktif terkini di database"
          isLoading={props.isResyncingQuorum}
          onClick={onResyncQuorum}
        >
          {!props.isResyncingQuorum && <RefreshCw aria-hidden />} Sinkron Kuorum
        </AppButton>
      )}
      {(status === 'DRAFT' || status === 'SCHEDULED') && step('REGISTRATION_OPEN', 'Buka Registrasi')}
      {(status === 'REGISTRATION_OPEN' || status === 'QUORUM_REACHED') && step('IN_SESSION', 'Mulai Sidang')}
      {status === 'IN_SESSION' && step('CLOSED', 'Tutup Sidang', onOpenClosureWizard)}
      {status === 'CLOSED' && onOpenClosureWizard && (
        <AppButton onClick={onOpenClosureWizard}>Distribusi SHU</AppButton>
      )}
    </>
  )
}
