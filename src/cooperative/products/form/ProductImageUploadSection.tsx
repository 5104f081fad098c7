/*
 * Shows a product's photo with buttons to take, pick or remove one. It keeps no state: the chosen
 * file and the removal go to the parent, which passes back the address and the upload state.
 */
import { ImageIcon, Camera, Images, X } from 'lucide-react'

import { IconButton } from '@/ui/controls/AppButton'
import { FileButton } from '@/ui/controls/FileButton'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'
import { StoredPhoto } from '@/ui/people/StoredPhoto'

type Props = { imageUrl: string; isUploadingImage: boolean; onRemoveImage: () => void; onPick: (file: File) => void }

export function ProductImageUploadSection({ imageUrl, isUploadingImage, onRemoveImage, onPick }: Props) {
  // Shared by both buttons, so neither can start a second upload while one is running. Only the
  // camera button adds `capture`, which asks a phone for its rear camera.
  const picking = { accept: 'image/*', disabled: isUploadingImage, onPick }
  // Stands in where there is no photo, and turns into a spinner while the first one uploads.
  const placeholder = isUploadingImage ? <LoadingIndicator size="sm" /> : <ImageIcon aria-hidden />
  return (
    <div className="col-span-full flex items-center gap-3">
      <div className="relative grid size-24 shrink-0 place-items-center overflow-hidden rounded-md bg-sunken text-muted">
        <StoredPhoto
          foto={imageUrl}
          alt="Preview Barang"
          className="size-24 object-cover"
          fallback={placeholder}
          broken={null}
        />
        {imageUrl && (
          <IconButton
            small
            variant="secondary"
            icon={X}
            label="Hapus Foto"
            className="absolute top-1 right-1"
            onClick={onRemoveImage}
          />
        )}
      </div>
      <div className="grid gap-2">
        <FileButton {...picking} icon={Camera} capture="environment" fileLabel="Foto dari kamera">
          Ambil Foto Kamera
        </FileButton>
        <FileButton {...picking} icon={Images} fileLabel="Foto dari galeri">
          Pilih dari Galeri
        </FileButton>
      </div>
    </div>
  )
}
