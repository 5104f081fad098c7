import { useEffect, useRef, useState } from 'react'

import { logger } from '@/core/logger'

const SIDE = 640

/** A camera that is on while its dialog is there, to take a portrait with. */
export function usePhotoCamera({ width: idealWidth = SIDE, height: idealHeight = SIDE } = {}) {
  const video = useRef<HTMLVideoElement>(null)
  const [facing, face] = useState<'user' | 'environment'>('user')
  const [error, setError] = useState('')
  /** Before the first picture there is only black to take. */
  const [isReady, setReady] = useState(false)

  useEffect(() => {
    let stream: MediaStream | undefined
    let isOver = false
    const stop = () => stream?.getTracks().forEach((track) => track.stop())

    async function start() {
      if (!navigator.mediaDevices?.getUserMedia) return setError('Browser tidak mendukung fitur kamera live.')
      const size = { width: { ideal: idealWidth }, height: { ideal: idealHeight } }
      stream = await navigator.mediaDevices.getUserMedia({ video: { facingMode: facing, ...size } })
      if (isOver || !video.current) return stop() // closed while the user was being asked
      video.current.srcObject = stream
    }

    start().catch((reason: unknown) => {
      logger.warn('Camera refused:', reason)
      if (!isOver) setError('Gagal mengakses kamera. Pastikan izin kamera telah diberikan.')
    })
    return () => {
      isOver = true
      stop()
    }
  }, [facing, idealWidth, idealHeight])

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

  function turn() {
    setError('')
    setReady(false)
    face(facing === 'user' ? 'environment' : 'user')
  }
  return { video, facing, error, isReady, onReady: () => setReady(true), turn, capture }
}

export type PhotoCamera = ReturnType<typeof usePhotoCamera>
