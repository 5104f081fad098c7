/*
 * Shows a call in progress, either as a dialog with the full controls or as a small bar in the
 * corner, as isMinimized decides. Both layouts read their state and take their actions from the
 * one call object. The sound player is a sibling of the layouts and not a child, so React keeps it
 * mounted when they are swapped. Within the dialog, the call type chooses between live pictures
 * and a portrait.
 */
import clsx from 'clsx'
import { Maximize2, Mic, MicOff, Minimize2, MonitorUp, PhoneOff, Video, VideoOff } from 'lucide-react'

import { formatDuration, roleText } from '@/communication/media/rules'
import { Picture, Voice } from '@/communication/media/StreamPlayers'
import { IconButton } from '@/ui/controls/AppButton'
import { DialogShell } from '@/ui/dialog/DialogShell'

import { CallerPicture } from './CallerPicture'
import type { CallTarget } from './rules'
import type { DirectCall } from './state'

type Props = { call: DirectCall; targetUser: CallTarget }

/** The running call: large, or as a small bar over the work. The voice goes on across the switch. */
export default function ActiveCallOverlay(props: Props) {
  return (
    <>
      <Voice stream={props.call.remoteStream} />
      {props.call.isMinimized ? <Bar {...props} /> : <Full {...props} />}
    </>
  )
}

/**
 * Shared by both layouts, so a call can be ended without enlarging the bar first.
 */
const HangUp = ({ call }: Pick<Props, 'call'>) => (
  <IconButton variant="danger" label="Akhiri Panggilan" icon={PhoneOff} onClick={call.endCall} />
)

/**
 * The second line shows the duration in any state but CALLING. The bar floats over whatever screen
 * is open, so it is left out of print.
 */
const Bar = ({ call, targetUser: { name, avatar } }: Props) => (
  <section
    aria-label="Panggilan"
    className="dark fixed top-16 right-3 z-70 flex w-76 items-center gap-2 rounded-lg bg-raised p-2 text-ink shadow-pop print:hidden"
  >
    <span className="relative">
      <CallerPicture name={name} avatar={avatar} className="size-10" />
      <span className="absolute right-0 bottom-0 size-2.5 animate-pulse rounded-full bg-green-solid" />
    </span>
    <div className="min-w-0 grow">
      <p className="truncate font-semibold">{name}</p>
      <p className="text-sm text-muted">
        {call.callState === 'CALLING' ? 'Memanggil...' : formatDuration(call.callDuration)}
      </p>
    </div>
    <IconButton label="Perbesar Layar" icon={Maximize2} onClick={() => call.setIsMinimized(false)} />
    <HangUp call={call} />
  </section>
)

/**
 * Closing this dialog only minimises the call; ending it takes the red button. Camera and screen
 * controls appear for video calls alone, as an audio call captures no camera and the engine
 * refuses to share a screen in one.
 */
function Full({ call, targetUser }: Props) {
  // The first two flags name the off state. A label tells what a click will do, while its icon
  // shows what holds now: a muted microphone has MicOff beside 'Nyalakan Mikrofon'.
  const { isAudioMuted, isVideoDisabled, isScreenSharing } = call
  const isVideo = call.callType === 'VIDEO'
  // Serves both the header button and the dialog's own closing.
  const minimise = () => call.setIsMinimized(true)
  return (
    <DialogShell label="Panggilan" zIndex={70} onClose={minimise} className="dark h-160 max-w-4xl">
      <header className="flex items-center gap-2 py-2 pr-2 pl-4">
        <div className="min-w-0 grow">
          <h2 className="truncate text-lg font-semibold">{targetUser.name}</h2>
          <p className="text-sm text-muted">
            {roleText(targetUser.role) || 'GTK'} •{' '}
            {call.callState === 'CALLING' ? 'Menghubungkan...' : formatDuration(call.callDuration)}
          </p>
        </div>
        <IconButton label="Kecilkan Layar (Picture-in-Picture)" icon={Minimize2} onClick={minimise} />
      </header>
      <div className="relative grid min-h-0 grow place-content-center justify-items-center gap-8 bg-canvas">
        {isVideo ? <Pictures call={call} targetUser={targetUser} /> : <Portrait call={call} targetUser={targetUser} />}
      </div>
      <footer className="flex justify-center gap-3 p-3">
        <IconButton
          label={isAudioMuted ? 'Nyalakan Mikrofon' : 'Matikan Mikrofon'}
          icon={isAudioMuted ? MicOff : Mic}
          variant={isAudioMuted ? 'danger' : 'secondary'}
          onClick={call.toggleMuteAudio}
        />
        {isVideo && (
          <>
            <IconButton
              label={isVideoDisabled ? 'Nyalakan Kamera' : 'Matikan Kamera'}
              icon={isVideoDisabled ? VideoOff : Video}
              variant={isVideoDisabled ? 'danger' : 'secondary'}
              onClick={call.toggleDisableVideo}
            />
            <IconButton
              label={isScreenSharing ? 'Hentikan Berbagi Layar' : 'Berbagi Layar (Screen Share)'}
              icon={MonitorUp}
              variant={isScreenSharing ? 'default' : 'secondary'}
              onClick={() => void call.toggleScreenShare()}
            />
          </>
        )}
        <HangUp call={call} />
      </footer>
    </DialogShell>
  )
}

/**
 * The remote picture may be a shared screen of any shape, so object-contain shows it uncut, while
 * object-cover fills the small frame and may crop. The small frame reads localStream, which
 * sharing a screen does not replace, so it goes on showing the camera. A disabled camera track
 * would render as black, and the notice covers that.
 */
const Pictures = ({ call, targetUser }: Props) => (
  <>
    <Picture
      stream={call.remoteStream}
      aria-label={targetUser.name}
      className="absolute inset-0 size-full object-contain"
    />
    <div className="absolute right-3 bottom-3 aspect-4/3 w-28 overflow-hidden rounded-lg border bg-surface sm:w-44">
      <Picture stream={call.localStream} aria-label="Kamera saya" className="size-full object-cover" />
      {call.isVideoDisabled && (
        <p className="absolute inset-0 grid place-content-center justify-items-center gap-1 bg-surface text-xs text-muted">
          <VideoOff aria-hidden /> Kamera Mati
        </p>
      )}
    </div>
  </>
)

/**
 * Heights in per cent of the row. They also serve as React keys, so no two may be equal.
 */
const bars = [40, 75, 55, 100, 60, 85, 35]

/**
 * Takes the place of the pictures in an audio call. Until the call is connected the bars are
 * invisible and not removed, which keeps their space, so the portrait does not jump when they
 * appear.
 */
function Portrait({ call, targetUser: { name, avatar } }: Props) {
  const isConnected = call.callState === 'CONNECTED'
  return (
    <>
      <CallerPicture
        name={name}
        avatar={avatar}
        className={clsx('size-32 text-3xl', isConnected && 'animate-pulse ring-8 ring-pick-soft')}
      />
      <div aria-hidden className={clsx('flex h-8 items-center gap-1', !isConnected && 'invisible')}>
        {bars.map((height) => (
          <span key={height} className="w-1 rounded-full bg-green-solid" style={{ height: `${height}%` }} />
        ))}
      </div>
    </>
  )
}
