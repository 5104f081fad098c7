import { Modal } from '@/ui/dialog/Modal'

import { MissingModule } from './MissingModule'

/** Stands where another domain's dialog will be, until it exists. */
export const MissingDialog = ({ isOpen, onClose }: { isOpen: boolean; onClose: () => void }) => (
  <Modal isOpen={isOpen} title="Modul" onClose={onClose}>
    <MissingModule />
  </Modal>
)
