/*
 * Side panels for a running meeting share one frame with a heading, a close button and a body,
 * filled once with the participant list and once with a page of tick boxes. The participant list
 * holds no state: it draws the array it is given and hands muting, inviting and closing back to
 * its caller. The tick boxes keep their state to themselves, so nothing ticked there reaches the
 * room, and it is forgotten when the panel unmounts.
 */
import { X } from 'lucide-react'
import { useState, type ReactNode } from 'react'

import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Checkbox } from '@/ui/controls/Checkbox'
import { AppAlert } from '@/ui/feedback/AppAlert'

import type { MeetingParticipant } from './rules'
import { Initials } from './VideoTile'

/**
 * `children` land directly in the flex column under the heading, so a body that should scroll
 * brings its own overflow classes, as both panels below do.
 */
type PanelProps = { title: ReactNode; subtitle?: string; actions?: ReactNode; onClose: () => void; children: ReactNode }

/** Beside the stage; on a phone, over it. */
export const SidePanel = ({ title, subtitle, actions, onClose, children }: PanelProps) => (
  <aside className="flex shrink-0 flex-col bg-surface max-md:absolute max-md:inset-0 md:w-88 md:border-l">
    <div className="flex items-center gap-2 border-b py-1.5 pr-1.5 pl-3">
      <div className="min-w-0 grow">
        <h3 className="font-semibold">{title}</h3>
        {subtitle && <p className="text-xs text-muted">{subtitle}</p>}
      </div>
      {actions}
      <IconButton label="Tutup panel" icon={X} onClick={onClose} />
    </div>
    {children}
  </aside>
)

type ParticipantsProps = {
  participants: MeetingParticipant[]
  handleMuteAll: () => void
  handleCopyLink: () => void
  onClose: () => void
}

/**
 * The title counts the array as given, so three entries read "Peserta (3)", the user's own
 * included if the caller lists it. Only the list grows and scrolls, which keeps the two buttons in
 * view below it.
 */
export const MeetingParticipantsPanel = ({
  participants,
  handleMuteAll,
  handleCopyLink,
  onClose,
}: ParticipantsProps) => (
  <SidePanel title={`Peserta (${participants.length})`} onClose={onClose}>
    <ul className="grow divide-y overflow-y-auto">
      {participants.map((participant) => (
        <li key={participant.id} className="flex items-center gap-2 px-3 py-2">
          <Initials participant={participant} className="size-8 text-xs" />
          <div className="min-w-0 grow">
            <p className="truncate font-medium">{participant.name}</p>
            <p className="text-xs text-muted">{participant.isHost ? 'Host' : 'Peserta'}</p>
          </div>
          {participant.isHandRaised && <span>✋</span>}
          <span>{participant.isAudioMuted ? '🔇' : '🎙️'}</span>
          <span className="shrink-0">{participant.isVideoOff ? '📹🚫' : '📹'}</span>
        </li>
      ))}
    </ul>
    <div className="grid grid-cols-2 gap-2 border-t p-3">
      <AppButton variant="outline" onClick={handleMuteAll}>
        Mute All
      </AppButton>
      <AppButton onClick={handleCopyLink}>Undang</AppButton>
    </div>
  </SidePanel>
)

/**
 * The labels double as React keys, so they have to stay distinct.
 */
const permissions = [
  'Bagikan Layar (Share Screen)',
  'Kirim Pesan Chat',
  'Aktifkan Suara Sendiri',
  'Mulai Video / Kamera',
]

export const MeetingSecurityPanel = ({ onClose }: { onClose: () => void }) => (
  <SidePanel title="Keamanan & Izin Rapat" onClose={onClose}>
    <div className="overflow-y-auto p-3">
      <AppAlert variant="warning" size="sm">
        Pengaturan ini belum berlaku.
      </AppAlert>
      <h4 className="mt-4 text-sm font-semibold text-muted">Izin Peserta:</h4>
      {permissions.map((label) => (
        <Box key={label} label={label} isTicked />
      ))}
      <h4 className="mt-4 text-sm font-semibold text-muted">Kontrol Ruang Rapat:</h4>
      <Box label="Kunci Ruang Rapat (Lock Meeting)" isTicked={false} />
      <Box label="Aktifkan Ruang Tunggu (Waiting Room)" isTicked />
    </div>
  </SidePanel>
)

/**
 * `isTicked` is only the starting value: `useState` reads it on the first render, and a later
 * change of the prop would not move the tick.
 */
function Box({ label, isTicked }: { label: string; isTicked: boolean }) {
  const [checked, check] = useState(isTicked)
  return <Checkbox label={label} checked={checked} onCheckedChange={check} />
}
