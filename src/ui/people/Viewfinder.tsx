import { CameraOff } from 'lucide-react'

import type { PhotoCamera } from './usePhotoCamera'

type Props = {
  camera: PhotoCamera
  isMirrored: boolean
  /** The picture just taken, in place of what the camera sees. */
  photo?: string
}

/** A square with what the camera sees, and a frame for the face. */
export const Viewfinder = ({ camera, isMirrored, photo }: Props) => (
  <div className="relative mx-auto aspect-square w-full max-w-90 overflow-hidden rounded-lg bg-black text-white">
    <video
      ref={camera.video}
      autoPlay
      muted
      playsInline
      onLoadedData={camera.onReady}
      className={`size-full object-cover ${isMirrored ? '-scale-x-100' : ''}`}
    />
    {!camera.error && !photo && (
      <span className="absolute inset-[12%] rounded-xl border-2 border-dashed border-white/70" aria-hidden />
    )}
    {photo && <img src={photo} alt="Foto yang diambil" className="absolute inset-0 size-full object-cover" />}
    {camera.error && (
      <p
        role="alert"
        className="absolute inset-0 grid content-center justify-items-center gap-3 bg-sunken p-6 text-center text-base text-balance text-ink"
      >
        <CameraOff className="size-8 text-danger-ink" aria-hidden />
        {camera.error}
      </p>
    )}
  </div>
)
