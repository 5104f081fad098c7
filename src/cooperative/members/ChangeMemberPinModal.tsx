/*
 * Takes a new six-digit transaction PIN for one member and sends it to be saved. The pin state is
 * shared: typing writes it by way of typedPin, and usePinOnly reads and writes it for its key
 * handler. Submitting tests that state with isPin before anything is sent. A success closes the
 * dialog, while a failure leaves it open with the reason at the field.
 */
import { useState, type FormEvent } from 'react'

import { errorText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'

import { isPin, typedPin, type CoopMember } from './rules'
import { usePinOnly } from './usePinOnly'
import { useChangePin } from './writes'

export function ChangeMemberPinModal({ member, onClose }: { member: CoopMember; onClose: () => void }) {
  const [pin, setPin] = useState('')
  const [error, setError] = useState<string>()
  const { mutate, isPending } = useChangePin()
  const hearReader = usePinOnly(() => pin, setPin)

  function type(text: string) {
    const next = typedPin(pin, text)
    setPin(next)
    // The message stays until the PIN is whole: after a refused 123, adding 4 and 5 keeps it, and
    // adding 6 removes it.
    if (isPin(next)) setError(undefined)
  }

  function submit(event: FormEvent) {
    event.preventDefault()
    // The form is noValidate, so the browser does not enforce required or pattern; this test is
    // what keeps an incomplete PIN from being sent.
    if (!isPin(pin)) return setError('PIN harus berupa 6 digit angka.')
    // Clears what an earlier failed attempt left, or it would still stand while the new one runs.
    setError(undefined)
    mutate(
      { id: member.id, pin },
      { onSuccess: onClose, onError: (failure) => setError(errorText(failure, 'Gagal mengubah PIN.')) },
    )
  }

  return (
    <Modal title="Ganti PIN Transaksi" size="sm" onClose={onClose}>
      <form noValidate onSubmit={submit}>
        <AppAlert variant="info" size="sm" className="mb-3">
          <AppAlertTitle>Ubah PIN Keamanan</AppAlertTitle>
          Masukkan 6 digit PIN transaksi baru untuk anggota: <b>{member.name}</b>.
        </AppAlert>
        <AppInput
          id="member-new-pin"
          name="pin"
          type="password"
          label="PIN Baru (6-Digit)"
          required
          data-autofocus
          inputMode="numeric"
          pattern="[0-9]{6}"
          autoComplete="new-password"
          placeholder="Ketik 6 digit angka..."
          value={pin}
          error={error}
          onChange={({ target }) => type(target.value)}
          onKeyDown={hearReader}
        />
        <ModalFooter>
          <AppButton variant="outline" disabled={isPending} onClick={onClose}>
            Batal
          </AppButton>
          <AppButton type="submit" isLoading={isPending}>
            Simpan PIN Baru
          </AppButton>
        </ModalFooter>
      </form>
    </Modal>
  )
}
