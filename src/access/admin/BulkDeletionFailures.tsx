/*
 * Shows a dialog with the number of failed deletions in its title and a name and message for each.
 * It keeps no state, so the parent must stop rendering it when onClose is called.
 */
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

import type { FailedDeletion } from './useUserDeletion'

/**
 * An empty list is not treated specially: the title would then count 0 above an empty list.
 */
type Props = { failures: FailedDeletion[]; onClose: () => void }

/** Who could not be deleted, and why. */
export const BulkDeletionFailures = ({ failures, onClose }: Props) => (
  <Modal title={`${failures.length} pengguna gagal dihapus`} onClose={onClose}>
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
