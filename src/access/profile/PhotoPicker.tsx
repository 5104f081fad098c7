import { Camera } from 'lucide-react'

import { AppButton } from '@/ui/controls/AppButton'
import { FileButton } from '@/ui/controls/FileButton'

type Props = {
  /** The kinds of picture offered: `image/*`. */
  accept: string
  isBusy: boolean
  onPick: (file: File) => void
  onCamera: () => void
}

/** A new photo, from the device or from its camera. */
export function PhotoPicker({ accept, isBusy, onPick, onCamera }: Props) {
  return (
    <div className="flex flex-wrap gap-2">
      <FileButton size="sm" isLoading={isBusy} fileLabel="Berkas foto" accept={accept} onPick={onPick}>
        Ganti Foto
      </FileButton>
      <AppButton variant="outline" size="sm" disabled={isBusy} onClick={onCamera}>
        <Camera aria-hidden /> Kamera
      </AppButton>
    </div>
  )
}
