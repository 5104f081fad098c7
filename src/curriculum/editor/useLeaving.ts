import { useConfirm } from '@/ui/dialog/Confirm'
import { useUnsavedText } from '@/ui/dialog/Unsaved'

/** Closes an editor, after asking where that would lose what was written. So does whatever leads away from the page. */
export function useLeaving(isChanged: () => boolean, onClose: () => void) {
  const confirm = useConfirm()
  useUnsavedText(isChanged)
  const question = {
    title: 'Tutup tanpa menyimpan?',
    description: 'Perubahan pada naskah ini belum disimpan.',
    confirmText: 'Tutup Tanpa Menyimpan',
  }
  return async () => {
    if (!isChanged() || (await confirm(question))) onClose()
  }
}
