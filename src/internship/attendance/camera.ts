import toast from 'react-hot-toast'

import { logger } from '@/core/logger'

const open = (video: MediaTrackConstraints | true) => navigator.mediaDevices.getUserMedia({ video })

export const stopStream = (stream?: MediaStream) => stream?.getTracks().forEach((track) => track.stop())

/** The device's cameras and the one to begin with: a rear one. They have names only once the user has allowed any. */
export async function listCameras() {
  try {
    const permitted = await open(true)
    const devices = await navigator.mediaDevices.enumerateDevices().finally(() => stopStream(permitted))
    const cameras = devices.filter(({ kind }) => kind === 'videoinput')
    const rear = cameras.findIndex(({ label }) => /back|rear|environment/i.test(label))
    return { ids: cameras.map(({ deviceId }) => deviceId), chosen: Math.max(0, rear) }
  } catch (error) {
    logger.error('Initial camera error:', error)
    return { ids: [], chosen: 0 }
  }
}

/** This camera's picture, else any camera's. A toast tells when there is none. */
export async function startCamera(deviceId?: string) {
  try {
    return await open(deviceId ? { deviceId: { exact: deviceId } } : { facingMode: 'environment' })
  } catch (error) {
    logger.error('Error starting camera:', error)
    const other = deviceId ? await open(true).catch(() => undefined) : undefined
    if (!other) toast.error(deviceId ? `Gagal membuka kamera: ${(error as Error).message}` : 'Gagal membuka kamera.')
    return other
  }
}

export function takeStill(video: HTMLVideoElement) {
  const canvas = Object.assign(document.createElement('canvas'), { width: video.videoWidth, height: video.videoHeight })
  canvas.getContext('2d')?.drawImage(video, 0, 0)
  return new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', 0.8))
}
