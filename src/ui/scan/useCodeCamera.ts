import { useEffect, useEffectEvent, useRef, useState, type RefObject } from 'react'

type Options = {
  /** The camera is off while this is false. */
  isOn?: boolean
  /** `user` for terminals that people hold their cards up to. */
  facing?: 'environment' | 'user'
  /** Is told every code that is seen, the same one again and again as long as it is held there. */
  onCode: (code: string) => void
}

export type CodeCamera = {
  /** Shows what the camera sees. */
  video: RefObject<HTMLVideoElement | null>
  status: 'starting' | 'scanning' | 'failed'
  /** Why it failed. */
  error?: Error
  /** What the device calls the camera that is on. */
  label?: string
  /** More than one: `next` changes between them. */
  cameras: MediaDeviceInfo[]
  next: () => void
  retry: () => void
}

const PAUSE_MS = 150
const backward = /back|rear|environment|belakang|out|camera 0/i

const pause = () => new Promise((resolve) => setTimeout(resolve, PAUSE_MS))

const listCameras = async () =>
  (await navigator.mediaDevices.enumerateDevices()).filter(({ kind }) => kind === 'videoinput')

/** Reads QR codes and bar codes with the camera, which is on only while the screen that asks for it is there. */
export function useCodeCamera({ isOn = true, facing = 'environment', onCode }: Options): CodeCamera {
  const video = useRef<HTMLVideoElement>(null)
  const [chosen, choose] = useState<string>()
  const [attempt, setAttempt] = useState(0)
  const [cameras, setCameras] = useState<MediaDeviceInfo[]>([])
  const [status, setStatus] = useState<CodeCamera['status']>('starting')
  const [label, setLabel] = useState<string>()
  const [error, setError] = useState<Error>()
  const report = useEffectEvent(onCode)

  useEffect(() => {
    if (!isOn) return
    const ending = new AbortController()
    const { signal } = ending

    async function scan() {
      await pause() // whoever closes at once never sees the camera's light
      if (signal.aborted) return
      const reading = import('./codeReader')
      const known = await listCameras()
      // Before the first permission cameras have no names: the browser then knows best which one looks backward.
      const device = chosen ?? (facing === 'environment' && known.find(({ label }) => backward.test(label))?.deviceId)
      const constraints = device ? { deviceId: { exact: device } } : { facingMode: facing }
      const stream = await navigator.mediaDevices.getUserMedia({ video: constraints })
      const stop = () => stream.getTracks().forEach((track) => track.stop())
      signal.addEventListener('abort', stop)
      if (signal.aborted) return stop() // closed while the user was being asked
      stream.getTracks().forEach((track) => track.addEventListener('ended', () => fail(new Error('Camera is gone'))))

      const screen = video.current!
      screen.srcObject = stream
      await screen.play()
      const { readFrame } = await reading
      setCameras(await listCameras())
      setLabel(stream.getTracks()[0]?.label)
      setStatus('scanning')
      while (!signal.aborted) {
        const code = await readFrame(screen)
        if (code && !signal.aborted) report(code)
        await pause()
      }
    }

    function fail(reason: unknown) {
      if (signal.aborted) return
      ending.abort()
      console.error('Camera Init Error:', reason)
      setError(reason as Error)
      setStatus('failed')
    }

    scan().catch(fail)
    return () => {
      ending.abort()
      setStatus('starting')
    }
  }, [isOn, facing, chosen, attempt])

  function next() {
    const ids = cameras.map(({ deviceId }) => deviceId)
    const stream = video.current?.srcObject as MediaStream | null
    const running = stream?.getVideoTracks()[0]?.getSettings().deviceId
    const after = (id?: string) => ids[(ids.indexOf(id ?? '') + 1) % ids.length]
    const following = after(chosen)
    choose(following === running ? after(following) : following)
  }

  return { video, status, error, label, cameras, next, retry: () => setAttempt(attempt + 1) }
}

/** The code in a photo, for devices without a camera that can be used. */
export const readCodeInPhoto = async (photo: Blob) => (await import('./codeReader')).readPhoto(photo)
