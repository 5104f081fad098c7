import type { ComponentProps } from 'react'

import { Modal } from '@/ui/dialog/Modal'

import PrestasiView from './PrestasiView'

type Props = ComponentProps<typeof PrestasiView> & { isOpen: boolean; onClose: () => void }

export default function PrestasiModal({ isOpen, onClose, ...view }: Props) {
  return (
    isOpen && (
      <Modal
        title="Portofolio Prestasi & Penghargaan Siswa"
        size="full"
        contentClassName="max-h-[85dvh] max-lg:px-0"
        onClose={onClose}
      >
        <PrestasiView {...view} hideLayout />
      </Modal>
    )
  )
}
