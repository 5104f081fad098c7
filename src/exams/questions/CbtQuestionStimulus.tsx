/*
 * Shows a question's text line by line, with its picture below as a button that opens the same
 * picture larger in a dialog. Text and picture do not depend on each other: either may be missing,
 * and without both just the empty wrapper is left.
 */
import { X, ZoomIn } from 'lucide-react'
import { useState } from 'react'

import { resolveMediaUrl } from '@/core/request'
import { IconButton } from '@/ui/controls/AppButton'
import { DialogShell } from '@/ui/dialog/DialogShell'
import { mergeClassNames } from '@/ui/theme/classNames'

/**
 * `content` is split at Windows and Unix line breaks alike, and a blank line becomes a small gap:
 * three lines of which the second is blank give a paragraph, a gap and a paragraph. Null or empty
 * text gives no paragraph.
 */
type Props = { content?: string | null; imageUrl?: string | null; className?: string; imageAlt?: string }

/** A question's text, and its picture. */
export function CbtQuestionStimulus({ content, imageUrl, className, imageAlt = 'Stimulus Soal' }: Props) {
  // Set by a press on the small picture, and cleared by the dialog's own closing or its round
  // button.
  const [isEnlarged, enlarge] = useState(false)
  // Shared by the small and the enlarged picture, so both load the same address and send no
  // referrer. `as const` keeps the policy a literal type, which the `img` attribute asks for.
  const picture = { src: resolveMediaUrl(imageUrl), referrerPolicy: 'no-referrer' } as const
  return (
    <div className={mergeClassNames('min-w-0', className)}>
      {(content ? content.split(/\r?\n/) : []).map((line, n) =>
        line.trim() ? (
          // An Arabic line ends on the left: there stands the blank that is to be filled in.
          <p key={n} dir="auto" className="break-words whitespace-pre-wrap">
            {line}
          </p>
        ) : (
          <div key={n} className="h-2" />
        ),
      )}
      {imageUrl && (
        <>
          <button
            type="button"
            aria-label="Perbesar gambar"
            className="group relative mt-3 block max-w-full cursor-zoom-in"
            onClick={() => enlarge(true)}
          >
            <img
              {...picture}
              alt={imageAlt}
              loading="lazy"
              decoding="async"
              className="max-h-64 rounded-md border bg-white object-contain"
            />
            <span className="absolute right-2 bottom-2 flex items-center gap-1 rounded-sm bg-ink px-1.5 py-0.5 text-xs text-surface opacity-0 group-hover:opacity-100 group-focus-visible:opacity-100 touch:opacity-100">
              <ZoomIn className="size-3.5" aria-hidden /> Perbesar
            </span>
          </button>
          <DialogShell
            isOpen={isEnlarged}
            onClose={() => enlarge(false)}
            label={imageAlt}
            className="w-auto max-w-full"
          >
            <IconButton
              label="Tutup pratinjau gambar"
              icon={X}
              variant="default"
              className="absolute top-2 right-2 rounded-full"
              onClick={() => enlarge(false)}
            />
            <figure className="overflow-auto p-2 pt-14">
              {/* In its own width, through which a phone scrolls: there it is as wide as the page already. */}
              <img {...picture} alt={imageAlt} className="mx-auto max-h-[80vh] max-w-none bg-white object-contain" />
              <figcaption className="pt-2 text-center text-sm text-muted">{imageAlt}</figcaption>
            </figure>
          </DialogShell>
        </>
      )}
    </div>
  )
}
