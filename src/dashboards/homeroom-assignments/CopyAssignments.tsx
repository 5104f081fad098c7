/*
 * Copies the homeroom assignments of one school year into another. Both years are held in local
 * state, and the dialog stays open until the write succeeds. While it runs, closing and cancelling
 * are disabled.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'

import { declinedText } from '@/core/request'
import { TahunPelajaranSelect } from '@/pickers/selects'
import { AppButton } from '@/ui/controls/AppButton'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

import { useCopyAssignments } from './writes'

/**
 * `targetId` only sets the starting choice. The user may pick another year, so `onCopied` reports
 * the one that was really used.
 */
type Props = { targetId?: string; onCopied?: (targetId: string) => void; onClose: () => void }

export default function CopyAssignments({ targetId = '', onCopied, onClose }: Props) {
  const [source, chooseSource] = useState('')
  const [target, chooseTarget] = useState(targetId)
  const { mutate, isPending } = useCopyAssignments()

  function copy() {
    // Both selects start without an automatic choice, so either may still be empty. `void` drops
    // the toast's id, which makes this a plain early return.
    if (!source || !target) return void toast.error('Pilih tahun pelajaran sumber dan target')
    mutate(
      { source_tahun_pelajaran_id: source, target_tahun_pelajaran_id: target },
      {
        // The caller hears of the target year before the dialog closes, so it can switch to that
        // year first.
        onSuccess: () => {
          onCopied?.(target)
          onClose()
        },
        // The dialog is left open with both choices, ready for another try.
        onError: (error) => toast.error(declinedText(error, 'Gagal menyalin', 'Gagal menyalin penugasan')),
      },
    )
  }
  return (
    <Modal title="Salin Penugasan Wali Kelas" size="md" disableClose={isPending} onClose={onClose}>
      <div className="grid gap-3">
        <FieldFrame label="Dari Tahun Pelajaran" required>
          <TahunPelajaranSelect autoSelectActive={false} value={source} onValueChange={chooseSource} />
        </FieldFrame>
        <FieldFrame label="Ke Tahun Pelajaran" required>
          <TahunPelajaranSelect autoSelectActive={false} value={target} onValueChange={chooseTarget} />
        </FieldFrame>
      </div>
      <ModalFooter>
        <AppButton variant="outline" disabled={isPending} onClick={onClose}>
          Batal
        </AppButton>
        <AppButton isLoading={isPending} onClick={copy}>
          Salin Penugasan
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
