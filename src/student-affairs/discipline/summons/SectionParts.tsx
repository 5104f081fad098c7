/*
 * Pieces shared by the summons and referral sections: the counsellor's rights, a dialog with a
 * student's history, and a button that restores a record through `useRestore`.
 */
import { Suspense } from 'react'

import { useRights } from '@/core/rights'
import { BpbkSiswaHistoryView } from '@/student-affairs/discipline/counselling/embeds'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal } from '@/ui/dialog/Modal'
import { Spinner } from '@/ui/feedback/Feedback'

import { useRestore } from './writes'

export const useCounsellorRights = () => ({
  ...useRights({ manage: 'bpbk.manage' }, 'isBpbk'),
  ...useRights({ restore: 'bk.recyclebin.restore' }),
})

/**
 * `Suspense` sits inside the modal, so the dialog with its title is already open while the history
 * loads, and the spinner appears within it.
 */
export const HistoryDialog = ({ siswaId, onClose }: { siswaId: string; onClose: () => void }) => (
  <Modal title="Riwayat & Rekam Jejak BP/BK Siswa" size="4xl" onClose={onClose}>
    <Suspense fallback={<Spinner />}>
      <BpbkSiswaHistoryView siswaId={siswaId} />
    </Suspense>
  </Modal>
)

export function RestoreButton({ kind, id }: { kind: Parameters<typeof useRestore>[0]; id: string }) {
  const restore = useRestore(kind)
  return (
    <AppButton size="sm" variant="outline" isLoading={restore.isPending} onClick={() => restore.mutate(id)}>
      Pulihkan
    </AppButton>
  )
}
