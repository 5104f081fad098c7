import { useConfirm } from './Confirm'
import { useUnsaved } from './Unsaved'

const discard = {
  title: 'Buang isian?',
  description: 'Isian yang belum disimpan akan hilang.',
  confirmText: 'Buang isian',
  cancelText: 'Lanjut mengisi',
  style: 'warning',
} as const

/** Runs a step that would lose unsaved work, such as closing its dialog, only once the user has agreed. */
export function useDiscardGuard(isUnsaved: boolean, isSaving = false) {
  const confirm = useConfirm()
  useUnsaved(isUnsaved, isSaving)
  const run = async (step: () => void) => {
    if (!isUnsaved || isSaving || (await confirm(discard))) step()
  }
  return (step: () => void) => void run(step)
}
