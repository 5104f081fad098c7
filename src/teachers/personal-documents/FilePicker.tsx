import { formatFileSize } from '@/core/format'
import { SimpleFormField } from '@/ui/controls/FieldFrame'
import { FileButton } from '@/ui/controls/FileButton'

import { ACCEPTED_FILES } from './rules'

type Props = {
  text: string
  /** What the file is for. */
  subject: string
  isLoading?: boolean
  onPick: (file: File) => void
}

/** A button that lets the user choose a file of the kinds that the archive takes. */
export const FilePicker = ({ text, subject, isLoading, onPick }: Props) => (
  <FileButton
    size="sm"
    isLoading={isLoading}
    aria-label={`${text} ${subject}`}
    fileLabel={`Berkas ${subject}`}
    accept={ACCEPTED_FILES}
    onPick={onPick}
  >
    {text}
  </FileButton>
)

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
