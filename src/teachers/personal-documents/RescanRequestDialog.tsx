/*
 * Asks for a message and passes it to `onConfirm`, which does the sending. The mutation wraps that
 * promise to lock the dialog while it runs and to close it on success. The draft lives here, not
 * in the parent, and outlasts a cancel as long as the parent keeps the dialog mounted.
 */
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { Textarea } from '@/ui/controls/AppInput'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

type Props = {
  isOpen: boolean
  onClose: () => void
  /** The dialog closes once this has succeeded. */
  onConfirm: (message: string) => Promise<unknown>
  entityName?: string
  docTitle?: string
}

/** Writes to the owner of a paper that cannot be read. */
export function RescanRequestDialog({ isOpen, onClose, onConfirm, entityName, docTitle }: Props) {
  const [text, setText] = useState('')
  // Serves as the placeholder and as the message for an empty field, so the sender sees what will
  // go out. Without a name it opens with `Yth. Pemilik Berkas`.
  const standard = `Yth. ${entityName || 'Pemilik Berkas'}, dokumen "${docTitle || 'berkas'}" yang diupload tidak dapat terbaca dengan jelas. Mohon scan ulang dan upload kembali. Terima kasih.`
  const { mutate: send, isPending } = useMutation({
    // A text of spaces alone counts as empty and sends the standard one. Any other text goes out
    // untrimmed.
    mutationFn: () => onConfirm(text.trim() ? text : standard),
    // The draft is cleared only now, so it is still there to send again after a failure.
    onSuccess: () => {
      setText('')
      onClose()
    },
  })
  return (
    <Modal isOpen={isOpen} onClose={onClose} disableClose={isPending} title="Minta Rescan Berkas" zIndex={130}>
      <p className="mb-3 text-base text-muted">Notifikasi WhatsApp akan dikirim ke nomor pemilik berkas.</p>
      <Textarea
        label="Pesan (opsional — kosongkan untuk pakai template default)"
        rows={4}
        value={text}
        placeholder={standard}
        onChange={(event) => setText(event.target.value)}
      />
      <ModalFooter>
        <AppButton variant="outline" disabled={isPending} onClick={onClose}>
          Batal
        </AppButton>
        <AppButton isLoading={isPending} onClick={() => send()}>
          {isPending ? 'Mengirim...' : '📱 Kirim WA'}
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
