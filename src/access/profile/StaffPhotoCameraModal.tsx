/*
 * Turns one shot of the shared camera dialog into a named JPEG file for the caller, with an extra
 * button that turns the camera.
 */
import { RefreshCw } from 'lucide-react'

import { AppButton } from '@/ui/controls/AppButton'
import { CameraDialog } from '@/ui/people/CameraDialog'
import { usePhotoCamera } from '@/ui/people/usePhotoCamera'

type Props = { title?: string; onCapture: (photo: File) => void; onClose: () => void }

/** Takes a photo and hands it over at once. */
export default function StaffPhotoCameraModal({ title = 'Kamera — Foto Profil Guru', onCapture, onClose }: Props) {
  const camera = usePhotoCamera()
  function take(photo: Blob | null) {
    if (photo) onCapture(new File([photo], `foto_guru_${Date.now()}.jpg`, { type: 'image/jpeg' }))
    // Runs without a photo, too: a null shot reports nothing to onCapture but still closes the
    // dialog.
    onClose()
  }
  return (
    <CameraDialog title={title} shutter="📸 Jepret Foto" camera={camera} onTake={take} onClose={onClose}>
      <AppButton variant="outline" size="sm" onClick={camera.turn}>
        <RefreshCw aria-hidden /> Switch
      </AppButton>
    </CameraDialog>
  )
}
