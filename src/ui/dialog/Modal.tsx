import { X } from 'lucide-react'
import { useId, useState, type ReactNode } from 'react'

import { IconButton } from '@/ui/controls/AppButton'
import { mergeClassNames } from '@/ui/theme/classNames'

import { DialogShell, type ShellProps } from './DialogShell'

const widths = {
  sm: 'max-w-96',
  md: 'max-w-md',
  lg: 'max-w-lg',
  xl: 'max-w-xl',
  '2xl': 'max-w-2xl',
  '3xl': 'max-w-3xl',
  '4xl': 'max-w-4xl',
  '5xl': 'max-w-5xl',
  '6xl': 'max-w-6xl',
  '7xl': 'max-w-7xl',
  full: 'max-w-[96vw]',
}

export type ModalSize = keyof typeof widths

type Props = Omit<ShellProps, 'isPlain'> & {
  title?: ReactNode
  /** Buttons beside the title. */
  actions?: ReactNode
  description?: ReactNode
  /** `max-w-xl` is understood, too. */
  size?: ModalSize | `max-w-${ModalSize}`
  /** The same, and stronger. */
  maxWidth?: ModalSize | `max-w-${ModalSize}`
  contentClassName?: string
  closeLabel?: string
}

/** A dialog. It is open while it is mounted, unless `isOpen` says otherwise. */
export function Modal(props: Props) {
  const {
    title,
    actions,
    description,
    size = 'md',
    maxWidth = size,
    className,
    contentClassName,
    children,
    closeLabel = 'Tutup dialog',
    ...shell
  } = props
  const titleId = useElementId('modal-title')
  const descriptionId = useElementId('modal-description')
  const width = widths[maxWidth.replace('max-w-', '') as ModalSize] ?? widths.md
  const close = !shell.disableClose && <IconButton label={closeLabel} icon={X} onClick={shell.onClose} />
  return (
    <DialogShell
      {...shell}
      labelledBy={title ? titleId : shell.labelledBy}
      describedBy={description ? descriptionId : shell.describedBy}
      className={mergeClassNames(width, className)}
    >
      {title ? (
        <header className="flex min-h-14 shrink-0 items-center gap-2 border-b py-1.5 pr-2 pl-5 print:hidden">
          <h2 id={titleId} className="min-w-0 grow text-lg font-semibold">
            {title}
          </h2>
          {actions}
          {close}
        </header>
      ) : (
        close && <div className="absolute top-2 right-2 z-10 print:hidden">{close}</div>
      )}
      {description && (
        <p id={descriptionId} className="shrink-0 px-5 pt-3 text-base text-muted print:hidden">
          {description}
        </p>
      )}
      <DialogContent className={contentClassName}>{children}</DialogContent>
    </DialogShell>
  )
}

/** Scrolls when the screen is short. Its margins are known to the footer, which reaches over them. */
export function DialogContent({ className, children }: { className?: string; children: ReactNode }) {
  const merged = mergeClassNames('px-5 py-4', className)
  return (
    <div
      className={mergeClassNames(
        'min-h-0 grow scroll-pb-20 overflow-x-hidden overflow-y-auto overscroll-contain [--foot-x:--spacing(5)] print:overflow-visible print:p-0',
        merged.includes('px-5 py-4') && '[--edge-x:--spacing(-5)] [--edge-y:--spacing(-4)]',
        merged,
      )}
    >
      {children}
    </div>
  )
}

/** The well-known id, unless a dialog further down has it already. */
export function useElementId(name: string) {
  const unique = useId()
  return useState(() => (document.getElementById(name) ? unique : name))[0]
}

/** Fields in two columns, one on phones. */
export const ModalBody = ({ children }: { children: ReactNode }) => (
  <div className="grid gap-x-4 gap-y-3.5 sm:grid-cols-2">{children}</div>
)

/** The buttons at the end of a dialog or form. In a dialog they stay in view while the fields scroll. */
export const ModalFooter = ({ className, children }: { className?: string; children: ReactNode }) => (
  <footer
    className={mergeClassNames(
      'sticky bottom-(--edge-y,0px) z-10 mx-(--edge-x,0px) mt-4 mb-(--edge-y,0px) flex flex-wrap justify-end gap-2 border-t bg-(--ground,var(--color-surface)) px-(--foot-x,0px) py-3 max-sm:*:flex-1',
      className,
    )}
  >
    {children}
  </footer>
)
