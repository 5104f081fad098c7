import { useEffect, useRef, useState } from 'react'

import { logger } from '@/core/logger'

const SIDE = 640

const usual = {
  width: SIDE,
  height: SIDE,
  unsupported: 'Browser tidak mendukung fitur kamera live.',
  refused: 'Gagal mengakses kamera. Pastikan izin kamera telah diberikan.',
}

/** A camera that is on while its dialog is there, to take a portrait with. */
export function usePhotoCamera(settings: Partial<typeof usual> = {}) {
  const { width: idealWidth, height: idealHeight, unsupported, refused } = { ...usual, ...settings }
  const video = useRef<HTMLVideoElement>(null)
  const [facing, face] = useState<'user' | 'environment'>('user')
  const [deviceId, setDevice] = useState<string>()
  const [error, setError] = useState('')
  /** Before the first picture there is only black to take. */
  const [isReady, setReady] = useState(false)

  useEffect(() => {
    let stream: MediaStream | undefined
    let isOver = false
    const stop = () => stream?.getTracks().forEach((track) => track.stop())

    async function start() {
      if (!navigator.mediaDevices?.getUserMedia) return setError(unsupported)
      const size = { width: { ideal: idealWidth }, height: { ideal: idealHeight } }
      const wanted = deviceId ? { deviceId: { exact: deviceId } } : { facingMode: facing, ...size }
      stream = await navigator.mediaDevices.getUserMedia({ video: wanted })
      if (isOver || !video.current) return stop() // closed while the user was being asked
      video.current.srcObject = stream
    }

    start().catch((reason: unknown) => {
      logger.warn('Camera access error:', reason)
      if (!isOver) setError(refused)
    })
    return () => {
      isOver = true
      stop()
    }
  }, [facing, deviceId, idealWidth, idealHeight, unsupported, refused])

  /** What the camera sees now, turned as a mirror would show it where the person is used to that. */
  async function capture(isMirrored = false) {
    const { videoWidth, videoHeight } = video.current!
    const [width, height] = [videoWidth || SIDE, videoHeight || SIDE]
    const canvas = Object.assign(document.createElement('canvas'), { width, height })
    const pen = canvas.getContext('2d')
    if (isMirrored) pen?.setTransform(-1, 0, 0, 1, width, 0)
    pen?.drawImage(video.current!, 0, 0, width, height)
    return new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', 0.9))
  }

  /** One of the device's cameras by its id; without one, the facing decides. */
  function choose(id?: string) {
    setError('')
    setReady(false)
    setDevice(id)
  }
  function turn() {
    choose(undefined)
    face(facing === 'user' ? 'environment' : 'user')
  }
  return { video, facing, deviceId, error, isReady, onReady: () => setReady(true), turn, choose, capture }
}

export type PhotoCamera = ReturnType<typeof usePhotoCamera>
