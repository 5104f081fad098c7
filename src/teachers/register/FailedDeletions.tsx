/*
 * Lists the people whose deletion failed, with the message for each. The title counts them, so
 * three entries read "3 guru gagal dihapus". It keeps no state: the caller supplies the failures,
 * and both the button and the dialog itself close through onClose.
 */
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

import type { FailedDeletion } from './guruActions'

/** Who had to stay, and why. They are still selected for another try. */
export default function FailedDeletions({ failures, onClose }: { failures: FailedDeletion[]; onClose: () => void }) {
  return (
    <Modal title={`${failures.length} guru gagal dihapus`} onClose={onClose}>
      <ul className="divide-y">
        {failures.map(({ id, name, message }) => (
          <li key={id} className="py-2">
            <p className="font-medium">{name}</p>
            <p className="text-sm text-danger-ink">{message}</p>
          </li>
        ))}
      </ul>
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Tutup
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
