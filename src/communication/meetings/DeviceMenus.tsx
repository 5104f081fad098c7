/*
 * Shows the menus in which a participant picks a microphone, speaker or camera during a meeting.
 * Both menus read the device lists and current choices from the room they are given and hand a
 * picked device id back to it, keeping no state of their own. The heading's button asks the room
 * to read the devices again.
 */
import clsx from 'clsx'
import { Check, RefreshCw } from 'lucide-react'
import { useStore } from 'zustand'

import { playAudioTestChime } from '@/communication/media/api'
import { AppButton, IconButton } from '@/ui/controls/AppButton'

import type { Device } from './devices'
import type { MeetingRoom } from './useMeetingRoom'

/**
 * Stands in when the room lists no outputs, so the speaker list is never empty.
 */
const systemSpeaker: Device = { deviceId: 'default', label: '🔊 Speaker Utama (Default Sistem)', kind: 'audiooutput' }

export function MeetingAudioMenu({ room }: { room: MeetingRoom }) {
  // The level has a store of its own, so a change in loudness renders this menu through that
  // subscription. The number is used directly as a percentage: 40 fills 40% of the bar.
  const level = useStore(room.level)
  const hasSpeakers = room.audioOutputDevices.length > 0
  // Without listed speakers the choice is forced to `default`, the id of `systemSpeaker`, so that
  // row gets the tick. With a list but an empty choice, the first device is ticked, as for
  // microphones.
  const speaker = hasSpeakers ? room.selectedAudioOutput : 'default'
  return (
    <div className="grid w-76 max-w-full gap-1 p-2">
      <Heading text="PILIH MIKROFON (INPUT)" onRefresh={room.refreshDevices} />
      <Devices
        devices={room.audioInputDevices}
        chosen={room.selectedAudioInput || room.audioInputDevices[0]?.deviceId}
        onChoose={(id) => void room.handleSelectMicrophone(id)}
      />
      <Heading text="PILIH SPEAKER (OUTPUT)" />
      <Devices
        devices={hasSpeakers ? room.audioOutputDevices : [systemSpeaker]}
        chosen={speaker || room.audioOutputDevices[0]?.deviceId}
        onChoose={(id) => room.handleSelectSpeaker(id)}
      />
      <p className="mt-1 px-2 text-xs text-muted">Level Suara Mikrofon:</p>
      <div className="mx-2 mb-2 h-1.5 overflow-hidden rounded-full bg-neutral-soft">
        <div className="h-full bg-green-solid" style={{ width: `${level}%` }} />
      </div>
      <AppButton variant="outline" size="sm" onClick={playAudioTestChime}>
        🔊 Uji Speaker & Mikrofon
      </AppButton>
    </div>
  )
}

/**
 * Unlike the audio lists, this one has no fallback to the first device: when the chosen id matches
 * no camera, no row is ticked.
 */
export const MeetingVideoMenu = ({ room }: { room: MeetingRoom }) => (
  <div className="grid w-76 max-w-full gap-1 p-2">
    <Heading text="PILIH KAMERA (WEBCAM)" onRefresh={room.refreshDevices} />
    <Devices
      devices={room.videoInputDevices}
      chosen={room.selectedVideoInput}
      onChoose={(id) => void room.handleSelectCamera(id)}
    />
    {!room.videoInputDevices.length && <p className="p-2 text-muted">Tidak ada perangkat webcam terdeteksi.</p>}
    <AppButton variant="outline" size="sm" onClick={() => void room.handleReconnectCamera()}>
      🔄 Sambungkan Ulang Kamera
    </AppButton>
  </div>
)

const Heading = ({ text, onRefresh }: { text: string; onRefresh?: () => Promise<void> }) => (
  <div className="flex min-h-control-sm items-center justify-between pl-2 text-xs font-semibold text-muted">
    {text}
    {onRefresh && <IconButton small label="Muat Ulang Perangkat" icon={RefreshCw} onClick={() => void onRefresh()} />}
  </div>
)

type DevicesProps = { devices: Device[]; chosen: string | undefined; onChoose: (id: string) => void }

/**
 * The tick is hidden with `invisible` and not removed, so it keeps its width and the labels stay
 * aligned whichever row is chosen.
 */
const Devices = ({ devices, chosen, onChoose }: DevicesProps) =>
  devices.map(({ deviceId, label }) => (
    <button
      key={deviceId}
      type="button"
      aria-pressed={deviceId === chosen}
      className="flex min-h-control min-w-0 items-center gap-2 rounded-md px-2 text-left hover:bg-hover aria-pressed:font-bold"
      onClick={() => onChoose(deviceId)}
    >
      <Check aria-hidden className={clsx('size-4 shrink-0', deviceId !== chosen && 'invisible')} />
      <span className="truncate">{label}</span>
    </button>
  ))
