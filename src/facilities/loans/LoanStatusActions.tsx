/*
 * Turns the status of a loan into buttons for its next steps, and sends the chosen step through
 * one mutation. A pending loan can be approved or refused, an approved one cancelled or activated,
 * and one that is out taken back. The first four are sent at a click; a return first asks for the
 * item's condition and a note in a dialog. While a step is being sent, a loading indicator
 * replaces the buttons.
 */
import { useState } from 'react'

import { isOut, type AssetLoan, type ReturnCondition } from '@/facilities/rules'
import { useMoveLoan } from '@/facilities/writes'
import { AppButton } from '@/ui/controls/AppButton'
import { Textarea } from '@/ui/controls/AppInput'
import { DecisionButtons } from '@/ui/controls/DecisionButtons'
import { LabelledSelect } from '@/ui/controls/LabelledSelect'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'

/**
 * The values go to the server as they stand. The type keeps out anything that is not a
 * `ReturnCondition`, but would not notice a missing one.
 */
const conditions: { value: ReturnCondition; label: string }[] = [
  { value: 'BAIK', label: 'Baik (Normal)' },
  { value: 'RUSAK', label: 'Rusak' },
  { value: 'HILANG', label: 'Hilang' },
]

/** The next steps of one loan. Whether the user may take them, the server decides. */
export function LoanStatusActions({ loan }: { loan: Pick<AssetLoan, 'id' | 'status'> }) {
  // Buttons and dialog share this mutation, so its pending state both hides the buttons and marks
  // the confirm button as loading.
  const move = useMoveLoan(loan.id)
  // The dialog is rendered outside the switch on `move.isPending`. It therefore stays mounted
  // while the return is sent, and after a failure it is still open for another try.
  const [isReturning, setReturning] = useState(false)
  // This state and the next bear the names of the request's fields, so that the shorthand in the
  // confirm button can build the body from them.
  const [condition_on_return, setCondition] = useState<ReturnCondition>('BAIK')
  const [return_catatan, setNote] = useState('')
  // Only hides the dialog: the condition and the note live in this component, and are there again
  // when it is reopened.
  const close = () => setReturning(false)
  const step = (label: string, onClick: () => void) => (
    <AppButton size="sm" variant="outline" isOnce onClick={onClick}>
      {label}
    </AppButton>
  )
  // `empty:hidden` takes the row out of the layout when nothing is rendered in it, as for a status
  // without a next step. Cancelling an approved loan sends the same `REJECTED` as refusing a
  // pending one.
  return (
    <div className="flex justify-end gap-2 empty:hidden">
      {move.isPending ? (
        <LoadingIndicator size="sm" aria-label="Menyimpan..." />
      ) : (
        <>
          {loan.status === 'PENDING' && (
            <DecisionButtons
              small
              refuse={{ label: 'Tolak', onClick: () => move.mutate({ status: 'REJECTED' }) }}
              approve={{ label: 'Setujui', onClick: () => move.mutate({ status: 'APPROVED' }) }}
            />
          )}
          {loan.status === 'APPROVED' && step('Batalkan', () => move.mutate({ status: 'REJECTED' }))}
          {loan.status === 'APPROVED' && step('Aktifkan', () => move.mutate({ status: 'ACTIVE' }))}
          {isOut(loan) && step('Kembalikan', () => setReturning(true))}
        </>
      )}
      <Modal isOpen={isReturning} title="Konfirmasi Pengembalian" onClose={close}>
        <div className="grid gap-3">
          <AppAlert variant="warning">Pastikan kondisi barang sudah diperiksa sebelum menerima pengembalian.</AppAlert>
          <LabelledSelect
            label="Kondisi Barang Saat Dikembalikan"
            options={conditions}
            value={condition_on_return}
            onChange={setCondition}
          />
          <Textarea
            label="Catatan Pengembalian"
            placeholder="Contoh: Barang dalam kondisi baik, tidak ada kerusakan..."
            value={return_catatan}
            onChange={({ target }) => setNote(target.value)}
          />
        </div>
        <ModalFooter>
          <AppButton variant="outline" onClick={close}>
            Batal
          </AppButton>
          <AppButton
            isLoading={move.isPending}
            onClick={() =>
              move.mutate({ status: 'RETURNED', condition_on_return, return_catatan }, { onSuccess: close })
            }
          >
            Konfirmasi Pengembalian
          </AppButton>
        </ModalFooter>
      </Modal>
    </div>
  )
}
