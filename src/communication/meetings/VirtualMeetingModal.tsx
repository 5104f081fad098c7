/*
 * Runs a meeting on screen: it picks the room id, joins the room and chat hooks to the views,
 * panels and control bar, and counts the seconds. Leaving takes one path: `onClose` asks the owner
 * to remove the component, and the unmounting tells the server and saves the minutes. View and
 * side panel are chosen independently. Remote sound is played by separate elements at the end of
 * the dialog, so changing the view does not interrupt it.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import toast from 'react-hot-toast'

import { ignore } from '@/communication/media/api'
import { Voice } from '@/communication/media/StreamPlayers'
import { copyText } from '@/core/clipboard'
import { useSocket } from '@/core/events'
import { isNativeApp } from '@/core/phone'
import { getServerOrigin } from '@/core/server'
import { useAuthStore } from '@/core/session'
import { AppButton } from '@/ui/controls/AppButton'
import { DialogShell } from '@/ui/dialog/DialogShell'
import { AppAlert } from '@/ui/feedback/AppAlert'

import { MeetingChatPanel } from './MeetingChatPanel'
import { MeetingControlBar, type Sidebar } from './MeetingControlBar'
import { MeetingHeader, type ViewMode } from './MeetingHeader'
import { MeetingParticipantsPanel, MeetingSecurityPanel } from './MeetingPanels'
import { MeetingGalleryView, MeetingSpeakerView } from './MeetingViews'
import { firstBrush, MeetingWhiteboard } from './MeetingWhiteboard'
import { DEFAULT_ROOM_TITLE, invitationPath, newRoomId } from './rules'
import { useMeetingChat } from './useMeetingChat'
import { useMeetingRoom } from './useMeetingRoom'

type Props = {
  /** The user has left. */
  onClose: () => void
  roomTitle?: string
  /** Without it every opening is a new room. */
  roomId?: string
}

export default function VirtualMeetingModal({ onClose, roomTitle = DEFAULT_ROOM_TITLE, roomId }: Props) {
  // The initialiser runs once for each mount, so a meeting without a given room keeps its id
  // through every render.
  const [ownId] = useState(newRoomId)
  const id = roomId || ownId
  // Another room begins afresh: its minutes must not hold this room's talk.
  return <Meeting key={id} {...{ onClose, roomTitle }} roomId={id} />
}

/**
 * All state of one meeting lives here and is dropped when the key above changes, which also runs
 * the leaving step for the old room.
 */
function Meeting({ onClose, roomTitle, roomId }: Required<Props>) {
  const user = useAuthStore((session) => session.user)
  const { socket, emit } = useSocket()
  const [viewMode, setViewMode] = useState<ViewMode>('GALLERY')
  // A single value, so at most one panel is open; undefined means none.
  const [activeSidebar, setActiveSidebar] = useState<Sidebar>()
  const [brush, setBrush] = useState(firstBrush)
  const [isCopied, setCopied] = useState(false)
  const [seconds, setSeconds] = useState(0)
  // Both hooks get the same room, user and socket, so they cannot end up in different meetings.
  const setup = { roomId, roomTitle, user, socket }
  const room = useMeetingRoom(setup)
  // The chat is given the user's own entry followed by `room.guests`, which is a separate list
  // from the `participants` that the panels show.
  const chat = useMeetingChat(setup, { seconds, participants: [room.participants[0]!, ...room.guests] })

  useEffect(() => {
    // The interval is set up once and would go on seeing the first `seconds`; the updater function
    // gets the current count instead.
    const timer = setInterval(() => setSeconds((now) => now + 1), 1000)
    return () => clearInterval(timer)
  }, [])

  // Whoever goes to another page has left, too. The device that has taken over stays, and keeps the minutes.
  const leave = useEffectEvent(() => {
    if (room.isElsewhere) return
    emit('meeting:leave', { roomId })
    chat.saveMinutes()
  })
  // With no dependencies the cleanup runs on unmount alone, whether through the leave button,
  // another page or a changed room. As an effect event, `leave` sees the latest room, chat and
  // duration; a plain closure would save the minutes as they stood at the first render.
  useEffect(() => () => leave(), [])

  // Inside the native app `location.origin` is not the school's server, so the link is built on
  // the configured origin there. The copied mark is set only after the copy has succeeded, and
  // goes out after two seconds.
  function handleCopyLink() {
    copyText((isNativeApp() ? getServerOrigin() : location.origin) + invitationPath(roomId)).then(() => {
      setCopied(true)
      setTimeout(() => setCopied(false), 2000)
    }, ignore)
  }

  // The user's own microphone goes off at once, without waiting for the server. If a reason comes
  // back it is shown as a toast, and nothing here undoes the local mute.
  function handleMuteAll() {
    room.mute()
    emit('meeting:mute_all', { roomId }, (reason) => toast.error(reason))
  }

  // This serves the dialog's own closing as well as the panels' buttons. Only the header and the
  // control bar are handed the real `onClose`.
  const closeSidebar = () => setActiveSidebar(undefined)
  const { participants } = room
  return (
    // Escape closes a side panel, and never ends the meeting.
    <DialogShell label={roomTitle} placement="left" zIndex={60} onClose={closeSidebar} className="dark bg-canvas">
      <MeetingHeader
        {...{ roomTitle, roomId, isCopied, handleCopyLink, viewMode, setViewMode }}
        meetingDuration={seconds}
        networkQuality={room.networkQuality}
        hasMultipleCameras={room.videoInputDevices.length > 1 || navigator.maxTouchPoints > 0}
        onFlipCamera={() => void room.handleFlipCamera()}
        onBackToChat={onClose}
      />
      {room.isElsewhere && (
        <AppAlert variant="warning" className="m-3 mb-0">
          Anda mengikuti rapat ini di perangkat lain. Di sini suara dan gambar berhenti.{' '}
          <AppButton size="sm" variant="outline" onClick={room.joinAgain}>
            Lanjutkan di sini
          </AppButton>
        </AppAlert>
      )}
      <div className="relative flex min-h-0 grow">
        <div className="relative min-w-0 grow overflow-y-auto p-3">
          {viewMode === 'GALLERY' && <MeetingGalleryView room={room} user={user} isHandRaised={chat.isHandRaised} />}
          {viewMode === 'SPEAKER' && <MeetingSpeakerView room={room} />}
          <MeetingWhiteboard isVisible={viewMode === 'WHITEBOARD'} brush={brush} setBrush={setBrush} />
          {chat.reaction && (
            <div role="status" className="pointer-events-none absolute inset-0 grid place-items-center">
              <span className="animate-bounce text-display">{chat.reaction}</span>
            </div>
          )}
        </div>
        {activeSidebar === 'PARTICIPANTS' && (
          <MeetingParticipantsPanel {...{ participants, handleMuteAll, handleCopyLink }} onClose={closeSidebar} />
        )}
        {activeSidebar === 'CHAT' && (
          <MeetingChatPanel {...{ chat, participants }} currentUser={user} onClose={closeSidebar} />
        )}
        {activeSidebar === 'SECURITY' && <MeetingSecurityPanel onClose={closeSidebar} />}
      </div>
      <MeetingControlBar
        {...{ room, chat, activeSidebar, setActiveSidebar, viewMode, setViewMode }}
        handleLeave={onClose}
      />
      {Object.entries(room.remoteStreams).map(
        ([id, stream]) => stream && <Voice key={id} stream={stream} speaker={room.selectedAudioOutput} />,
      )}
    </DialogShell>
  )
}
