/*
 * Shows the achievements view in a full-size dialog. `hideLayout` comes after the spread props, so
 * no caller can bring the page frame into the dialog.
 */
import type { ComponentProps } from 'react'

import { Modal } from '@/ui/dialog/Modal'

import PrestasiView from './PrestasiView'

type Props = ComponentProps<typeof PrestasiView> & { onClose: () => void }

export default function PrestasiModal({ onClose, ...view }: Props) {
  return (
    <Modal
      title="Portofolio Prestasi & Penghargaan Siswa"
      size="full"
      contentClassName="max-h-[85dvh] max-lg:px-0"
      onClose={onClose}
    >
      <PrestasiView {...view} hideLayout />
    </Modal>
  )
}
