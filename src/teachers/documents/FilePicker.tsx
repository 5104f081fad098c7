import { Upload } from 'lucide-react'
import { useRef } from 'react'

import { AppButton } from '@/ui/controls/AppButton'

import { ACCEPTED_FILES } from './rules'

type Props = {
  text: string
  /** What the file is for. */
  subject: string
  isLoading?: boolean
  onPick: (file: File) => void
}

/** A button that lets the user choose a file of the kinds that the archive takes. */
export function FilePicker({ text, subject, isLoading, onPick }: Props) {
  const input = useRef<HTMLInputElement>(null)
  return (
    <>
      <AppButton
        variant="outline"
        size="sm"
        isLoading={isLoading}
        aria-label={`${text} ${subject}`}
        onClick={() => input.current?.click()}
      >
        {!isLoading && <Upload aria-hidden />} {text}
      </AppButton>
      <input
        ref={input}
        type="file"
        hidden
        accept={ACCEPTED_FILES}
        aria-label={`Berkas ${subject}`}
        onChange={({ target }) => {
          const [file] = target.files ?? []
          target.value = '' // the same file may be chosen again after a failure
          if (file) onPick(file)
        }}
      />
    </>
  )
}
