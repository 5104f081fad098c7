/*
 * Runs a live camera in a video element and turns its picture, or an image file, into a stamped
 * JPEG data URL. A start goes through ever looser wishes until the browser gives a stream, keeps
 * it in a ref and hands it to the video; a failure becomes a message for the user. Because a start
 * waits for the device, it first stops whatever runs and notes the counter `turn`. If that has
 * moved on by the time the device answers, the start gives up and releases the stream it got.
 * Unmounting stops the camera too.
 */
import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react'

import { logger } from '@/core/logger'
import { isNativeApp } from '@/core/phone'

import { frameOf, shrink } from './frame'
import { applyStampToCanvas, type KbmPhotoStamp } from './stamp'

type Facing = 'environment' | 'user'
type Options = { facingMode?: Facing; idealWidth?: number; idealHeight?: number; autoStart?: boolean }

const system = 'Gunakan tombol "Buka Kamera Sistem" di bawah.'
const problems = {
  insecure: 'Akses kamera membutuhkan koneksi aman (HTTPS). Pastikan Anda mengakses alamat situs dengan https://',
  unsupported:
    'Fitur kamera live tidak didukung pada peramban ini. Silakan gunakan tombol "Buka Kamera Sistem" di bawah.',
  deniedInApp:
    'Izin kamera belum aktif di aplikasi. Buka Pengaturan HP ➔ Aplikasi ➔ Kelvora ➔ Izin ➔ Kamera ➔ pilih "Izinkan", atau gunakan tombol "Buka Kamera Sistem" di bawah.',
  deniedInBrowser:
    'Izin akses kamera ditolak oleh browser. Klik ikon Gembok / Pengaturan Situs di sebelah kiri alamat URL atas, ubah Kamera menjadi "Izinkan (Allow)", atau gunakan tombol "Buka Kamera Sistem" di bawah.',
  missing: `Perangkat kamera tidak ditemukan pada perangkat Anda. ${system}`,
  busy: 'Kamera sedang digunakan oleh aplikasi lain atau tab browser lain. Tutup aplikasi kamera lain lalu klik "Coba Akses Lagi", atau gunakan "Buka Kamera Sistem".',
}

/**
 * The message is searched as well, for browsers whose error name does not tell of a refusal.
 */
const isDenied = ({ name, message }: Error) =>
  ['NotAllowedError', 'PermissionDeniedError', 'SecurityError'].includes(name) ||
  /permission denied|permission dismissed|not allowed/i.test(message)
const isBusy = ({ name }: Error) => ['NotReadableError', 'TrackStartError'].includes(name)
const isMissing = ({ name }: Error) => ['NotFoundError', 'DevicesNotFoundError'].includes(name)

/**
 * Refusal is asked first, because its test also reads the message and so may fit an error with
 * another name.
 */
function problemOf(error: Error) {
  if (isDenied(error)) return isNativeApp() ? problems.deniedInApp : problems.deniedInBrowser
  if (isMissing(error)) return problems.missing
  if (isBusy(error)) return problems.busy
  return `Gagal mengaktifkan kamera live (${error.name || 'Error'}). Silakan klik "Coba Akses Lagi" atau gunakan "Buka Kamera Sistem" di bawah.`
}

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))
const log = (text: string, more?: unknown) => logger.info(`[KelvoraCamera] ${text}`, more)

/**
 * Device labels are free text, so English and Indonesian words are tried along with a bare digit:
 * "camera 1" passes as front, "camera 0" as back. An empty label fits neither.
 */
const labels: Record<Facing, RegExp> = {
  user: /front|user|depan|selfie|facetime|1/i,
  environment: /back|rear|environment|belakang|0/i,
}

/** The first wish that the device can fulfil, from the most exact to any camera at all. */
async function acquire(wishes: MediaTrackConstraints[], isCurrent: () => boolean) {
  for (const [i, video] of wishes.entries()) {
    try {
      return await navigator.mediaDevices.getUserMedia({ video, audio: false })
    } catch (reason) {
      const error = reason as Error
      log(`Attempt ${i + 1} failed`, { name: error.name })
      // A refusal ends the search, since a looser wish would meet the same answer. The last wish's
      // error goes to the caller, and an overtaken start tries no further.
      if (isDenied(error) || i === wishes.length - 1 || !isCurrent()) throw error
      // A device that is just being let go gets 350 ms before the next wish is tried.
      if (isBusy(error)) await wait(350)
    }
  }
  // Reached with an empty list alone: otherwise the last wish returns or throws inside the loop.
  throw new Error('No camera')
}

