import { useConfirm } from './Confirm'
import { useUnsaved } from './Unsaved'

/** Closes a dialog whose work is no form, asking first while some of it is not saved. */
export function useGuardedClose(isUnsaved: boolean, onClose: () => void, isSaving = false) {
  const confirm = useConfirm()
  useUnsaved(isUnsaved, isSaving)
  const question = {
    title: 'Buang isian?',
    description: 'Isian yang belum disimpan akan hilang.',
    confirmText: 'Buang isian',
    cancelText: 'Lanjut mengisi',
    style: 'warning',
  } as const
  const close = async () => {
    if (!isUnsaved || isSaving || (await confirm(question))) onClose()
  }
  return () => void close()
}
