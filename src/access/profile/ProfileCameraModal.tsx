/*
 * Moves between two states: the live camera, and the shot just taken, shown for approval. Taking a
 * photo leads to the second, repeating it leads back, and only the approval hands the picture to
 * `onPhoto`. The dialog neither uploads nor closes itself afterwards; its parent does both and
 * reports the progress through `isUploading`.
 */
import { RefreshCw } from 'lucide-react'
import { useState } from 'react'

import { readAsDataUrl } from '@/core/files'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal } from '@/ui/dialog/Modal'
import { usePhotoCamera } from '@/ui/people/usePhotoCamera'
import { Viewfinder } from '@/ui/people/Viewfinder'

type Props = { isUploading: boolean; onPhoto: (photo: File) => void; onClose: () => void }

/** Takes the formal photo and shows it before it is sent. */
export default function ProfileCameraModal({ isUploading, onPhoto, onClose }: Props) {
  const camera = usePhotoCamera()
  // Undefined means the camera is live. Blob and preview address are kept as one value, so that
  // the picture approved is the picture sent.
  const [taken, setTaken] = useState<{ photo: Blob; url: string }>()

  async function take() {
    const photo = await camera.capture()
    // A capture that yields nothing leaves the camera live. The data URL is read before the state
    // is set, so the view changes only when there is a preview to show.
    if (photo) setTaken({ photo, url: await readAsDataUrl(photo) })
  }
  return (
    <Modal title="📷 Kamera Instan Kelvora" closeLabel="Tutup modal kamera" onClose={onClose}>
      <Viewfinder camera={camera} isMirrored photo={taken?.url} />
      {taken ? (
        <div className="mt-4 flex gap-2 *:flex-1">
          <AppButton variant="outline" disabled={isUploading} onClick={() => setTaken(undefined)}>
            Ulangi Foto
          </AppButton>
          <AppButton
            isLoading={isUploading}
            onClick={() => onPhoto(new File([taken.photo], 'Kamera.jpg', { type: 'image/jpeg' }))}
          >
            Simpan & Upload
          </AppButton>
        </div>
      ) : (
        <div className="mt-4 grid grid-cols-2 gap-3">
          <AppButton variant="outline" className="px-2" onClick={camera.turn}>
            <RefreshCw aria-hidden /> Kamera {camera.facing === 'user' ? 'Belakang' : 'Depan'}
          </AppButton>
          <button
            type="button"
            aria-label="Ambil foto"
            disabled={!camera.isReady || !!camera.error}
            className="order-first col-span-2 size-16 justify-self-center rounded-full border-4 border-surface bg-work ring-2 ring-work-mark transition active:scale-95 disabled:opacity-50"
            onClick={() => void take()}
          />
          <AppButton variant="outline" onClick={onClose}>
            Batal
          </AppButton>
        </div>
      )}
    </Modal>
  )
}
