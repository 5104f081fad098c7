/*
 * Puts the student's identity card into a dialog; whoever renders it decides when it closes.
 */
import { MyIdentityCard } from '@/access/profile/embeds'
import { Modal } from '@/ui/dialog/Modal'

export default function DigitalCardDialog({ onClose }: { onClose: () => void }) {
  return (
    <Modal title="Kartu Pelajar Digital" size="md" onClose={onClose}>
      <MyIdentityCard />
    </Modal>
  )
}
