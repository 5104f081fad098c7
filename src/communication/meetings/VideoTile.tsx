/*
 * Shows one participant as a tile with a picture or initials, and a strip with the name and signs.
 * Whether there is a picture depends on the participant's own flag and on the live state of the
 * video tracks, which a hook follows through their events. The picture element stays mounted and
 * merely turns invisible, so it is ready when the tracks resume.
 */
import clsx from 'clsx'
import { useCallback, useSyncExternalStore, type ReactNode } from 'react'

import { firstLetters } from '@/communication/media/rules'
import { Picture } from '@/communication/media/StreamPlayers'
import { pressable } from '@/ui/controls/pressable'

import type { MeetingParticipant } from './rules'

type Props = {
  participant: MeetingParticipant
  stream: MediaStream | undefined
  isActiveSpeaker?: boolean
  isCompact?: boolean
  onClick?: () => void
  className?: string
  /** In place of the name and its signs. */
  children?: ReactNode
}

/** One participant: the picture while there is one, else the initials. */
export function VideoTile({ participant, stream, isActiveSpeaker, isCompact, onClick, className, children }: Props) {
  // The hook has to be called first: behind the flag it would be skipped on some renders, which
  // React forbids.
  const hasPicture = useHasPicture(stream) && !participant.isVideoOff
  return (
    <div
      {...pressable(onClick)}
      className={clsx(
        'relative grid place-items-center overflow-hidden rounded-lg border-2 bg-surface',
        isActiveSpeaker && 'border-green-solid',
        className,
      )}
    >
      <Picture
        stream={stream}
        aria-label={participant.name}
        className={clsx('absolute inset-0 size-full bg-black object-contain', !hasPicture && 'invisible')}
      />
      {!hasPicture && (
        <Initials participant={participant} className={isCompact ? 'size-9 text-sm' : 'size-20 text-2xl'} />
      )}
      <div
        className={clsx(
          'absolute bottom-1.5 left-1.5 flex max-w-[90%] items-center gap-1.5 rounded-sm bg-black/70 px-1.5 py-0.5 text-white',
          isCompact ? 'text-2xs' : 'text-sm',
        )}
      >
        {children ?? (
          <>
            <span className="truncate">{participant.name}</span>
            <span aria-hidden>{participant.isAudioMuted ? '🔇' : '🎙️'}</span>
          </>
        )}
        {participant.isHandRaised && (
          <span role="img" aria-label="Mengangkat tangan" className="animate-bounce">
            ✋
          </span>
        )}
      </div>
    </div>
  )
}

/**
 * `data-initials` is what the user's own tile in the gallery selects to make the circle pulse.
 * That selector reaches direct children only, so the circle must stay directly inside the tile.
 */
export const Initials = ({ participant, className }: { participant: MeetingParticipant; className: string }) => (
  <span
    aria-hidden
    data-initials
    className={clsx('grid shrink-0 place-items-center rounded-full font-semibold text-white', className)}
    style={{ background: participant.avatarColor || '#742774' }}
  >
    {firstLetters(participant.name)}
  </span>
)

/** A changed set of tracks comes as a new stream, so only the tracks themselves need watching. */
function useHasPicture(stream: MediaStream | undefined) {
  // React subscribes again whenever this function changes identity. Tying it to the stream keeps
  // the listeners in place across ordinary renders.
  const follow = useCallback(
    (changed: () => void) => {
      // One signal serves all the listeners, so a single abort removes them together.
      const watching = new AbortController()
      const { signal } = watching
      for (const track of stream?.getVideoTracks() ?? []) {
        // The state is read again 300 ms after a mute, so a mute that is over by then does not
        // itself make the picture flicker.
        track.addEventListener('mute', () => setTimeout(changed, 300), { signal })
        track.addEventListener('unmute', changed, { signal })
        track.addEventListener('ended', changed, { signal })
      }
      return () => watching.abort()
    },
    [stream],
  )
  // The snapshot is a plain boolean, so an event renders the tile only when the answer flips.
  // Switching `enabled` fires no event and is noticed at the next render.
  return useSyncExternalStore(
    follow,
    () => !!stream?.getVideoTracks().some((track) => track.enabled && !track.muted && track.readyState !== 'ended'),
  )
}
