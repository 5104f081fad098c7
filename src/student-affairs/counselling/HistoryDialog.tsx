/*
 * Shows one student's counselling history in a wide modal, handing the id straight on to the view.
 */
import { Modal } from '@/ui/dialog/Modal'

import BpbkSiswaHistoryView from './BpbkSiswaHistoryView'

export default function HistoryDialog({ siswaId, onClose }: { siswaId: string; onClose: () => void }) {
  return (
    <Modal title="Riwayat & Rekam Jejak BP/BK Siswa" size="4xl" onClose={onClose}>
      <BpbkSiswaHistoryView siswaId={siswaId} />
    </Modal>
  )
}
