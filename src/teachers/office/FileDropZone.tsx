/*
 * Shows a form field for one file, filled by a drop or through the browser's file chooser. Both
 * ways end in `take`, which hands the file to `onPick`; the parent keeps it and passes it back as
 * `file`, and only the highlight is state of its own. Neither type nor size is checked here:
 * `accept` guides the chooser but not a drop, so the parent must check what it receives.
 */
import { CloudUpload, FileText, X } from 'lucide-react'
import { useRef, useState, type DragEvent } from 'react'

import { formatFileSize } from '@/core/format'
import { ACCEPTED_FILES } from '@/teachers/documents/rules'
import { IconButton } from '@/ui/controls/AppButton'
import { SimpleFormField } from '@/ui/controls/FieldFrame'

type Props = {
  label: string
  /**
   * Without it the field shows its invitation and no remove button.
   */
  file?: File
  error?: string
  onPick: (file: File) => void
  onRemove: () => void
}

/** Takes a file that is dropped on it, or chosen after a click. */
export function FileDropZone({ label, file, error, onPick, onRemove }: Props) {
  // True while something is dragged over the zone; it only changes the colours.
  const [isOver, setOver] = useState(false)
  const input = useRef<HTMLInputElement>(null)
  // Of several dropped files only the first is taken. An empty list, as when text is dropped,
  // calls nothing.
  const take = (files: FileList | null) => files?.[0] && onPick(files[0])
  // Makes the handler for entering or leaving. Cancelling the event during dragover is also what
  // lets the browser deliver a drop here at all.
  const dragging = (isIn: boolean) => (event: DragEvent) => {
    event.preventDefault() // otherwise the browser opens the file in place of the page
    setOver(isIn)
  }
  return (
    <SimpleFormField label={label} error={error}>
      {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- the button inside does the same */}
      <div
        className={`flex items-center gap-2 rounded-md border border-dashed ${isOver ? 'border-pick bg-pick-soft' : 'border-line-strong'}`}
        onDragOver={dragging(true)}
        onDragLeave={dragging(false)}
        onDrop={(event) => {
          // No dragleave follows a drop, so the highlight is cleared here, and the browser's own
          // handling is stopped by the same call.
          dragging(false)(event)
          take(event.dataTransfer.files)
        }}
      >
        <button
          type="button"
          className="flex min-h-18 min-w-0 grow items-center gap-3 px-4 py-3 text-left"
          onClick={() => input.current?.click()}
        >
          {file ? (
            <>
              <FileText className="size-6 shrink-0 text-pick-ink" aria-hidden />
              <span className="min-w-0">
                <span className="block font-medium wrap-anywhere">{file.name}</span>
                <span className="text-sm text-muted">
                  {formatFileSize(file.size)} · {file.type === 'application/pdf' ? 'PDF' : 'Gambar'}
                </span>
              </span>
            </>
          ) : (
            <>
              <CloudUpload className="size-6 shrink-0 text-muted" aria-hidden />
              <span>
                Seret & lepas file di sini, atau <span className="font-semibold text-pick-ink">klik untuk browse</span>
                <span className="block text-sm text-muted">PDF, JPG, PNG, WEBP · Maks. 10 MB</span>
              </span>
            </>
          )}
        </button>
        {file && <IconButton label="Hapus file" icon={X} onClick={onRemove} />}
        <input
          ref={input}
          type="file"
          hidden
          accept={ACCEPTED_FILES}
          aria-label="Berkas untuk diupload"
          onChange={({ target }) => {
            // Has to come before the reset, which empties the input's list of files.
            take(target.files)
            target.value = '' // the same file may be chosen again
          }}
        />
      </div>
    </SimpleFormField>
  )
}