/** A live camera for photos that prove something. Whoever starts or stops it last decides. */
export function useSessionCamera(options: Options = {}) {
  const { facingMode = 'environment', idealWidth = 1280, idealHeight = 720, autoStart = false } = options
  const videoRef = useRef<HTMLVideoElement>(null)
  const canvasRef = useRef<HTMLCanvasElement>(null)
  const stream = useRef<MediaStream>(undefined)
  // Goes up with each stop. A start compares it with the number it noted to learn whether a later
  // start or a stop has overtaken it.
  const turn = useRef(0)
  const [currentFacingMode, setFacing] = useState<Facing>(facingMode)
  const [isCameraActive, setActive] = useState(false)
  const [cameraError, setError] = useState<string>()
  const [isPermissionDenied, setDenied] = useState(false)
  const [devices, setDevices] = useState<MediaDeviceInfo[]>([])
  const [activeDeviceId, setDevice] = useState<string>()

  // Keeps its identity over renders, as it reads nothing but refs and setters. The effect below
  // depends on it: were it new at each render, the cleanup would switch off a running camera.
  const stopCamera = useCallback(() => {
    turn.current += 1
    // Stopping the tracks is what releases the device; emptying the video element alone would
    // leave the camera on.
    for (const track of stream.current?.getTracks() ?? []) track.stop()
    stream.current = undefined
    if (videoRef.current) {
      videoRef.current.pause()
      videoRef.current.srcObject = null
    }
    setActive(false)
  }, [])

  async function listDevices() {
    try {
      const known = (await navigator.mediaDevices.enumerateDevices()).filter(({ kind }) => kind === 'videoinput')
      setDevices(known)
      return known
    } catch (error) {
      log('Devices not listed', error)
      return []
    }
  }

  async function startCamera(deviceId?: string, facing: Facing = currentFacingMode) {
    setError(undefined)
    setDenied(false)
    setFacing(facing)
    // Comes before the test for support, because browsers hide `mediaDevices` on insecure pages
    // and the user would otherwise be told that the browser cannot do it.
    if (!window.isSecureContext && !['localhost', '127.0.0.1'].includes(location.hostname))
      return setError(problems.insecure)
    if (!navigator.mediaDevices?.getUserMedia) return setError(problems.unsupported)
    stopCamera()
    // Must be read after `stopCamera`, which raises the counter; a number noted before it would be
    // out of date at once.
    const mine = turn.current
    const isCurrent = () => turn.current === mine
    // Leaves the device a moment to come free. Two quick taps note 1 and 2, say: when the first
    // wakes it finds 2 and leaves, so one of them asks for the camera.
    await wait(120)
    if (!isCurrent()) return
    const ideal = { width: { ideal: idealWidth }, height: { ideal: idealHeight } }
    try {
      // From the exact device, if one is named, over the facing side with a size, then the side
      // alone, to any camera. Without a `deviceId` there are three wishes.
      const won = await acquire(
        [
          ...(deviceId ? [{ deviceId: { exact: deviceId } }] : []),
          { facingMode: { ideal: facing }, ...ideal },
          { facingMode: facing },
          {},
        ],
        isCurrent,
      )
      // The user may have left while the browser was still asking for permission. Nothing else
      // holds this stream yet, so its tracks have to be stopped here.
      if (!isCurrent()) return won.getTracks().forEach((track) => track.stop())
      stream.current = won
      // The browser may have given another device than the one asked for, and `switchCamera`
      // counts on from the real one.
      setDevice(won.getVideoTracks()[0]?.getSettings().deviceId ?? deviceId)
      const video = videoRef.current
      if (video) {
        video.srcObject = won
        // A refused `play` is logged and goes no further: the stream itself is there, so the
        // camera still counts as active.
        await video.play().catch((error: unknown) => log('Playing refused', error))
      }
      setActive(true)
      // Read after the stream has been granted, because browsers withhold the labels before that,
      // and `switchCamera` searches them.
      await listDevices()
    } catch (reason) {
      // The error of an overtaken start is dropped, or it would cover the state of the newer one.
      if (!isCurrent()) return
      const error = reason as Error
      setActive(false)
      setDenied(isDenied(error))
      setError(problemOf(error))
    }
  }

  async function switchCamera() {
    const facing = currentFacingMode === 'user' ? 'environment' : 'user'
    const known = devices.length ? devices : await listDevices()
    // With fewer than two cameras known there is nothing to pick from, so the side alone is asked
    // for.
    if (known.length < 2) return startCamera(undefined, facing)
    // The camera after the active one, in a ring: with three known and the last active, (2 + 1) %
    // 3 = 0. An unknown active one gives -1 + 1 = 0, the first.
    const next = known[(known.findIndex(({ deviceId }) => deviceId === activeDeviceId) + 1) % known.length]
    // A label that fits the wanted side goes before the next in the ring.
    return startCamera((known.find(({ label }) => labels[facing].test(label)) ?? next)?.deviceId, facing)
  }

  const draw = (width: number, height: number) => {
    const canvas = canvasRef.current ?? document.createElement('canvas')
    // Setting the size also wipes a canvas and resets its pen, so a canvas used again starts
    // blank.
    Object.assign(canvas, { width, height })
    return { canvas, pen: canvas.getContext('2d') }
  }

  /** What the camera sees now, as the address of a JPEG. */
  function capturePhoto(stamp?: KbmPhotoStamp, quality = 0.75, angle = 0) {
    const video = videoRef.current
    if (!video) return undefined
    // `videoWidth` is 0 until the video knows its stream's size; the wished size stands in until
    // then.
    const source = { width: video.videoWidth || idealWidth, height: video.videoHeight || idealHeight }
    const shown = { width: video.clientWidth || innerWidth, height: video.clientHeight || innerHeight }
    const { turn: degrees, crop, output } = frameOf(source, shown, angle)
    const { canvas, pen } = draw(output.width, output.height)
    if (!pen) return undefined
    const isTurned = degrees === 90 || degrees === 270
    // The box is measured before the turn. For an output of 720 × 1280 at 90 degrees it is 1280 ×
    // 720, drawn from (-640, -360) around the centre, and the quarter turn makes it fill the
    // output.
    const [width, height] = isTurned ? [output.height, output.width] : [output.width, output.height]
    pen.save()
    pen.translate(output.width / 2, output.height / 2)
    pen.rotate((degrees * Math.PI) / 180)
    pen.drawImage(video, crop.x, crop.y, crop.width, crop.height, -width / 2, -height / 2, width, height)
    pen.restore()
    // Comes after `restore`, so that the stamp stands upright on the finished picture and does not
    // turn with the video.
    applyStampToCanvas(pen, output.width, output.height, stamp)
    return canvas.toDataURL('image/jpeg', quality)
  }

  /** The same from a picture that the device's own camera has taken. Nothing for what is no picture. */
  async function processExternalImageFile(file?: File, stamp?: KbmPhotoStamp, quality = 0.75) {
    // `createImageBitmap` rejects a file it cannot decode; that becomes undefined, like no file at
    // all.
    const picture = file && (await createImageBitmap(file).catch(() => undefined))
    if (!picture) return undefined
    const { width, height } = shrink(picture)
    const { canvas, pen } = draw(width, height)
    if (!pen) return undefined
    pen.drawImage(picture, 0, 0, width, height)
    // Frees the decoded pixels, which must not happen before they are drawn.
    picture.close()
    applyStampToCanvas(pen, width, height, stamp)
    return canvas.toDataURL('image/jpeg', quality)
  }

  const start = useEffectEvent(() => void startCamera())
  useEffect(() => {
    // The timer lets a component that goes away at once, as in React's strict mode, cancel the
    // start before the camera is asked for.
    const soon = autoStart ? setTimeout(() => start()) : undefined
    return () => {
      clearTimeout(soon)
      stopCamera()
    }
  }, [autoStart, stopCamera])

  // Starts even where `autoStart` is off, but leaves a running stream alone.
  useCameraGrant(() => void (stream.current || startCamera()))

  return {
    videoRef,
    canvasRef,
    isCameraActive,
    cameraError,
    isPermissionDenied,
    devices,
    activeDeviceId,
    currentFacingMode,
    startCamera,
    stopCamera,
    switchCamera,
    capturePhoto,
    processExternalImageFile,
    applyStampToCanvas,
  }
}

/** Whoever grants the permission in the browser's own menu need not press anything in the application. */
function useCameraGrant(onGranted: () => void) {
  const hear = useEffectEvent((state: PermissionState) => {
    if (state === 'granted') onGranted()
  })
  useEffect(() => {
    let permission: PermissionStatus | undefined
    let isOver = false
    const follow = () => hear(permission!.state)
    navigator.permissions?.query({ name: 'camera' as PermissionName }).then(
      (found) => {
        // The answer may come after the unmount. The cleanup has run by then and would not take
        // the listener off again.
        if (isOver) return
        permission = found
        permission.addEventListener('change', follow)
      },
      () => {}, // not every browser tells
    )
    return () => {
      isOver = true
      permission?.removeEventListener('change', follow)
    }
  }, [])
}
