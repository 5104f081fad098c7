import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

export type FailedDeletion = { id: string; name: string; message: string }

type Props = {
  /** What was to be deleted, in small letters. */
  kind: string
  failures: FailedDeletion[]
  onClose: () => void
}

/** Which records had to stay after many were deleted, and why. */
export const FailedDeletions = ({ kind, failures, onClose }: Props) => (
  <Modal title={`${failures.length} ${kind} gagal dihapus`} onClose={onClose}>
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
