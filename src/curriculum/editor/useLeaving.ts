import { useConfirm } from '@/ui/dialog/Confirm'

/** Closes an editor, after asking where that would lose what was written. */
export function useLeaving(isChanged: () => boolean, onClose: () => void) {
  const confirm = useConfirm()
  const question = {
    title: 'Tutup tanpa menyimpan?',
    description: 'Perubahan pada naskah ini belum disimpan.',
    confirmText: 'Tutup Tanpa Menyimpan',
  }
  return async () => {
    if (!isChanged() || (await confirm(question))) onClose()
  }
}
