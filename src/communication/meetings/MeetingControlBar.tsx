/*
 * Draws the bar under a meeting, with its switches for devices, panels, views and reactions, and
 * the button to leave. Microphone, camera and screen go through `room`, the raised hand and
 * reactions through `chat`, while the open panel and the view belong to the parent and come back
 * through setters. What the bar shows as on is read from these props, so a button changes its look
 * when their owner does. Only whether a menu is open is kept here, inside each `Menu`.
 */
import {
  ChevronUp,
  Hand,
  MessageSquare,
  Mic,
  MicOff,
  MonitorUp,
  PenLine,
  PhoneOff,
  Shield,
  Smile,
  Users,
  Video,
  VideoOff,
  type LucideIcon,
} from 'lucide-react'
import { useRef, useState, type ReactNode } from 'react'

import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Floating } from '@/ui/controls/Floating'

import { MeetingAudioMenu, MeetingVideoMenu } from './DeviceMenus'
import type { ViewMode } from './MeetingHeader'
import type { MeetingChat } from './useMeetingChat'
import type { MeetingRoom } from './useMeetingRoom'

/**
 * One value names the open panel, so two can't be open together; undefined means none is.
 */
export type Sidebar = 'PARTICIPANTS' | 'CHAT' | 'SECURITY'

type Props = {
  room: MeetingRoom
  chat: MeetingChat
  activeSidebar: Sidebar | undefined
  setActiveSidebar: (sidebar: Sidebar | undefined) => void
  viewMode: ViewMode
  setViewMode: (mode: ViewMode) => void
  handleLeave: () => void
}

const emojis = ['👍', '👏', '❤️', '😂', '😮', '🎉']

export function MeetingControlBar({
  room,
  chat,
  activeSidebar,
  setActiveSidebar,
  viewMode,
  setViewMode,
  handleLeave,
}: Props) {
  const { isAudioMuted, isVideoDisabled, isScreenSharing } = room
  // Gives a `Toggle` its state and click handler in one object to spread.
  const panel = (sidebar: Sidebar) => ({
    isOn: activeSidebar === sidebar,
    // Pressing the open panel's button closes it, and another button replaces it. With `CHAT`
    // open, Chat gives undefined and Peserta gives `PARTICIPANTS`.
    onClick: () => setActiveSidebar(activeSidebar === sidebar ? undefined : sidebar),
  })
  // The whiteboard is a view and not a panel. Switching it off leads to `GALLERY`, even if the
  // speaker view was showing before.
  const isDrawing = viewMode === 'WHITEBOARD'
  return (
    <footer className="flex shrink-0 flex-wrap items-center justify-center gap-1.5 border-t bg-surface px-2 pt-2 pb-[max(0.5rem,env(safe-area-inset-bottom))]">
      <IconButton
        label={isAudioMuted ? 'Nyalakan Mikrofon' : 'Matikan Mikrofon'}
        icon={isAudioMuted ? MicOff : Mic}
        variant={isAudioMuted ? 'danger' : 'secondary'}
        onClick={room.handleToggleAudio}
      />
      <Menu label="Pilih mikrofon dan speaker" icon={ChevronUp} onOpen={room.refreshDevices}>
        {() => <MeetingAudioMenu room={room} />}
      </Menu>
      <IconButton
        label={isVideoDisabled ? 'Nyalakan Kamera' : 'Matikan Kamera'}
        icon={isVideoDisabled ? VideoOff : Video}
        variant={isVideoDisabled ? 'danger' : 'secondary'}
        onClick={room.handleToggleVideo}
      />
      <Menu label="Pilih kamera" icon={ChevronUp} onOpen={room.refreshDevices}>
        {() => <MeetingVideoMenu room={room} />}
      </Menu>
      <Menu label="Reaksi" icon={Smile}>
        {(close) => (
          <div className="flex p-1">
            {emojis.map((emoji) => (
              <AppButton
                key={emoji}
                variant="ghost"
                size="icon"
                className="text-xl"
                onClick={() => {
                  chat.sendReaction(emoji)
                  // A reaction ends the menu's use, so it closes itself. The device menus ignore
                  // `close` and stay open after a choice.
                  close()
                }}
              >
                {emoji}
              </AppButton>
            ))}
          </div>
        )}
      </Menu>
      <Toggle label="Angkat Tangan" icon={Hand} isOn={chat.isHandRaised} onClick={() => chat.handleToggleHand()} />
      {/* Phones cannot share their screen. */}
      {!!navigator.mediaDevices?.getDisplayMedia && (
        <Toggle
          label="Bagikan Layar"
          icon={MonitorUp}
          isOn={isScreenSharing}
          onClick={() => void room.toggleScreenShare()}
        />
      )}
      <Toggle
        label="Buka Papan Tulis"
        icon={PenLine}
        isOn={isDrawing}
        onClick={() => setViewMode(isDrawing ? 'GALLERY' : 'WHITEBOARD')}
      />
      <Toggle label="Peserta" icon={Users} count={room.participants.length} {...panel('PARTICIPANTS')} />
      <Toggle label="Chat" icon={MessageSquare} count={chat.chatCount} {...panel('CHAT')} />
      <Toggle label="Keamanan" icon={Shield} {...panel('SECURITY')} />
      <AppButton variant="danger" className="lg:ml-4" onClick={handleLeave}>
        <PhoneOff aria-hidden /> Keluar
      </AppButton>
    </footer>
  )
}

type ToggleProps = { label: string; icon: LucideIcon; isOn: boolean; count?: number; onClick: () => void }

/**
 * `!!count` hides both a missing count and zero; a bare `count &&` would make React print the 0.
 * On narrower screens the label is hidden from sight but still read out by screen readers.
 */
const Toggle = ({ label, icon: Icon, isOn, count, onClick }: ToggleProps) => (
  <AppButton
    variant={isOn ? 'default' : 'ghost'}
    title={label}
    aria-pressed={isOn}
    className="gap-1.5 px-3"
    onClick={onClick}
  >
    <Icon aria-hidden />
    <span className="max-xl:sr-only">{label}</span>
    {!!count && <span className="text-xs">{count}</span>}
  </AppButton>
)

/**
 * `children` is a function for two reasons: it receives `close`, and it runs only while the menu
 * is open. The audio menu is therefore subscribed to the microphone level just for that time.
 */
type MenuProps = { label: string; icon: LucideIcon; onOpen?: () => unknown; children: (close: () => void) => ReactNode }

function Menu({ label, icon, onOpen, children }: MenuProps) {
  const [isOpen, setOpen] = useState(false)
  // The floating part takes its position from this button, so the ref has to reach the button
  // itself.
  const anchor = useRef<HTMLButtonElement>(null)
  const close = () => setOpen(false)
  function toggle() {
    // Runs on opening and not on closing. Its result isn't awaited, so a menu may first show the
    // known devices and change when the refreshed list arrives.
    if (!isOpen) onOpen?.()
    setOpen(!isOpen)
  }
  return (
    <>
      <IconButton ref={anchor} label={label} icon={icon} aria-expanded={isOpen} onClick={toggle} />
      {isOpen && (
        <Floating anchor={anchor} role="dialog" aria-label={label} className="dark text-ink" onClose={close}>
          {children(close)}
        </Floating>
      )}
    </>
  )
}
