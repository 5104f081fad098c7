import clsx from 'clsx'
import { CloudUpload, FileCheck2, X } from 'lucide-react'
import { useRef, useState, type DragEvent, type ReactNode } from 'react'

import { formatFileSize } from '@/core/format'

import { IconButton } from './AppButton'
import { FileInput, type FileChoice } from './FileButton'

type Props = FileChoice & {
  file?: File
  /** What to do, and which files are taken. */
  title: ReactNode
  hint?: ReactNode
  /** What is said about the chosen file, besides its size. */
  fileHint?: ReactNode
  /** Words the file's size. */
  sizeText?: (bytes: number) => string
  onRemove?: () => void
  disabled?: boolean
}

/** Takes a file that is dropped on it, or chosen after a press. */
export function FileDrop(props: Props) {
  const {
    file,
    title,
    hint,
    fileHint = 'ketuk untuk mengganti',
    sizeText = formatFileSize,
    onRemove,
    disabled,
    ...choice
  } = props
  const [isOver, setOver] = useState(false)
  const input = useRef<HTMLInputElement>(null)
  const dragging = (isIn: boolean) => (event: DragEvent) => {
    event.preventDefault() // otherwise the browser opens the file in place of the page
    setOver(isIn && !disabled)
  }
  return (
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- the button inside does the same
    <div
      className={clsx(
        'flex items-center gap-2 rounded-md border border-dashed',
        isOver ? 'border-pick bg-pick-soft' : 'border-line-strong hover:bg-hover',
      )}
      onDragOver={dragging(true)}
      onDragLeave={dragging(false)}
      onDrop={(event) => {
        dragging(false)(event)
        const [first, ...others] = event.dataTransfer.files
        if (first && !disabled) choice.onPick(first, ...(choice.multiple ? others : []))
      }}
    >
      <button
        type="button"
        disabled={disabled}
        className="flex min-h-18 min-w-0 grow items-center gap-3 px-4 py-3 text-left text-base"
        onClick={() => input.current?.click()}
      >
        {file ? (
          <FileCheck2 className="size-6 shrink-0 text-pick-ink" aria-hidden />
        ) : (
          <CloudUpload className="size-6 shrink-0 text-muted" aria-hidden />
        )}
        <span className="min-w-0">
          <span className="block font-medium wrap-anywhere">{file ? file.name : title}</span>
          <span className="block text-sm text-muted">
            {file ? (
              <>
                {sizeText(file.size)} · {fileHint}
              </>
            ) : (
              hint
            )}
          </span>
        </span>
      </button>
      {file && onRemove && <IconButton label="Hapus file" icon={X} disabled={disabled} onClick={onRemove} />}
      <FileInput ref={input} {...choice} />
    </div>
  )
}
