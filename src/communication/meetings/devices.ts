/*
 * Covers what a meeting needs to know about microphones and cameras: the wishes for a capture, the
 * lists of devices, a substitute picture, a loudness meter and the remembered switches. It opens
 * no device itself; callers pass the constraints to their own capture. Listing and metering do not
 * throw when the browser fails them, so a meeting can go on without either.
 */
import { ignore, messageOf } from '@/communication/media/api'
import { logger } from '@/core/logger'
import { recall, remember } from '@/core/storage'

export type Device = Pick<MediaDeviceInfo, 'deviceId' | 'label' | 'kind'>

/** Stands in the list of a device that has no microphone. */
export const VIRTUAL_MIC = 'virtual-mic'

/**
 * A chosen microphone is demanded with `exact`, so a missing one makes the capture fail and the
 * caller can try another. The virtual id names no real device and is left out. The other wishes
 * are `ideal` and rule no device out.
 */
export const audioConstraints = (id = '') => ({
  ...(id && id !== VIRTUAL_MIC && { deviceId: { exact: id } }),
  echoCancellation: { ideal: true },
  noiseSuppression: { ideal: true },
  autoGainControl: { ideal: true },
  sampleRate: { ideal: 48_000 },
  channelCount: { ideal: 1 },
  latency: { ideal: 0.01 },
})

/**
 * The chosen camera is only preferred here, but `min` and `max` are binding: a camera that cannot
 * reach 320 by 240 at 15 frames a second is refused.
 */
export const videoConstraints = (id = ''): MediaTrackConstraints => ({
  ...(id && { deviceId: { ideal: id } }),
  width: { min: 320, ideal: 640, max: 1280 },
  height: { min: 240, ideal: 480, max: 720 },
  frameRate: { min: 15, ideal: 24, max: 30 },
  facingMode: { ideal: 'user' },
})

/** The devices of each kind; nothing where the browser does not tell. */
export async function listDevices() {
  try {
    const all = await navigator.mediaDevices?.enumerateDevices()
    if (!all) return undefined
    // Browsers leave labels empty until access has been granted, hence the substitute name.
    const of = (wanted: MediaDeviceKind, unnamed: string): Device[] =>
      all
        .filter(({ kind }) => kind === wanted)
        .map(({ deviceId, label, kind }) => ({ deviceId, kind, label: label || unnamed }))
    const microphones = of('audioinput', 'Mikrofon')
    // The virtual entry appears only when there is no real microphone, so a returned list of
    // microphones is never empty.
    if (!microphones.length) {
      microphones.push({ deviceId: VIRTUAL_MIC, label: '✨ Mikrofon Virtual Kelvora', kind: 'audioinput' })
    }
    return {
      audioInputDevices: microphones,
      audioOutputDevices: of('audiooutput', 'Speaker Sistem'),
      videoInputDevices: of('videoinput', 'Kamera / Webcam'),
    }
  } catch (error) {
    logger.warn('Gagal memuat daftar perangkat keras media:', messageOf(error))
    // Undefined differs from empty lists: the caller then keeps the devices it already knows.
    return undefined
  }
}

/** What somebody sends who has neither camera nor microphone. */
export function plainPicture() {
  const canvas = Object.assign(document.createElement('canvas'), { width: 640, height: 480 })
  const pen = canvas.getContext('2d')!
  pen.fillStyle = '#0E71EB'
  pen.fillRect(0, 0, canvas.width, canvas.height)
  return canvas.captureStream(15)
}

/** Reports how loud a stream is, from 0 to 100, until what it returns is called. */
export function measureLevel(stream: MediaStream, report: (level: number) => void) {
  try {
    const audio = new AudioContext({ sampleRate: 48_000 })
    const analyser = Object.assign(audio.createAnalyser(), { fftSize: 256, smoothingTimeConstant: 0.8 })
    audio.createMediaStreamSource(stream).connect(analyser)
    const bins = new Uint8Array(analyser.frequencyBinCount)
    // The function is named so that it can schedule itself. `frame` holds the newest request,
    // which is the one that has to be cancelled.
    let frame = requestAnimationFrame(function read() {
      analyser.getByteFrequencyData(bins)
      const average = bins.reduce((sum, bin) => sum + bin, 0) / bins.length
      // Bins run from 0 to 255, but an average of 128 already counts as full: 32 reports 25, and
      // 200 is capped at 100.
      report(Math.min(100, Math.round((average / 128) * 100)))
      frame = requestAnimationFrame(read)
    })
    return () => {
      cancelAnimationFrame(frame)
      audio.close().catch(ignore)
      // The last report is zero, so the meter does not stay at the last loudness measured.
      report(0)
    }
  } catch {
    // Without a working meter the caller still gets a function it can call to stop.
    return ignore
  }
}

const keys = { isAudioMuted: 'kelvora_meet_audio_muted', isVideoDisabled: 'kelvora_meet_video_disabled' }
export type Switch = keyof typeof keys

/** How the user left microphone and camera the last time. */
export function storedSwitches(): Record<Switch, boolean> {
  // Only a stored `true` counts as off, so a user with nothing stored starts with both switched
  // on.
  const isSet = (name: Switch) => recall(keys[name]) === true
  return { isAudioMuted: isSet('isAudioMuted'), isVideoDisabled: isSet('isVideoDisabled') }
}

export const storeSwitch = (name: Switch, isOff: boolean) => void remember(keys[name], isOff)
