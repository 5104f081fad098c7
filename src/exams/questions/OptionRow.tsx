/*
 * Edits one option: its letter sets the key, and its field takes typed, pasted or dropped content.
 * The row keeps no content of its own; it reports lists of changes, in which the first entry is
 * for this option and the next ones for the options below. Pictures go out as files through
 * `onImages`, and the caller uploads them. Both paste and drop prefer pictures and turn to lines
 * of text when there are none.
 */
import clsx from 'clsx'
import { Check, ImagePlus, X } from 'lucide-react'
import { useState, type ClipboardEvent, type DragEvent } from 'react'
import toast from 'react-hot-toast'

import { resolveMediaUrl } from '@/core/request'
import type { OpsiJawaban } from '@/exams/rules'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { FileButton } from '@/ui/controls/FileButton'

import { getCbtOptionBadgeClass } from './optionLayout'
import { splitOptionLines } from './rules'
import { collectPastedImages, isImage, isText, readDroppedContent, warnOfPowers } from './transfers'

type Props = {
  option: OpsiJawaban
  /**
   * Counted from 0, and compared with `uploading` to show the progress in the right row.
   */
  index: number
  isKey: boolean
  /** The place of the option whose picture is on its way. */
  uploading?: number
  onKey: () => void
  /** Changes for this option and those after it. */
  onChange: (changes: Partial<OpsiJawaban>[]) => void
  onImages: (files: File[]) => void
  /**
   * Left out when the row may not be removed; the button is then missing.
   */
  onRemove?: () => void
}

const mergedByWord =
  'MS Word Desktop menggabungkan multi-gambar di clipboard. Silakan Drag & Drop 5 file gambar atau klik ikon Gambar di Opsi A untuk pilih 5 gambar sekaligus.'

/** One option in the editor. It takes lines and pictures for the options after it, too. */
export function OptionRow({ option, index, isKey, uploading, onKey, onChange, onImages, onRemove }: Props) {
  const { kode, teks, gambar_url } = option
  const [isUnderDrag, setUnderDrag] = useState(false)
  // Hands on one change per line: three lines pasted at B are meant for B, C and D. Only `teks` is
  // named in them, not the picture.
  const fill = (items: { text: string }[]) => onChange(items.map(({ text }) => ({ teks: text })))

  async function paste(event: ClipboardEvent) {
    const clipboard = event.clipboardData
    const { isMulti, items } = splitOptionLines(clipboard.getData('text/plain'), index)
    // A clipboard that counts as text is not taken for pictures. Otherwise a file is enough, or an
    // image tag in the HTML when there is no file.
    const hasImages = !isText(clipboard) && (clipboard.files.length > 0 || /<img/i.test(clipboard.getData('text/html')))
    if (!hasImages) warnOfPowers(clipboard)
    // A single line is left to the browser, which inserts it at the cursor instead of replacing
    // the whole option.
    if (!hasImages && !isMulti) return
    // Has to come before the first `await`: by the time that returns, the browser would have
    // pasted already.
    event.preventDefault()
    if (hasImages) {
      const { files, wordLocalMultiImageDetected } = await collectPastedImages(clipboard)
      // With two or more files the pictures did arrive separately, so the message is held back and
      // they are used.
      if (wordLocalMultiImageDetected && files.length <= 1) return void toast.error(mergedByWord, { duration: 5000 })
      // When no file was found, the text is tried below.
      if (files.length) return onImages(files)
    }
    fill(items)
    if (isMulti) toast.success(`${items.length} opsi jawaban otomatis terisi per baris`)
  }

  // Unlike a paste, a dropped text replaces the option even when it is a single line.
  async function drop(event: DragEvent) {
    // Keeps the browser from opening a dropped file or inserting the text by itself.
    event.preventDefault()
    // A drop is not followed by a dragleave event, so the highlight has to be removed here.
    setUnderDrag(false)
    const images = [...event.dataTransfer.files].filter(isImage)
    if (images.length) return onImages(images)
    const { items } = splitOptionLines((await readDroppedContent(event)).text, index)
    // Nothing usable was dropped, so the option keeps its text and no success is announced.
    if (!items.length) return
    fill(items)
    toast.success(
      items.length > 1
        ? `${items.length} opsi jawaban terisi otomatis dari Drag & Drop!`
        : `Opsi ${kode} berhasil diperbarui via Drag & Drop`,
    )
  }

  const keyLabel = `Jadikan Opsi ${kode} sebagai Kunci Jawaban`
  const imageLabel = `Sisipkan 1 atau beberapa gambar sekaligus mulai dari Opsi ${kode}`
  return (
    <div
      className={clsx('grid gap-1 rounded-md', isUnderDrag && 'bg-pick-soft ring-2 ring-pick')}
      onDragOver={(event) => {
        // Cancelling dragover is what makes the whole row a place to drop on, beyond the text
        // field in it.
        event.preventDefault()
        setUnderDrag(true)
      }}
      onDragLeave={() => setUnderDrag(false)}
      onDrop={(event) => void drop(event)}
    >
      <div className="flex items-center gap-1.5">
        <button
          type="button"
          title={keyLabel}
          aria-label={keyLabel}
          aria-pressed={isKey}
          onClick={onKey}
          className={`target ${getCbtOptionBadgeClass(kode, isKey)}`}
        >
          {isKey ? <Check size={16} aria-hidden /> : kode}
        </button>
        <input
          dir="auto"
          className={clsx('control min-w-0', isKey && 'font-bold')}
          aria-label={`Teks Pilihan Jawaban ${kode}`}
          placeholder={`Pilihan ${kode} (Ketik / Drag & Drop teks di sini)...`}
          value={teks}
          onChange={(event) => onChange([{ teks: event.target.value }])}
          onPaste={(event) => void paste(event)}
        />
        <FileButton
          variant="ghost"
          size="toolbarIcon"
          icon={ImagePlus}
          title={imageLabel}
          aria-label={imageLabel}
          fileLabel={`Gambar opsi ${kode}`}
          accept="image/*"
          multiple
          disabled={uploading !== undefined}
          onPick={(...files) => onImages(files)}
        />
        {onRemove && (
          <IconButton small icon={X} title="Hapus opsi" label={`Hapus opsi ${kode}`} isOnce onClick={onRemove} />
        )}
      </div>
      {uploading === index ? (
        <p className="pl-9 text-sm text-muted">Mengunggah gambar opsi {kode}...</p>
      ) : (
        gambar_url && (
          <div className="flex items-center gap-2 pl-9">
            <img
              src={resolveMediaUrl(gambar_url)}
              alt={`Opsi ${kode}`}
              referrerPolicy="no-referrer"
              className="max-h-20 rounded-sm border"
            />
            <AppButton variant="remove" size="sm" onClick={() => onChange([{ gambar_url: null }])}>
              Hapus
            </AppButton>
          </div>
        )
      )}
    </div>
  )
}
