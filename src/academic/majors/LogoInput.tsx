import { ImageUp, Trash2 } from 'lucide-react'
import { useRef } from 'react'

import { AppButton } from '@/ui/controls/AppButton'

import { JurusanMark } from './JurusanMark'

type Props = {
  id: string
  value: string
  isBusy: boolean
  onPick: (file: File) => void
  onClear: () => void
}

/** A picture that stands for a major, and its replacement. */
export function LogoInput({ id, value, isBusy, onPick, onClear }: Props) {
  const input = useRef<HTMLInputElement>(null)
  return (
    <div className="flex flex-wrap items-center gap-2">
      {value && <JurusanMark logo_url={value} warna={null} className="size-16" />}
      <AppButton id={id} variant="outline" isLoading={isBusy} onClick={() => input.current?.click()}>
        {!isBusy && <ImageUp aria-hidden />} {value ? 'Ganti Logo' : 'Unggah Logo'}
      </AppButton>
      {value && (
        <AppButton variant="remove" disabled={isBusy} onClick={onClear}>
          <Trash2 aria-hidden /> Hapus Logo
        </AppButton>
      )}
      <input
        ref={input}
        type="file"
        hidden
        accept="image/*"
        aria-label="Berkas logo"
        onChange={({ target }) => {
          const [file] = target.files ?? []
          target.value = '' // the same picture may be chosen again
          if (file) onPick(file)
        }}
      />
    </div>
  )
}
