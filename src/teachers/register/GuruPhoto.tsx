/*
 * Shows a portrait with whatever the caller places beside it and, for those who may change it, the
 * ways to replace or remove it. A picked file and a camera shot end in the same onPhoto, so the
 * caller handles one kind of input. Nothing is stored here except whether the camera is open.
 */
import { Trash2 } from 'lucide-react'
import { Suspense, useState, type ReactNode } from 'react'

import { PhotoPicker, StaffPhotoCameraModal } from '@/access/profile/embeds'
import { AppButton } from '@/ui/controls/AppButton'
import { OnDemand } from '@/ui/form/OnDemand'
import { PersonPhoto } from '@/ui/people/PersonPhoto'

type Props = {
  name: string
  /**
   * Empty when there is no photo, which also hides the remove button.
   */
  foto: string
  isUploading?: boolean
  /** Missing for people who may only look. */
  onPhoto?: (file: File) => void
  /**
   * Takes effect only together with onPhoto and an existing photo, and its button is disabled
   * during an upload.
   */
  onRemove?: () => void
  /** Beside the photo. */
  children?: ReactNode
}

/** Somebody's photo, with the ways to another one: a file, or the device's camera. */
export function GuruPhoto({ name, foto, isUploading = false, onPhoto, onRemove, children }: Props) {
  // The camera is mounted only while this is true and onPhoto is given, so it disappears if the
  // right to change is lost.
  const [isCameraOn, turnCamera] = useState(false)
  return (
    <div className="flex gap-4">
      <PersonPhoto name={name} foto={foto} variant="portrait" size="lg" />
      <div className="grid min-w-0 content-end justify-items-start gap-3">
        {children}
        <Suspense>
          {onPhoto && (
            <div className="flex flex-wrap gap-2">
              <PhotoPicker accept="image/*" isBusy={isUploading} onPick={onPhoto} onCamera={() => turnCamera(true)} />
              {foto && onRemove && (
                <AppButton variant="remove" size="sm" disabled={isUploading} onClick={onRemove}>
                  <Trash2 aria-hidden /> Hapus Foto
                </AppButton>
              )}
            </div>
          )}
        </Suspense>
        <OnDemand>
          {onPhoto && isCameraOn && (
            <StaffPhotoCameraModal title="Kamera — Foto Guru" onCapture={onPhoto} onClose={() => turnCamera(false)} />
          )}
        </OnDemand>
      </div>
    </div>
  )
}
