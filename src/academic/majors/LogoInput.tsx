/*
 * Shows a major's logo with buttons to replace or remove it. The parent owns the value and learns
 * of a picked file or a removal through the callbacks.
 */
import { ImageUp, Trash2 } from 'lucide-react'

import { AppButton } from '@/ui/controls/AppButton'
import { FileButton } from '@/ui/controls/FileButton'

import { JurusanMark } from './JurusanMark'

type Props = {
  id: string
  /**
   * Empty means no logo: the picture and the remove button disappear, and the other button offers
   * an upload.
   */
  value: string
  /**
   * Also disables removal, so a logo cannot be cleared while the parent is busy.
   */
  isBusy: boolean
  onPick: (file: File) => void
  onClear: () => void
}

/** A picture that stands for a major, and its replacement. */
export function LogoInput({ id, value, isBusy, onPick, onClear }: Props) {
  return (
    <div className="flex flex-wrap items-center gap-2">
      {value && <JurusanMark logo_url={value} warna={null} className="size-16" />}
      <FileButton id={id} icon={ImageUp} isLoading={isBusy} fileLabel="Berkas logo" accept="image/*" onPick={onPick}>
        {value ? 'Ganti Logo' : 'Unggah Logo'}
      </FileButton>
      {value && (
        <AppButton variant="remove" disabled={isBusy} onClick={onClear}>
          <Trash2 aria-hidden /> Hapus Logo
        </AppButton>
      )}
    </div>
  )
}
