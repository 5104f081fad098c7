/*
 * Shows the picture of a camera that the caller provides and passes the shot to onTake. It does
 * not close itself afterwards; that is up to the caller.
 */
import type { ReactNode } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

import type { PhotoCamera } from './usePhotoCamera'
import { Viewfinder } from './Viewfinder'

type Props = {
  title: string
  shutter: string
  camera: PhotoCamera
  /** Gets nothing where the browser could make no picture. */
  onTake: (photo: Blob | null) => void
  onClose: () => void
  /** The way to another camera. */
  children: ReactNode
}

/** Takes a portrait, as the person sees it. */
export function CameraDialog({ title, shutter, camera, onTake, onClose, children }: Props) {
  // A camera picked by its device id is not mirrored, even when facing says "user". Viewfinder and
  // capture get the same value, so that photo and preview agree.
  const isMirrored = camera.facing === 'user' && !camera.deviceId
  return (
    <Modal title={title} onClose={onClose}>
      <div className="mb-3 flex justify-end">{children}</div>
      <Viewfinder camera={camera} isMirrored={isMirrored} />
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Batal
        </AppButton>
        {!camera.error && (
          <AppButton disabled={!camera.isReady} onClick={() => void camera.capture(isMirrored).then(onTake)}>
            {shutter}
          </AppButton>
        )}
      </ModalFooter>
    </Modal>
  )
}
