/*
 * Takes and stores one portrait after another. A person comes from NextPerson, takePortrait draws
 * the video's current picture on a canvas, and the result covers the live video until it is saved
 * or dropped. Whether there is a photo decides what both buttons do: take or save, finish or take
 * again. A stored photo clears the person, which brings the search back; a failed one keeps both.
 */
import clsx from 'clsx'
import { Camera, CameraOff, SwitchCamera } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { dataChanged } from '@/core/cache'
import { readAsDataUrl } from '@/core/files'
import { logger } from '@/core/logger'
import { declinedText } from '@/core/request'
import { storageOutage } from '@/teachers/personal-documents/writes'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { usePhotoCamera } from '@/ui/people/usePhotoCamera'

import { NextPerson } from './NextPerson'
import { PORTRAIT, portraitCut, titledName, type Target, type ToolProps } from './rules'
import { playRegisterTone } from './tones'
import { useSaveStudioPhoto } from './writes'

/** A person, a portrait, and the next person. The camera is on only while the dialog is open. */
export default function PhotoStudioModal(props: ToolProps) {
  return <Studio {...props} />
}

function Studio({ mode, onSuccess, onClose }: ToolProps) {
  // Asks for an upright 3:4 picture, the same shape as the frame below.
  const { video, facing, error, isReady, onReady, turn } = usePhotoCamera({ width: 960, height: 1280 })
  const [target, setTarget] = useState<Target>()
  // The blob is what gets sent, the url only what the dialog shows.
  const [photo, setPhoto] = useState<{ blob: Blob; url: string }>()
  const [last, setLast] = useState<Target>()
  const save = useSaveStudioPhoto()
  // The front camera is shown as in a mirror. The same flag goes to takePortrait, so the photo
  // matches what was on the screen.
  const isMirrored = facing === 'user'

  // A photo belongs to the person for whom it was taken.
  function choose(next?: Target) {
    setTarget(next)
    setPhoto(undefined)
  }

  async function take() {
    // Without a video element or a first picture there is no blob: no shutter sounds, and the
    // dialog stays as it was.
    const blob = video.current && (await takePortrait(video.current, isMirrored))
    if (!blob) return
    playRegisterTone('shutter')
    // The photo appears once it has been read, and only then does the main button change to
    // saving.
    setPhoto({ blob, url: await readAsDataUrl(blob) })
  }

  async function submit() {
    if (!photo || !target) return
    try {
      await save.mutateAsync({ target, photo: photo.blob })
    } catch (failure) {
      logger.error('Error saving photo studio upload:', failure)
      // An outage of the storage has its own text, which stays for 6 seconds. Other failures get
      // the general one.
      const outage = storageOutage(failure)
      if (outage) toast.error(outage, { duration: 6000 })
      else toast.error(declinedText(failure, `Gagal menyimpan foto ${mode}.`, 'Terjadi kesalahan saat menyimpan foto.'))
      // Leaves before anything is cleared, so the same photo can be sent again without a new shot.
      return playRegisterTone('error')
    }
    toast.success(`📸 Foto ${titledName(target)} berhasil disimpan!`)
    playRegisterTone('success')
    // Clearing the state below does not touch this render's target, which is still the person just
    // saved.
    setLast(target)
    choose(undefined)
    // Not awaited: the next person can be searched while the lists reload.
    void dataChanged(mode, `${mode}-docs`)
    onSuccess?.()
  }

  return (
    <Modal title={`Studio Foto ${mode === 'siswa' ? 'Siswa' : 'Guru'}`} size="3xl" onClose={onClose}>
      <div className="grid grid-cols-1 gap-4 sm:grid-cols-[minmax(0,1fr)_auto]">
        <div className="grid grid-cols-1 content-start gap-4">
          <NextPerson register={mode} target={target} disabled={save.isPending} onChange={choose} />
          {last && (
            <AppAlert variant="success">
              <AppAlertTitle>Terakhir: {last.name}</AppAlertTitle>
              {last.identifier}
            </AppAlert>
          )}
        </div>
        <div className="relative mx-auto aspect-3/4 w-60 overflow-hidden rounded-lg bg-black sm:w-72">
          <video
            ref={video}
            autoPlay
            muted
            playsInline
            onLoadedData={onReady}
            className={clsx('absolute inset-0 size-full object-cover', isMirrored && '-scale-x-100')}
          />
          <span
            className="absolute inset-x-[22%] top-[12%] bottom-[34%] rounded-[50%] border-2 border-dashed border-white/70"
            aria-hidden
          />
          {error && (
            <p
              role="alert"
              className="absolute inset-0 grid content-center justify-items-center gap-3 bg-sunken p-6 text-center text-base"
            >
              <CameraOff className="size-8 text-danger-ink" aria-hidden /> {error}
            </p>
          )}
          <IconButton
            variant="outline"
            label="Ganti kamera"
            icon={SwitchCamera}
            className="absolute right-2 bottom-2"
            disabled={!!photo}
            onClick={turn}
          />
          {photo && <img src={photo.url} alt={`Foto ${target?.name}`} className="absolute inset-0 size-full" />}
        </div>
      </div>
      <ModalFooter>
        <AppButton variant="outline" disabled={save.isPending} onClick={photo ? () => setPhoto(undefined) : onClose}>
          {photo ? 'Foto Ulang' : 'Selesai'}
        </AppButton>
        <AppButton
          isLoading={save.isPending}
          disabled={!target || (!photo && !isReady)}
          onClick={() => void (photo ? submit() : take())}
        >
          {!photo && <Camera aria-hidden />} {photo ? 'Simpan Foto' : 'Ambil Foto'}
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}

/** Small enough to be sent as it is: compressing it once more would only blur it. */
async function takePortrait(video: HTMLVideoElement, isMirrored: boolean) {
  // PORTRAIT gives the canvas its width and height, and so the photo its size, whatever the camera
  // delivers.
  const canvas = Object.assign(document.createElement('canvas'), PORTRAIT)
  // A video has width 0 until its first data arrive. There is nothing to draw then, and the answer
  // is null.
  const pen = video.videoWidth ? canvas.getContext('2d') : null
  if (!pen) return null
  // The cut is measured in the video's own pixels. drawImage scales it to fill the whole canvas.
  const { x, y, width, height } = portraitCut(video.videoWidth, video.videoHeight)
  // Flips left and right, then moves the picture back into view: on a canvas 600 wide, x = 0 lands
  // at 600 and x = 600 at 0. It must precede drawImage, as it affects only what is drawn later.
  if (isMirrored) pen.setTransform(-1, 0, 0, 1, PORTRAIT.width, 0)
  pen.drawImage(video, x, y, width, height, 0, 0, PORTRAIT.width, PORTRAIT.height)
  // toBlob answers through a callback, with null if it cannot make the image. take then stops, as
  // it does without a picture.
  return new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', 0.88))
}
