/*
 * Puts a message and two buttons in a `Modal`, for actions that need no waiting state. Both
 * answers end in `onClose`, so only `onConfirm` tells the caller that the user agreed.
 */
import { useId, type ComponentProps, type ReactNode } from 'react'

import { AppButton } from '@/ui/controls/AppButton'

import { Modal } from './Modal'

type Props = {
  isOpen?: boolean
  onClose: () => void
  onConfirm: () => void
  title: ReactNode
  message: ReactNode
  confirmText?: string
  cancelText?: string
  /** The look of the confirming button. */
  variant?: ComponentProps<typeof AppButton>['variant']
  zIndex?: number
}

/** A short question whose answer closes it at once. Where the action takes time, use `useConfirm`. */
export function ConfirmModal({ message, confirmText = 'Konfirmasi', cancelText = 'Batal', variant, ...props }: Props) {
  // What stays in `modal` goes to `Modal` as it is: `isOpen`, `onClose` and `title`.
  const { onConfirm, zIndex = 200, ...modal } = props
  const messageId = useId()
  return (
    <Modal {...modal} describedBy={messageId} role="alertdialog" size="sm" zIndex={zIndex}>
      <p id={messageId} className="text-base text-muted">
        {message}
      </p>
      <div className="mt-5 flex justify-end gap-2 max-sm:*:flex-1">
        <AppButton variant="outline" data-autofocus onClick={modal.onClose}>
          {cancelText}
        </AppButton>
        <AppButton
          variant={variant}
          onClick={() => {
            // The action is started first and not awaited; if it throws at once, `onClose` is not
            // reached and the dialog stays.
            onConfirm()
            modal.onClose()
          }}
        >
          {confirmText}
        </AppButton>
      </div>
    </Modal>
  )
}
