import { isWriting } from '@/core/cache'

import { useLossQuestion, useUnsaved } from './Unsaved'

const discard = {
  title: 'Buang isian?',
  description: 'Isian yang belum disimpan akan hilang.',
  confirmText: 'Buang isian',
  cancelText: 'Lanjut mengisi',
  style: 'warning',
} as const

/** Whether the user agrees to lose what has not been saved. */
export const useDiscardQuestion = () => useLossQuestion(discard)

/** Runs a step that would lose unsaved work, such as closing its dialog, only once the user has agreed. */
export function useDiscardGuard(isUnsaved: boolean, isSaving = false) {
  const mayDiscard = useDiscardQuestion()
  useUnsaved(isUnsaved, isSaving)
  const run = async (step: () => void) => {
    if (!isUnsaved || (isSaving && !isWriting()) || (await mayDiscard())) step()
  }
  return (step: () => void) => void run(step)
}
