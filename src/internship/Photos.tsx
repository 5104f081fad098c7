/*
 * Shows a stored photo link as an anchor, a small picture or a picture over the whole window. Each
 * component passes the link through the helpers from the rules before using it as an address, and
 * copes with a result that is empty.
 */
import { X } from 'lucide-react'
import type { ComponentProps } from 'react'

import { IconButton } from '@/ui/controls/AppButton'
import { DialogShell } from '@/ui/dialog/DialogShell'
import { mergeClassNames } from '@/ui/theme/classNames'

import { isDriveLink, previewOf, resolvePhotoUrl } from './rules'

type Link = { link?: string | null }

/** Opens a stored link in a new window, unless it is none that may be opened. */
export function OutsideLink({ link, className, children, ...anchor }: Link & ComponentProps<'a'>) {
  // An empty result renders nothing at all, so callers need not check the link first.
  const href = resolvePhotoUrl(link)
  if (!href) return null
  return (
    <a
      {...anchor}
      href={href}
      target="_blank"
      rel="noreferrer"
      className={mergeClassNames('w-fit text-sm font-medium text-work-ink hover:underline', className)}
    >
      {children}
    </a>
  )
}

/**
 * An empty preview becomes undefined, which makes React leave the src attribute out; an empty src
 * could make a browser request the page itself.
 */
export const Thumbnail = ({ link, alt, className }: Link & { alt: string; className?: string }) => (
  <img
    src={previewOf(link) || undefined}
    alt={alt}
    loading="lazy"
    referrerPolicy="no-referrer"
    className={mergeClassNames('size-12 shrink-0 rounded-md border bg-sunken object-cover text-2xs', className)}
  />
)

/** A photo over the whole window. */
export function PhotoViewer({ link, alt, onClose }: { link: string; alt: string; onClose: () => void }) {
  // Resolved first, because the Drive check below is made on the resolved address. A Drive photo
  // is then shown through its preview, any other by its resolved address.
  const full = resolvePhotoUrl(link)
  return (
    <DialogShell label={alt} onClose={onClose} className="relative max-w-3xl p-2">
      <IconButton label="Tutup foto" icon={X} className="absolute top-3 right-3 bg-surface" onClick={onClose} />
      <img
        src={(isDriveLink(full) ? previewOf(link) : full) || undefined}
        alt={alt}
        referrerPolicy="no-referrer"
        className="max-h-[80dvh] min-h-40 w-full object-contain"
      />
    </DialogShell>
  )
}
