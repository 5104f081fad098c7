/*
 * Shows one picture, with a button to upload another and one to remove it. A picked file is
 * uploaded at once, and the address that comes back goes to onChange; the new picture appears when
 * the caller passes that address in again as url. A failed upload shows a toast and leaves the url
 * as it was.
 */
import { useMutation } from '@tanstack/react-query'
import { ImageOff } from 'lucide-react'
import toast from 'react-hot-toast'

import { errorText, resolveMediaUrl } from '@/core/request'
import { uploadPicture } from '@/platform/api'
import { AppButton } from '@/ui/controls/AppButton'
import { FileButton } from '@/ui/controls/FileButton'

type Props = {
  /** `Logo sekolah` */
  name: string
  /**
   * Null, undefined and an empty text look alike here: the icon takes the picture's place and
   * there is no button to remove it.
   */
  url?: string | null
  /** Hears the new address, which is saved with the form. An empty one is no picture. */
  onChange: (url: string) => void
  disabled?: boolean
}

export function PictureUpload({ name, url, onChange, disabled }: Props) {
  const upload = useMutation({
    mutationFn: uploadPicture,
    onSuccess: (address) => {
      onChange(address)
      toast.success(`${name} berhasil diunggah!`)
    },
    // The fallback for errorText is empty, so trim takes away the space left at the end when there
    // is no reason to show.
    onError: (error) => void toast.error(`Gagal mengunggah ${name.toLowerCase()}. ${errorText(error, '')}`.trim()),
  })
  return (
    <div role="group" aria-label={name} className="flex items-center gap-3">
      <span className="grid size-16 shrink-0 place-items-center rounded-md border bg-white p-1 text-faint">
        {url ? <img src={resolveMediaUrl(url)} alt="" className="size-14 object-contain" /> : <ImageOff aria-hidden />}
      </span>
      <div className="grid gap-1">
        <span className="text-sm font-semibold">{name}</span>
        <div className="flex flex-wrap gap-2">
          <FileButton
            variant="outline"
            size="sm"
            fileLabel={`Berkas ${name.toLowerCase()}`}
            accept="image/*"
            disabled={disabled}
            isLoading={upload.isPending}
            onPick={(file) => upload.mutate(file)}
          >
            Unggah
          </FileButton>
          {url && (
            <AppButton variant="ghost" size="sm" disabled={disabled} onClick={() => onChange('')}>
              Hapus
            </AppButton>
          )}
        </div>
      </div>
    </div>
  )
}
