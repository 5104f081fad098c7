import { Upload } from 'lucide-react'
import { useRef } from 'react'

import { formatFileSize } from '@/core/format'
import { AppButton } from '@/ui/controls/AppButton'
import { SimpleFormField } from '@/ui/controls/FieldFrame'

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

type FieldProps = { label: string; file?: File; error?: string | false; onPick: (file: File) => void }

/** The file of a form, with what is wrong with it. */
export const FileField = ({ label, file, error, onPick }: FieldProps) => (
  <SimpleFormField label={label} error={error}>
    <div className="flex min-w-0 flex-wrap items-center gap-x-3 gap-y-1">
      <FilePicker text="Pilih File" subject="untuk diunggah" onPick={onPick} />
      <span className="min-w-0 text-sm wrap-anywhere text-muted">
        {file ? `${file.name} (${formatFileSize(file.size)})` : 'Belum ada file dipilih'}
      </span>
    </div>
  </SimpleFormField>
)
