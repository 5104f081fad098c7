import type { ReactNode } from 'react'

import { AppButton, type ButtonProps } from '@/ui/controls/AppButton'

import { Modal, ModalFooter } from './Modal'

type Props = {
  title: string
  /** The caption of the button that starts the work. */
  action: string
  variant?: ButtonProps['variant']
  canStart?: boolean
  isWorking: boolean
  onStart: () => void
  onClose: () => void
  children: ReactNode
}

/** A dialog that starts work on the server. Nothing closes it while that runs. */
export const WorkDialog = ({
  title,
  action,
  variant,
  canStart = true,
  isWorking,
  onStart,
  onClose,
  children,
}: Props) => (
  <Modal title={title} size="lg" disableClose={isWorking} onClose={() => isWorking || onClose()}>
    <form
      onSubmit={(event) => {
        event.preventDefault()
        if (canStart && !isWorking) onStart()
      }}
    >
      <div className="grid grid-cols-1 gap-4">{children}</div>
      <ModalFooter>
        <AppButton variant="outline" disabled={isWorking} onClick={onClose}>
          Batal
        </AppButton>
        <AppButton type="submit" variant={variant} disabled={!canStart} isLoading={isWorking}>
          {action}
        </AppButton>
      </ModalFooter>
    </form>
  </Modal>
)
