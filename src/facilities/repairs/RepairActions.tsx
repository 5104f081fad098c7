/*
 * Offers to finish or withdraw a repair that is still in progress. Each button runs its own write
 * through `useRowAction`, which is given the wording of the question to put to the user. The two
 * share just the lock that keeps both buttons off while either write runs.
 */
import type { AssetRepair } from '@/facilities/rules'
import { useCloseRepair } from '@/facilities/writes'
import { AppButton } from '@/ui/controls/AppButton'
import { useRowAction } from '@/ui/dialog/useRowAction'

/** The two ends of a repair that is under way. */
export function RepairActions({ repair }: { repair: AssetRepair }) {
  const finishing = useCloseRepair('SELESAI')
  const withdrawing = useCloseRepair('BATAL')
  const finish = useRowAction(finishing, () => ({
    title: 'Selesaikan Perbaikan',
    description: 'Apakah Anda yakin perbaikan aset ini telah selesai dilakukan?',
    confirmText: 'Ya, Selesai',
    cancelText: 'Batal',
    style: 'success',
  }))
  const withdraw = useRowAction(withdrawing, () => ({
    title: 'Batalkan Perbaikan',
    description: 'Apakah Anda yakin ingin membatalkan laporan perbaikan aset ini?',
    confirmText: 'Ya, Batal',
    cancelText: 'Batal',
    style: 'danger',
  }))
  // Stands after the hooks, since React needs the same hooks on every render, also once the status
  // has changed.
  if (repair.status !== 'PROSES') return null
  // Otherwise a repair could be withdrawn while it is being finished.
  const isBusy = finishing.isPending || withdrawing.isPending
  return (
    <div className="flex justify-end gap-2">
      <AppButton size="sm" variant="outline" disabled={isBusy} onClick={() => finish.run(repair)}>
        Selesai
      </AppButton>
      <AppButton size="sm" variant="remove" disabled={isBusy} onClick={() => withdraw.run(repair)}>
        Batal
      </AppButton>
    </div>
  )
}
