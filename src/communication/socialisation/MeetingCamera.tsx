/*
 * Shows the camera picture for scanning, with a button to change cameras where there are several,
 * and puts camera errors into words for the user.
 */
import { SwitchCamera } from 'lucide-react'

import { IconButton } from '@/ui/controls/AppButton'
import { CodeViewfinder } from '@/ui/scan/CodeViewfinder'
import type { CodeCamera } from '@/ui/scan/useCodeCamera'

/**
 * Without an error the default one steps in, so callers may ask at each render, also while the
 * camera works. The error's name decides first; its message is quoted only in the last case.
 */
export function cameraProblem({ name, message }: Error = new Error()) {
  if (name === 'NotFoundError') return 'Kamera tidak ditemukan pada perangkat ini.'
  // A page without https may not even list the cameras.
  const isWithheld = ['NotAllowedError', 'NotReadableError'].includes(name) || !navigator.mediaDevices
  if (isWithheld) return 'Izin kamera ditolak atau kamera sedang digunakan aplikasi lain.'
  return `Gagal membuka stream kamera: ${message || 'Error'}`
}

/**
 * While the camera starts, its own text takes the place of the caller's busy text.
 */
export const MeetingCamera = ({ camera, busy }: { camera: CodeCamera; busy?: string }) => (
  <div className="relative mx-auto w-full max-w-90">
    <CodeViewfinder
      camera={camera}
      problem={cameraProblem(camera.error)}
      busy={camera.status === 'starting' ? 'Menginisialisasi kamera...' : busy}
    />
    {camera.cameras.length > 1 && (
      <IconButton
        variant="outline"
        label="Ganti Kamera"
        icon={SwitchCamera}
        className="absolute right-2 bottom-2"
        onClick={camera.next}
      />
    )}
  </div>
)
