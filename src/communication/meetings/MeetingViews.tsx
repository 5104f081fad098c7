/*
 * Lays out the video tiles of a meeting, either as an equal grid or as a strip of small tiles
 * above one large speaker. Both views read participants, streams and the active speaker from the
 * room passed in, and both need at least one participant. A click on an ordinary tile writes the
 * active speaker back to the room, and the speaker view then enlarges that person.
 */
import clsx from 'clsx'
import { useStore } from 'zustand'

import { ownName } from './chat'
import { LOCAL, type MeetingUser } from './rules'
import type { MeetingRoom } from './useMeetingRoom'
import { VideoTile } from './VideoTile'

type GalleryProps = { room: MeetingRoom; user: MeetingUser; isHandRaised: boolean }

/**
 * The first participant is taken to be the user and is drawn by `OwnTile`, so `slice(1)` keeps
 * that entry from appearing twice.
 */
export const MeetingGalleryView = (props: GalleryProps) => (
  <div className="grid gap-3 sm:grid-cols-2 xl:grid-cols-3">
    <OwnTile {...props} />
    {props.room.participants.slice(1).map(({ id }) => (
      <Tile key={id} room={props.room} id={id} className="aspect-video" />
    ))}
  </div>
)

export function MeetingSpeakerView({ room }: { room: MeetingRoom }) {
  // An active speaker who is not in the list, or not chosen yet, falls back to the first
  // participant.
  const speaker = room.participants.find(({ id }) => id === room.activeSpeakerId) ?? room.participants[0]!
  return (
    <div className="flex h-full flex-col gap-3">
      <div className="flex shrink-0 gap-2 overflow-x-auto">
        {room.participants.map(({ id }) => (
          <Tile key={id} room={room} id={id} isCompact className="aspect-video w-36 shrink-0" />
        ))}
      </div>
      <VideoTile participant={speaker} stream={streamOf(room, speaker.id)} isActiveSpeaker className="min-h-0 grow" />
    </div>
  )
}

/**
 * The user's own stream is kept apart from the remote ones. A guest whose stream has not arrived
 * gives undefined, and the tile then shows initials.
 */
const streamOf = (room: MeetingRoom, id: string) => (id === LOCAL ? room.localStream : room.remoteStreams[id])

type TileProps = { room: MeetingRoom; id: string; isCompact?: boolean; className: string }

/**
 * The id must belong to `room.participants`, because the lookup is asserted to succeed; both
 * callers take it from that list.
 */
const Tile = ({ room, id, ...look }: TileProps) => (
  <VideoTile
    {...look}
    participant={room.participants.find((one) => one.id === id)!}
    stream={streamOf(room, id)}
    isActiveSpeaker={id === room.activeSpeakerId}
    onClick={() => room.setActiveSpeakerId(id)}
  />
)

function OwnTile({ room, user, isHandRaised }: GalleryProps) {
  const level = useStore(room.level)
  // A muted user never counts as speaking, whatever the meter says, and a level of exactly 12 is
  // still silence.
  const isSpeaking = !room.isAudioMuted && level > 12
  // Each bar has a floor, so it stays visible in silence: level 0 gives 25, 40 and 20 percent,
  // level 50 gives 45, 55 and 40. At level 100 the middle one reaches 110, which `max-h-full` cuts
  // to the full height.
  const bars = [Math.max(25, level * 0.9), Math.max(40, level * 1.1), Math.max(20, level * 0.8)]
  return (
    <VideoTile
      participant={{ ...room.participants[0]!, name: user?.full_name || 'ME', isHandRaised }}
      stream={room.localStream}
      isActiveSpeaker={isSpeaking || room.activeSpeakerId === LOCAL}
      className={clsx('aspect-video', isSpeaking && 'ring-4 ring-green-solid/50 *:data-initials:animate-pulse')}
    >
      <span className="truncate">{ownName(user)} (Host, Me)</span>
      {room.isAudioMuted ? (
        <span>🔇</span>
      ) : (
        <span title={`Level Suara: ${level}%`} className="flex h-3 items-end gap-0.5">
          {bars.map((height, bar) => (
            <span key={bar} className="max-h-full w-0.5 bg-green-solid" style={{ height: `${height}%` }} />
          ))}
        </span>
      )}
    </VideoTile>
  )
}
