/*
 * Lays one of three covers over the video, following the camera's status: the frame while
 * scanning, a dark veil with a text while starting or busy, or an alert with a retry button after
 * a failure. The video element itself is rendered in every state, because `useCodeCamera` attaches
 * its stream through that ref and a retry needs it again.
 */
import { CameraOff } from 'lucide-react'
import type { ReactNode } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'
import { mergeClassNames } from '@/ui/theme/classNames'

import type { CodeCamera } from './useCodeCamera'

type Props = {
  camera: CodeCamera
  /** Why there is no picture, in place of the general words. */
  problem?: string
  /** Work that hides the picture for a moment. */
  busy?: string
  className?: string
  /** What can be done without a camera, beside another try. */
  children?: ReactNode
}

/**
 * Keyed by the `name` of the error that `getUserMedia` rejects with. An error with another name,
 * such as the plain one for a camera that is gone, falls through to the general sentence.
 */
const problems: Record<string, string> = {
  NotAllowedError: 'Izin kamera ditolak. Harap izinkan akses kamera di browser Anda.',
  NotFoundError: 'Kamera tidak ditemukan pada perangkat ini.',
  NotReadableError: 'Kamera sedang digunakan aplikasi lain.',
}

/** What the camera sees, with a frame to hold the card into; or why there is nothing to see. */
export function CodeViewfinder({ camera, problem, busy, className, children }: Props) {
  const { video, status, retry } = camera
  // `busy` wins over the status: its text replaces the starting message, and it hides the alert
  // after a failure.
  const covering = busy || (status === 'starting' && 'Membuka kamera...')
  return (
    <div
      className={mergeClassNames(
        'relative grid aspect-square max-h-90 w-full place-items-center overflow-hidden rounded-lg text-white',
        status === 'failed' ? 'bg-sunken' : 'bg-black',
        className,
      )}
    >
      <video ref={video} autoPlay muted playsInline className="absolute inset-0 size-full object-cover" />
      {status === 'scanning' && !busy && <Frame />}
      {covering && (
        <div className="absolute inset-0 grid place-items-center bg-black/70">
          <LoadingIndicator color="white" text={covering} />
        </div>
      )}
      {status === 'failed' && !busy && (
        <div
          role="alert"
          className="absolute inset-0 grid content-center justify-items-center gap-4 bg-sunken p-6 text-center text-base text-ink"
        >
          <CameraOff className="size-8 text-danger-ink" aria-hidden />
          <p className="text-balance">{problem ?? problems[camera.error?.name ?? ''] ?? 'Gagal membuka kamera.'}</p>
          <div className="flex flex-wrap justify-center gap-2">
            <AppButton variant="outline" onClick={retry}>
              Coba Lagi
            </AppButton>
            {children}
          </div>
        </div>
      )}
    </div>
  )
}

/**
 * Four separate strokes, one per corner, in a box of 64. They keep 2 units from the edge so that
 * the line is not clipped.
 */
const corners = 'M2 14V6a4 4 0 0 1 4-4h8M50 2h8a4 4 0 0 1 4 4v8M62 50v8a4 4 0 0 1-4 4h-8M14 62H6a4 4 0 0 1-4-4v-8'

/**
 * The huge shadow darkens all around the square, and the viewfinder's `overflow-hidden` cuts it
 * off at its border.
 */
const Frame = () => (
  <div
    className="relative grid size-64 max-w-[80%] place-items-center rounded-lg shadow-[0_0_0_100vmax_#00000080]"
    aria-hidden
  >
    <svg viewBox="0 0 64 64" className="absolute size-full fill-none stroke-current" strokeLinecap="round">
      <path d={corners} />
    </svg>
    <span className="h-0.5 w-4/5 animate-pulse rounded-full bg-white" />
  </div>
)
