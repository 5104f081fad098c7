/*
 * Gives a short card for one member, as a sheet from the bottom on a phone and a centred dialog
 * elsewhere. Its heading, which the full profile uses too, offers a button for each way of
 * reaching the member that the caller supplied. Every button on the card closes it first and then
 * hands the member to its action.
 */
import { Info, MessageSquare, Phone, Video } from 'lucide-react'

import { useIsMobile } from '@/core/breakpoints'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal } from '@/ui/dialog/Modal'

import { ChatAvatar } from './ChatAvatar'
import type { MemberSummary } from './rules'

type Action = (member: MemberSummary) => void
/**
 * An action left out hides its button. Closing is required because each button calls it.
 */
export type MemberActions = { onClose: () => void; onMessage?: Action; onAudioCall?: Action; onVideoCall?: Action }

export function MemberQuickCard({
  onViewInfo,
  ...props
}: MemberActions & { member: MemberSummary; onViewInfo: Action }) {
  // The rest stays together so that it can be spread into the heading; only onViewInfo is taken
  // out, for the button below.
  const { member, onClose } = props
  return (
    <Modal
      label={member.name}
      size="sm"
      closeLabel="Tutup"
      placement={useIsMobile() ? 'bottom' : 'center'}
      onClose={onClose}
    >
      <MemberHeading {...props} subtitle={member.role} messageLabel="Kirim Pesan" />
      <AppButton
        variant="secondary"
        className="mt-2 w-full"
        onClick={() => {
          // Closing comes first: if both callbacks set the same state of the parent, the later
          // call has to be the one that opens the profile.
          onClose()
          onViewInfo(member)
        }}
      >
        <Info aria-hidden /> Info Lengkap Profil
      </AppButton>
    </Modal>
  )
}

type HeadingProps = MemberActions & { member: MemberSummary; subtitle: string; messageLabel: string }

/** Who somebody is, and the ways to reach them. */
export function MemberHeading({
  member,
  subtitle,
  messageLabel,
  onClose,
  onMessage,
  onAudioCall,
  onVideoCall,
}: HeadingProps) {
  // The fixed tuple type keeps label, icon and action apart when they are destructured below. The
  // label is also the React key, so messageLabel must differ from the other two.
  const ways = [
    [messageLabel, MessageSquare, onMessage],
    ['Telepon', Phone, onAudioCall],
    ['Video', Video, onVideoCall],
  ] as const
  return (
    <div className="grid justify-items-center text-center">
      <ChatAvatar src={member.avatar} name={member.name} size="xl" />
      <h3 className="mt-2 text-lg font-semibold">{member.name}</h3>
      <p className="text-muted">{subtitle}</p>
      <div className="mt-4 flex w-full gap-2">
        {ways.map(
          ([label, Icon, act]) =>
            act && (
              <AppButton
                key={label}
                variant="outline"
                className="h-auto flex-1 flex-col gap-1 px-1 py-2 text-sm"
                onClick={() => {
                  onClose()
                  act(member)
                }}
              >
                <Icon aria-hidden /> {label}
              </AppButton>
            ),
        )}
      </div>
    </div>
  )
}
