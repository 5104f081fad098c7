/*
 * Two dialogs that take a student's portrait through `usePhotoCamera`, wrap the picture as a JPEG
 * file, hand it to `onCapture` and then close. They differ in how they switch cameras, and in what
 * happens when a shot yields no picture: the profile's dialog closes, the wizard's stays open for
 * another try.
 */
import { RefreshCw } from 'lucide-react'
import { useEffect, useState } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { CameraDialog } from '@/ui/people/CameraDialog'
import { usePhotoCamera } from '@/ui/people/usePhotoCamera'

type Props = { onCapture: (photo: File) => void; onClose: () => void }

/** The profile's camera: front or back. */
export function StudentPhotoCameraDialog({ onCapture, onClose }: Props) {
  // Called without options, so the hook's own messages apply, whereas the wizard passes its own.
  const camera = usePhotoCamera()
  function take(photo: Blob | null) {
    // A null photo skips the capture but still closes the dialog.
    if (photo) onCapture(asFile(photo, 'foto_siswa'))
    onClose()
  }
  return (
    <CameraDialog
      title="Kamera — Pas Foto Siswa"
      shutter="📸 Ambil Foto"
      camera={camera}
      onTake={take}
      onClose={onClose}
    >
      <AppButton variant="outline" size="sm" onClick={camera.turn}>
        <RefreshCw aria-hidden /> Switch
      </AppButton>
    </CameraDialog>
  )
}

/** The wizard's camera, which also reaches one that is plugged into the office's computer. */
export function WizardPhotoCameraDialog({ onCapture, onClose }: Props) {
  const camera = usePhotoCamera({
    unsupported: 'Browser ini tidak mendukung fitur kamera live.',
    refused: 'Gagal mengakses kamera. Pastikan izin kamera telah diberikan di browser Anda.',
  })
  // `isReady` is the signal to list the inputs again, since their ids may be withheld before
  // permission.
  const inputs = useVideoInputs(camera.isReady)
  function next() {
    // With fewer than two known inputs there is no round to make, so the camera is merely turned.
    // Otherwise the next id is taken: in a, b, c, an unknown current id gives -1 + 1 = 0, so a;
    // from c, (2 + 1) % 3 = 0 leads back to a.
    if (inputs.length < 2) camera.turn()
    else camera.choose(inputs[(inputs.indexOf(camera.deviceId ?? '') + 1) % inputs.length])
  }
  function take(photo: Blob | null) {
    // Returning before `onClose` keeps the dialog open when no picture came.
    if (!photo) return
    onCapture(asFile(photo, 'pas_foto'))
    onClose()
  }
  return (
    <CameraDialog
      title="Kamera Live (Ambil Pas Foto)"
      shutter="📸 Jepret Foto"
      camera={camera}
      onTake={take}
      onClose={onClose}
    >
      <AppButton
        variant="outline"
        size="sm"
        title="Ganti / Switch Kamera (Depan / Belakang / Kamera Lain)"
        onClick={next}
      >
        <RefreshCw aria-hidden /> Switch Kamera
      </AppButton>
    </CameraDialog>
  )
}

/**
 * The time in milliseconds tells successive shots apart by name. The type is only a label; the
 * bytes are not converted.
 */
const asFile = (photo: Blob, name: string) => new File([photo], `${name}_${Date.now()}.jpg`, { type: 'image/jpeg' })

/** Browsers name their cameras only once one has been allowed, so they are listed again then. */
function useVideoInputs(isAllowed: boolean) {
  const [ids, setIds] = useState<string[]>([])
  // Where the browser has no `mediaDevices`, the optional chain ends early and the list stays
  // empty, as it does when listing fails. Inputs with an empty id are dropped, because they could
  // not be chosen by id.
  useEffect(() => {
    navigator.mediaDevices
      ?.enumerateDevices?.()
      .then((all) => setIds(all.filter((one) => one.kind === 'videoinput' && one.deviceId).map((one) => one.deviceId)))
      .catch(() => setIds([]))
  }, [isAllowed])
  return ids
}
