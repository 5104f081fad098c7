import { RefreshCw } from 'lucide-react'

import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { usePhotoCamera } from '@/ui/people/usePhotoCamera'
import { Viewfinder } from '@/ui/people/Viewfinder'

type Props = { title?: string; isOpen?: boolean; onCapture: (photo: File) => void; onClose: () => void }

/** Takes a photo and hands it over at once. */
export default function StaffPhotoCameraModal({ isOpen = true, ...props }: Props) {
  return isOpen && <Camera {...props} />
}

function Camera({ title = 'Kamera — Foto Profil Guru', onCapture, onClose }: Omit<Props, 'isOpen'>) {
  const camera = usePhotoCamera()
  const isMirrored = camera.facing === 'user'

  async function take() {
    const photo = await camera.capture(isMirrored)
    if (photo) onCapture(new File([photo], `foto_guru_${Date.now()}.jpg`, { type: 'image/jpeg' }))
    onClose()
  }
  return (
    <Modal title={title} onClose={onClose}>
      <div className="mb-3 flex justify-end">
        <AppButton variant="outline" size="sm" onClick={camera.turn}>
          <RefreshCw aria-hidden /> Switch
        </AppButton>
      </div>
      <Viewfinder camera={camera} isMirrored={isMirrored} />
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Batal
        </AppButton>
        {!camera.error && (
          <AppButton disabled={!camera.isReady} onClick={() => void take()}>
            📸 Jepret Foto
          </AppButton>
        )}
      </ModalFooter>
    </Modal>
  )
}
