import { Dialog } from '@base-ui/react/dialog'
import { X } from 'lucide-react'
import { useRef, type ComponentProps, type ReactNode } from 'react'

import { IconButton } from '@/ui/controls/AppButton'

type Props = { title: string; onClose: () => void; children: ReactNode }

/** A dialog that is open while it is mounted. */
export function Modal({ title, onClose, children }: Props) {
  return (
    <Layer onClose={onClose} width="max-w-2xl">
      <header className="flex items-center justify-between border-b py-2.5 pr-2 pl-5">
        <Dialog.Title className="text-lg font-semibold">{title}</Dialog.Title>
        <Dialog.Close render={<IconButton label="Close modal" icon={X} />} />
      </header>
      {children}
    </Layer>
  )
}

type DialogProps = ComponentProps<typeof Dialog.Root>
type LayerProps = Omit<Props, 'title'> & { width: string; role?: 'dialog' | 'alertdialog' }

/** What every dialog stands on. */
export function Layer({ width, role = 'dialog', onClose, children }: LayerProps) {
  const popup = useRef<HTMLDivElement>(null)
  // A form is entered at its first field, not at the cross above it.
  const firstField = () => popup.current?.querySelector<HTMLElement>('form input, form button') ?? null
  const close: DialogProps['onOpenChange'] = (_, { reason, event, cancel, allowPropagation }) => {
    // Dialogs that different components have opened all hear the key: it is meant for the topmost one.
    const isTopmost = [...document.querySelectorAll('[data-layer]')].at(-1) === popup.current
    if (reason !== 'escape-key' || (isTopmost && !event.defaultPrevented)) return onClose()
    cancel()
    allowPropagation()
  }
  return (
    <Dialog.Root open onOpenChange={close}>
      <Dialog.Portal>
        <Dialog.Backdrop className="fixed inset-0 z-40 bg-backdrop transition-opacity duration-dialog data-starting-style:opacity-0" />
        <Dialog.Popup
          ref={popup}
          data-layer
          role={role}
          initialFocus={firstField}
          className={`fixed inset-0 z-40 m-auto flex h-fit max-h-[92dvh] w-[calc(100%-1rem)] flex-col overflow-hidden rounded-xl bg-raised shadow-dialog transition duration-dialog data-starting-style:translate-y-4 data-starting-style:opacity-0 ${width}`}
        >
          {children}
        </Dialog.Popup>
      </Dialog.Portal>
    </Dialog.Root>
  )
}

/** Between the heading and the buttons; scrolls when the screen is short. */
export const ModalBody = ({ children }: { children: ReactNode }) => (
  <div className="grid gap-x-4 gap-y-3.5 overflow-y-auto px-5 py-4 sm:grid-cols-2">{children}</div>
)

export const ModalFooter = ({ children }: { children: ReactNode }) => (
  <footer className="flex justify-end gap-2 border-t px-5 py-3 max-sm:*:flex-1">{children}</footer>
)
