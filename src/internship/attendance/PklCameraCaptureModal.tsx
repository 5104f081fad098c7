/*
 * Takes one photo, from the live camera or the gallery, and hands it to the caller, who must also
 * accept having none. Cameras are listed once; an effect then keeps a stream running for the
 * chosen one whenever no still is being previewed. The state moves from starting to ready when the
 * video element has data, and only then does the shutter work. Taking a still, switching camera or
 * closing the dialog ends the stream.
 */
import { CameraOff, Images, SwitchCamera } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import toast from 'react-hot-toast'

import { readAsDataUrl } from '@/core/files'
import { AppButton } from '@/ui/controls/AppButton'
import { FileButton } from '@/ui/controls/FileButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'
import { Shutter } from '@/ui/people/Shutter'

import { listCameras, startCamera, stopStream, takeStill } from './camera'

/**
 * onCapture without a photo means the user went on without one. Closing the dialog by itself calls
 * only onClose.
 */
type Props = { title?: string; onCapture: (photo?: File) => void; onClose: () => void }

/**
 * Browsers leave mediaDevices undefined on pages without a secure context, hence the optional
 * chaining.
 */
const hasCamera = () => !!navigator.mediaDevices?.getUserMedia

export default function PklCameraCaptureModal({ title = 'Ambil Foto Bukti', onCapture, onClose }: Props) {
  const video = useRef<HTMLVideoElement>(null)
  // Undefined until the cameras have been listed; chosen is an index into ids.
  const [cameras, setCameras] = useState<{ ids: string[]; chosen: number }>()
  const [state, setState] = useState<'starting' | 'ready' | 'failed'>(hasCamera() ? 'starting' : 'failed')
  // The blob becomes the file handed over, the URL only feeds the preview.
  const [still, setStill] = useState<{ blob: Blob; url: string }>()

  // The fixed toast id keeps a repeated run from stacking a second message.
  useEffect(() => {
    if (hasCamera()) void listCameras().then(setCameras)
    else toast.error('Browser Anda tidak mendukung akses kamera.', { id: 'camera' })
  }, [])

  // Depends on the still as well, so taking a photo releases the camera and going back to retake
  // starts it again.
  useEffect(() => {
    if (!cameras || still) return
    // Belongs to this run alone, so a stream that arrives after a switch cannot replace the newer
    // one on screen.
    let isOver = false
    const started = startCamera(cameras.ids[cameras.chosen])
    void started.then((stream) => {
      if (isOver) return
      // Attaching the stream does not make the camera ready; the video's loaded event does that.
      // No stream means failure.
      if (stream && video.current) video.current.srcObject = stream
      else setState('failed')
    })
    return () => {
      isOver = true
      // The user may still be deciding on the permission.
      void started.then(stopStream)
    }
  }, [cameras, still])

  // The photo goes out before closing, as onClose may unmount this dialog.
  function hand(photo?: File) {
    onCapture(photo)
    onClose()
  }

  // The shutter is enabled only in the ready state, when the video element is mounted, which is
  // what the assertion relies on.
  async function capture() {
    const blob = await takeStill(video.current!)
    // The live picture stays on, so the user can simply press again.
    if (!blob) return void toast.error('Foto gagal diambil. Coba lagi.')
    setStill({ blob, url: await readAsDataUrl(blob) })
    // Prepares for a retake: the video will be mounted anew, and a leftover ready state would
    // enable the shutter before it has a picture.
    setState('starting')
  }

  // Wraps around: with 3 cameras, index 2 is followed by (2 + 1) % 3 = 0. The new object makes the
  // effect restart the stream.
  function turn({ ids, chosen }: NonNullable<typeof cameras>) {
    setState('starting')
    setCameras({ ids, chosen: (chosen + 1) % ids.length })
  }

  // A gallery photo is handed over at once, while a camera still is first shown for approval.
  // Video, spinner and failure text share one grid cell and so lie on top of each other.
  return (
    <Modal size="lg" title={title} onClose={onClose}>
      <div className="grid h-[45dvh] grid-cols-1 grid-rows-1 place-items-center overflow-clip rounded-lg bg-black text-white *:col-start-1 *:row-start-1">
        {still ? (
          <img src={still.url} alt="Foto yang diambil" className="size-full object-contain" />
        ) : (
          <>
            <video
              ref={video}
              autoPlay
              muted
              playsInline
              className="size-full object-contain"
              onLoadedData={() => setState('ready')}
            />
            {state === 'starting' && <LoadingIndicator color="white" text="Memulai Kamera..." />}
            {state === 'failed' && (
              <p className="grid size-full content-center justify-items-center gap-3 bg-sunken p-6 text-center text-base text-balance text-ink">
                <CameraOff className="size-8 text-danger-ink" aria-hidden /> Kamera tidak dapat dibuka. Izinkan kamera
                di browser, atau pilih foto dari galeri.
              </p>
            )}
          </>
        )}
      </div>
      {still ? (
        <ModalFooter>
          <AppButton data-undo variant="outline" onClick={() => setStill(undefined)}>
            Ulangi
          </AppButton>
          <AppButton onClick={() => hand(new File([still.blob], `capture_${Date.now()}.jpg`, { type: 'image/jpeg' }))}>
            Gunakan Foto
          </AppButton>
        </ModalFooter>
      ) : (
        <div className="mt-3 grid grid-cols-3 place-items-center gap-2">
          <FileButton icon={Images} fileLabel="Foto dari galeri" accept="image/*" onPick={(photo) => hand(photo)}>
            Galeri
          </FileButton>
          <Shutter disabled={state !== 'ready'} onClick={() => void capture()} />
          <AppButton
            variant="outline"
            disabled={!cameras || cameras.ids.length < 2}
            onClick={() => cameras && turn(cameras)}
          >
            <SwitchCamera aria-hidden /> Putar
          </AppButton>
          <AppButton variant="ghost" className="col-span-full" onClick={() => hand()}>
            Lanjutkan Tanpa Foto
          </AppButton>
        </div>
      )}
    </Modal>
  )
}
