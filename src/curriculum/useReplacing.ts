import { useConfirm } from '@/ui/dialog/Confirm'

/** For texts that are saved whole: asks before one replaces what somebody else has saved since it was opened. */
export function useReplacing() {
  const confirm = useConfirm()
  return async (opened: unknown, now: unknown) =>
    JSON.stringify(opened) === JSON.stringify(now) ||
    confirm({
      title: 'Ganti perubahan orang lain?',
      description: 'Naskah ini sudah diubah dan disimpan orang lain sejak Anda membukanya. Isian Anda menggantikannya.',
      confirmText: 'Ganti dan simpan',
      cancelText: 'Kembali',
      style: 'warning',
    })
}
