/*
 * Frames a title, a close button and any content in `DialogShell` with `isPlain`, so the dialog is
 * drawn where it is written, Escape is ignored and the page behind keeps scrolling. A click on the
 * backdrop still calls `onClose`, as does the button in the header.
 */
import { X } from 'lucide-react'
import type { ReactNode } from 'react'

import { IconButton } from '@/ui/controls/AppButton'

import { DialogShell } from './DialogShell'
import { DialogContent, useElementId } from './Modal'

const widths = { sm: 'max-w-md', md: 'max-w-lg', lg: 'max-w-2xl', xl: 'max-w-4xl' }

type Props = {
  onClose: () => void
  title: ReactNode
  size?: keyof typeof widths
  zIndex?: number
  children: ReactNode
}

/** The store's dialog: a scanner that ends its code with Escape does not close it. */
export function BasicModal({ title, size = 'md', children, ...shell }: Props) {
  // Ties the heading to the panel through `labelledBy`, so the dialog is announced by the title it
  // shows.
  const titleId = useElementId('modal-title')
  return (
    <DialogShell {...shell} isPlain labelledBy={titleId} className={widths[size]}>
      <header className="flex min-h-14 shrink-0 items-center justify-between gap-2 border-b py-1.5 pr-2 pl-5">
        <h2 id={titleId} className="min-w-0 text-lg font-semibold">
          {title}
        </h2>
        <IconButton label="Tutup dialog" icon={X} onClick={shell.onClose} />
      </header>
      <DialogContent>{children}</DialogContent>
    </DialogShell>
  )
}
