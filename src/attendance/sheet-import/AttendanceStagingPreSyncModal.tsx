/*
 * Lists the sheets about to be synchronized with their matched counts and date range, and hands
 * their ids to the caller once the user confirms. It sends nothing itself: the caller runs the
 * sync and reports progress through isSyncing.
 */
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

import type { StagedSheet } from './rules'

type Props = { sheets: StagedSheet[]; isSyncing: boolean; onConfirm: (ids: string[]) => void; onClose: () => void }

/**
 * Closing is blocked while isSyncing is true. An empty list disables the confirm button, so
 * onConfirm gets at least one id, and the ids are exactly those of the sheets on display.
 */
export default function AttendanceStagingPreSyncModal({ sheets, isSyncing, onConfirm, onClose }: Props) {
  return (
    <Modal
      title="Sinkronkan ke Presensi?"
      description="Baris yang belum cocok dengan siswa akan dilewati."
      onClose={onClose}
      disableClose={isSyncing}
    >
      <ul className="divide-y">
        {sheets.map(({ id, nama_kelas, rentang_tanggal, total_matched_siswa, total_siswa }) => (
          <li key={id} className="py-2">
            <b className="block font-medium">{nama_kelas}</b>
            {`${total_matched_siswa} dari ${total_siswa} siswa, ${rentang_tanggal || '-'}`}
          </li>
        ))}
      </ul>
      <ModalFooter>
        <AppButton variant="outline" disabled={isSyncing} onClick={onClose}>
          Batal
        </AppButton>
        <AppButton
          isLoading={isSyncing}
          disabled={!sheets.length}
          onClick={() => onConfirm(sheets.map(({ id }) => id))}
        >
          Ya, Sinkronkan
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
