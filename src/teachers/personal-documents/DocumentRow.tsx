/*
 * Draws one stored document as a row with an icon, its title, the original file name, the size and
 * the upload day. The callbacks decide how it behaves: with `onSelect` the facts sit inside a
 * toggle button, without it in a plain box, and `onRemove` puts a delete button beside them. It
 * keeps no state, so the caller owns the selection and passes it back as `selectedId`.
 */
import { FileText, Image, Trash2, type LucideIcon } from 'lucide-react'

import { formatTenantDateTime } from '@/core/dates'
import { formatFileSize } from '@/core/format'
import { IconButton } from '@/ui/controls/AppButton'
import { mergeClassNames } from '@/ui/theme/classNames'

import { isImage, type MemberDocument } from './rules'

/** What a list lets its user do with a document. */
export type DocumentActions = {
  selectedId?: string
  /** Missing where there is no viewer. */
  onSelect?: (doc: MemberDocument) => void
  /** Missing for people who may only look. */
  onRemove?: (doc: MemberDocument) => void
}

type Props = DocumentActions & {
  doc: MemberDocument
  title: string
  className?: string
  /** Marks a paper that had to be there. */
  icon?: LucideIcon
}

/** `26/12/2026` */
const uploadDay = (date: string) => formatTenantDateTime(date, { day: 'numeric', month: 'numeric', year: 'numeric' })

/** A stored document: pressing it shows it. */
export function DocumentRow({ doc, title, icon, selectedId, onSelect, onRemove, className }: Props) {
  // A given icon wins over the one chosen by file type and is also drawn in the success colour.
  // `DocumentSlot` uses this to tick off a filled slot.
  const Icon = icon ?? (isImage(doc) ? Image : FileText)
  // With nothing selected, `selectedId` is undefined and matches no id, so the row stays
  // unpressed.
  const isSelected = doc.id === selectedId
  const facts = (
    <>
      <Icon className={`size-5 shrink-0 ${icon ? 'text-success-ink' : 'text-muted'}`} aria-hidden />
      <span className="grid min-w-0">
        <span className="truncate font-medium" title={title}>
          {title}
        </span>
        <span className="truncate text-sm text-muted" title={doc.file_original_name}>
          {doc.file_original_name} ({formatFileSize(doc.size_bytes)}) · {uploadDay(doc.created_at)}
        </span>
      </span>
    </>
  )
  // `min-w-0` lets the row shrink below the width of its text. Without it a long file name would
  // not be cut off and would push the delete button out.
  const row = 'flex min-w-0 grow items-center gap-3 rounded-lg px-3 py-2 text-left'
  return (
    <div
      className={mergeClassNames(
        'flex items-center gap-1 rounded-lg border pr-1',
        onSelect && 'hover:bg-hover',
        isSelected && 'border-pick-line bg-pick-soft hover:bg-pick-soft',
        className,
      )}
    >
      {onSelect ? (
        <button type="button" aria-pressed={isSelected} className={row} onClick={() => onSelect(doc)}>
          {facts}
        </button>
      ) : (
        <div className={row}>{facts}</div>
      )}
      {onRemove && (
        <IconButton small label="Hapus" aria-label={`Hapus ${doc.judul}`} icon={Trash2} onClick={() => onRemove(doc)} />
      )}
    </div>
  )
}
