/*
 * Lets the user take one photo, look at it and confirm it. It comes from the live camera or, where
 * that fails or is not wanted, from the system's camera through a hidden file input; both ways end
 * in keep. The photo state decides what is offered: without it the shutter and the file button,
 * with it retake and confirm. Nothing is stored here, as onConfirm hands the picture to the
 * caller.
 */
import { CameraOff, ImageUp, RefreshCw, SwitchCamera } from 'lucide-react'
import { useRef, useState } from 'react'
import toast from 'react-hot-toast'

import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'
import { Shutter } from '@/ui/people/Shutter'

import { useDeviceRotationAngle } from './useDeviceRotationAngle'
import { useSessionCamera } from './useSessionCamera'

type OpeningPhotoProps = {
  onClose: () => void
  /** Takes the photo as the address of a JPEG. The caller closes the dialog once it is stored. */
  onConfirm: (photo: string) => void
  kelasNama?: string
  mapelNama?: string
  guruNama?: string
  jenisKegiatan?: string
  activityName?: string
  title?: string
  instructionText?: string
  /** Shows the teacher, not the class. */
  isSelfie?: boolean
  isLoading?: boolean
}

/** Takes the photo that opens a lesson. */
export default function BukaSesiFotoModal(props: OpeningPhotoProps) {
  // isLoading is the caller's sign that the photo is being stored; meanwhile the dialog cannot be
  // closed, nor the photo retaken.
  const { title = 'Buka Sesi KBM', isLoading, onClose } = props
  return (
    <Modal title={title} size="lg" disableClose={isLoading} contentClassName="grid gap-3" onClose={onClose}>
      <Camera {...props} />
    </Modal>
  )
}

function Camera(props: OpeningPhotoProps) {
  const { kelasNama, mapelNama, guruNama, isSelfie, isLoading, onClose, onConfirm } = props
  const { instructionText = 'Ambil foto suasana kelas untuk membuka sesi mengajar.' } = props
  // A selfie asks for the camera facing the user, a class photo for the one facing away. The file
  // input below follows the same choice.
  const camera = useSessionCamera({ autoStart: true, facingMode: isSelfie ? 'user' : 'environment' })
  // The angle goes into the captured picture, while the style only turns the buttons towards the
  // user.
  const { angle, uiRotationStyle } = useDeviceRotationAngle()
  const [photo, setPhoto] = useState<string>()
  // The input is hidden, so the visible button opens it through this ref.
  const file = useRef<HTMLInputElement>(null)
  const stamp = { kelasNama, mapelNama, guruNama }

  // Without a readable picture the camera is left as it was and the user can try again at once. It
  // is stopped only when there is a photo to show.
  function keep(taken?: string) {
    if (!taken) return void toast.error('Foto tidak dapat dibaca. Silakan ambil ulang.')
    camera.stopCamera()
    setPhoto(taken)
  }
  // Clearing the photo brings the live view back, and the camera needs a new start because keep
  // stopped it.
  function retake() {
    setPhoto(undefined)
    void camera.startCamera()
  }
  // The video element stays mounted behind the photo, so its ref is still filled when retake
  // starts the camera. A photo hides the error, the loading text and the shutter alike.
  return (
    <>
      <p className="text-muted">
        <b className="font-semibold text-ink">{[mapelNama, kelasNama].filter(Boolean).join(' · ')}</b>
        <br />
        {instructionText}
      </p>
      <div className="relative grid aspect-3/4 max-h-[58dvh] w-full place-items-center overflow-hidden rounded-lg bg-black text-white sm:aspect-4/3">
        <video ref={camera.videoRef} autoPlay muted playsInline className="absolute inset-0 size-full object-cover" />
        {photo && (
          <img src={photo} alt="Foto yang diambil" className="absolute inset-0 size-full bg-black object-contain" />
        )}
        {!photo && camera.cameraError && (
          <Problem text={camera.cameraError} onRetry={() => void camera.startCamera()} />
        )}
        {!photo && !camera.cameraError && !camera.isCameraActive && (
          <LoadingIndicator color="white" text="Membuka kamera..." />
        )}
        {!photo && camera.isCameraActive && (
          <div className="absolute inset-x-0 bottom-3 grid grid-cols-3 items-center justify-items-center">
            <span />
            <Shutter
              data-autofocus
              style={uiRotationStyle}
              onClick={() => keep(camera.capturePhoto(stamp, undefined, angle))}
            />
            <button
              type="button"
              aria-label="Ganti kamera"
              style={uiRotationStyle}
              className="grid size-11 place-items-center rounded-full bg-black/50"
              onClick={() => void camera.switchCamera()}
            >
              <SwitchCamera className="size-5" aria-hidden />
            </button>
          </div>
        )}
      </div>
      <input
        ref={file}
        type="file"
        accept="image/*"
        capture={isSelfie ? 'user' : 'environment'}
        aria-label="Foto dari kamera sistem"
        className="hidden"
        onChange={({ target }) => {
          // The file is taken out before the value is cleared, since clearing empties the list.
          // Without the clearing, choosing the same file again would fire no change event. A
          // cancelled choice gives no picture and changes nothing.
          const [picture] = target.files ?? []
          target.value = ''
          if (picture) void camera.processExternalImageFile(picture, stamp).then(keep)
        }}
      />
      <ModalFooter className="mt-0">
        {photo ? (
          <>
            <AppButton data-undo variant="outline" disabled={isLoading} onClick={retake}>
              <RefreshCw aria-hidden /> Ulangi Foto
            </AppButton>
            <AppButton isLoading={isLoading} onClick={() => onConfirm(photo)}>
              {isSelfie ? 'Simpan Kehadiran' : 'Buka Sesi'}
            </AppButton>
          </>
        ) : (
          <>
            <AppButton variant="outline" onClick={onClose}>
              Batal
            </AppButton>
            <AppButton variant={camera.cameraError ? 'primary' : 'outline'} onClick={() => file.current?.click()}>
              <ImageUp aria-hidden /> Buka Kamera Sistem
            </AppButton>
          </>
        )}
      </ModalFooter>
    </>
  )
}

/**
 * Covers the whole frame in place of the live picture; the alert role has screen readers announce
 * the text when it appears.
 */
const Problem = ({ text, onRetry }: { text: string; onRetry: () => void }) => (
  <div
    role="alert"
    className="absolute inset-0 grid content-center justify-items-center gap-3 bg-sunken p-6 text-center text-base text-balance text-ink"
  >
    <CameraOff className="size-8 text-danger-ink" aria-hidden />
    {text}
    <AppButton variant="outline" onClick={onRetry}>
      Coba Akses Lagi
    </AppButton>
  </div>
)
