import toast from 'react-hot-toast'
import { createStore } from 'zustand/vanilla'

import { playAudioTestChime, ignore, messageOf, stopTracks, type Platform } from '@/communication/media/api'
import { logger } from '@/core/logger'

import * as devices from './devices'

type Kind = 'audio' | 'video'
type Source = Kind | 'screen'

const switchOf = { audio: 'isAudioMuted', video: 'isVideoDisabled' } as const

const atRest = () => ({
  ...devices.storedSwitches(),
  isScreenSharing: false,
  audioInputDevices: [] as devices.Device[],
  audioOutputDevices: [] as devices.Device[],
  videoInputDevices: [] as devices.Device[],
  selectedAudioInput: '',
  selectedAudioOutput: '',
  selectedVideoInput: '',
  mobileFacingMode: 'user' as 'user' | 'environment',
  /** What the others get: the microphone, and the camera or the shared screen. */
  localStream: undefined as MediaStream | undefined,
})

export type LocalMedia = ReturnType<typeof createLocalMedia>

/** The user's microphone, camera and screen. Every track follows the two switches, and only the user turns them on. */
export function createLocalMedia(platform: Platform) {
  const store = createStore(atRest)
  /** Apart from the rest, because it changes with every frame. */
  const level = createStore(() => 0)
  const { getState: get, setState: set } = store
  const tracks: Partial<Record<Source, MediaStreamTrack>> = {}
  /** Devices answer late. Only the latest request of each source may still deliver. */
  const turns = { audio: 0, video: 0, screen: 0 }
  let stopMeter = ignore
  let isOpening = false
  /** Sent in the camera's place where neither device has opened. */
  let standIn: MediaStreamTrack | undefined

  function setSwitches(switches: Partial<Record<devices.Switch, boolean>>) {
    set(switches)
    if (tracks.audio) tracks.audio.enabled = !get().isAudioMuted
    if (tracks.video) tracks.video.enabled = !get().isVideoDisabled
  }

  function publish() {
    setSwitches({})
    const sent = [tracks.audio, tracks.screen ?? tracks.video].filter((track) => !!track)
    set({ localStream: sent.length ? platform.streamOf(sent) : undefined, isScreenSharing: !!tracks.screen })
  }

  function release(source: Source) {
    tracks[source]?.stop()
    delete tracks[source]
    if (source === 'audio') {
      stopMeter()
      stopMeter = ignore
    }
    return ++turns[source]
  }

  /** Whether the track was still wanted. */
  function hold(source: Source, turn: number, track: MediaStreamTrack | undefined) {
    if (!track || turn !== turns[source]) {
      track?.stop()
      return false
    }
    tracks[source] = track
    track.addEventListener('ended', () => tracks[source] === track && recover[source]())
    if (source === 'audio') stopMeter = devices.measureLevel(platform.streamOf([track]), (now) => level.setState(now))
    publish()
    return true
  }

  /** Phones open one camera at a time: the old track goes first. */
  async function reopen(kind: Kind, wish: MediaTrackConstraints, lesser?: MediaTrackConstraints | true) {
    const turn = release(kind)
    try {
      const stream = await platform.capture({ [kind]: wish }).catch((error: unknown) => {
        if (!lesser || turn !== turns[kind]) throw error
        return platform.capture({ [kind]: lesser })
      })
      return hold(kind, turn, stream.getTracks()[0])
    } catch (error) {
      if (turn === turns[kind]) {
        // Nobody sees or hears the user any more: the switch says so, and opens the device again.
        setSwitches({ [switchOf[kind]]: true })
        toast.error(`Tidak dapat mengakses ${kind === 'audio' ? 'mikrofon' : 'kamera'}.`)
      }
      throw error
    }
  }

  const openCamera = (id: string) => reopen('video', devices.videoConstraints(id), id ? { deviceId: id } : true)
  /** Any other takes the place of a headset that has been unplugged. */
  const openMicrophone = (id: string) =>
    reopen('audio', devices.audioConstraints(id), id ? devices.audioConstraints() : undefined)

  /** Choosing a device switches it on, unless the user or the room has switched it off while it was opening. */
  async function choose(kind: Kind, opening: Promise<boolean>, warning: string) {
    const wasOff = get()[switchOf[kind]]
    try {
      if ((await opening) && wasOff) setSwitches({ [switchOf[kind]]: false })
    } catch (error) {
      logger.warn(warning, messageOf(error))
    }
  }

  function stopSharing() {
    release('screen')
    publish()
  }

  const recover: Record<Source, () => void> = {
    audio() {
      logger.warn('[WebRTC] Audio track ended unexpectedly — attempting recovery')
      openMicrophone(get().selectedAudioInput).catch(ignore)
    },
    video() {
      logger.warn('[WebRTC] Video track ended unexpectedly — attempting recovery')
      openCamera(get().selectedVideoInput).catch((error: unknown) =>
        logger.warn('Gagal beralih kamera:', messageOf(error)),
      )
    },
    screen: stopSharing,
  }

  async function refreshDevices() {
    const lists = await devices.listDevices()
    if (!lists) return
    set((now) => ({
      ...lists,
      selectedAudioInput: now.selectedAudioInput || (lists.audioInputDevices[0]?.deviceId ?? ''),
      selectedAudioOutput: now.selectedAudioOutput || (lists.audioOutputDevices[0]?.deviceId ?? ''),
      selectedVideoInput: now.selectedVideoInput || (lists.videoInputDevices[0]?.deviceId ?? ''),
    }))
  }

  function toggle(name: devices.Switch) {
    setSwitches({ [name]: !get()[name] })
    devices.storeSwitch(name, get()[name])
  }

  /**
   * A device that was busy or refused when the meeting began opens with its switch. Until it does, nobody sees or hears the
   * user.
   */
  function switchOver(kind: Kind, open: () => Promise<boolean>) {
    const name = switchOf[kind]
    toggle(name)
    const { selectedAudioInput, videoInputDevices, [name]: isOff } = get()
    const isOpen = !!tracks[kind] && tracks[kind] !== standIn
    const hasNone =
      kind === 'audio' ? selectedAudioInput === devices.VIRTUAL_MIC : !!standIn && !videoInputDevices.length
    if (isOff || isOpen || hasNone || isOpening) return
    void choose(kind, open(), kind === 'audio' ? 'Gagal beralih mikrofon:' : 'Gagal beralih kamera:')
  }

  function handleSelectCamera(id: string) {
    set({ selectedVideoInput: id })
    return choose('video', openCamera(id), 'Gagal beralih kamera:')
  }

  return {
    store,
    level,
    refreshDevices,
    handleSelectCamera,

    /** Camera and microphone; failing that the microphone alone; failing that a plain picture. */
    async open() {
      set(devices.storedSwitches())
      isOpening = true
      const turn = { audio: release('audio'), video: release('video') }
      const audio = devices.audioConstraints()
      const without = (switches: Parameters<typeof setSwitches>[0]) => {
        if (turn.audio !== turns.audio) throw new Error('The meeting has been closed.')
        setSwitches(switches)
      }
      try {
        const stream = await platform
          .capture({ video: devices.videoConstraints(), audio })
          .catch(() => {
            without({ isVideoDisabled: true })
            return platform.capture({ audio })
          })
          .catch(() => {
            without({ isAudioMuted: true })
            const picture = devices.plainPicture()
            standIn = picture.getTracks()[0]
            return picture
          })
        for (const track of stream.getTracks()) hold(track.kind as Kind, turn[track.kind as Kind], track)
      } catch (error) {
        logger.warn('Inisialisasi perangkat keras WebRTC dilewati:', messageOf(error))
      }
      isOpening = false
      await refreshDevices()
    },

    close() {
      for (const source of ['audio', 'video', 'screen'] as const) release(source)
      publish()
    },

    /** For this meeting only: the stored choice stays. */
    mute: () => setSwitches({ isAudioMuted: true }),
    handleToggleAudio: () => switchOver('audio', () => openMicrophone(get().selectedAudioInput)),
    handleToggleVideo: () => switchOver('video', () => openCamera(get().selectedVideoInput)),
    handleReconnectCamera: () => handleSelectCamera(get().selectedVideoInput),

    async handleSelectMicrophone(id: string) {
      set({ selectedAudioInput: id })
      if (id === devices.VIRTUAL_MIC) return setSwitches({ isAudioMuted: false })
      await choose('audio', openMicrophone(id), 'Gagal beralih mikrofon:')
    },

    handleSelectSpeaker(id: string) {
      set({ selectedAudioOutput: id })
      playAudioTestChime()
    },

    handleFlipCamera() {
      const facingMode = get().mobileFacingMode === 'user' ? 'environment' : 'user'
      set({ mobileFacingMode: facingMode })
      const wish = { facingMode: { exact: facingMode }, width: { ideal: 640 }, height: { ideal: 480 } }
      return choose('video', reopen('video', wish, { facingMode }), 'Gagal membalik kamera HP:')
    },

    async toggleScreenShare() {
      if (tracks.screen) return stopSharing()
      const turn = release('screen')
      try {
        const screen = await platform.captureScreen()
        if (!hold('screen', turn, screen.getTracks()[0])) stopTracks(screen)
      } catch (error) {
        logger.warn('Screen sharing cancelled or failed:', messageOf(error))
      }
    },
  }
}
