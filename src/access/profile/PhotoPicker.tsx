import { Camera, Upload } from 'lucide-react'
import { useRef } from 'react'

import { AppButton } from '@/ui/controls/AppButton'

type Props = {
  /** The kinds of picture offered: `image/*`. */
  accept: string
  isBusy: boolean
  onPick: (file: File) => void
  onCamera: () => void
}

/** A new photo, from the device or from its camera. */
export function PhotoPicker({ accept, isBusy, onPick, onCamera }: Props) {
  const input = useRef<HTMLInputElement>(null)
  return (
    <div className="flex flex-wrap gap-2">
      <AppButton variant="outline" size="sm" isLoading={isBusy} onClick={() => input.current?.click()}>
        {!isBusy && <Upload aria-hidden />} Ganti Foto
      </AppButton>
      <AppButton variant="outline" size="sm" disabled={isBusy} onClick={onCamera}>
        <Camera aria-hidden /> Kamera
      </AppButton>
      <input
        ref={input}
        type="file"
        hidden
        accept={accept}
        aria-label="Berkas foto"
        onChange={({ target }) => {
          const [file] = target.files ?? []
          target.value = '' // the same photo may be chosen again
          if (file) onPick(file)
        }}
      />
    </div>
  )
}
