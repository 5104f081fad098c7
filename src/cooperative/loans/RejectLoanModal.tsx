/*
 * Asks for the reason before a loan request is refused. The user picks a preset and may add a
 * note; rejectionText joins the two into the text handed to onConfirm. An empty result keeps the
 * dialog open with an error at the note. Sending the decision and closing afterwards are up to the
 * opener, which reports progress through isLoading.
 */
import { useState, type FormEvent } from 'react'

import { formatRupiah } from '@/core/format'
import { DetailRow } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { Textarea } from '@/ui/controls/AppInput'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

import { PRESET_REJECTION_REASONS, rejectionText, type RejectionPreset } from './rules'

/**
 * Name and amount only feed the summary at the top. It is left out when both are missing, and an
 * amount of 0 counts as missing.
 */
type Props = {
  memberName?: string
  loanAmount?: number
  isLoading?: boolean
  onClose: () => void
  /** Its opener closes the dialog. */
  onConfirm: (reason: string) => void
}

export default function RejectLoanModal({ memberName, loanAmount, isLoading = false, onClose, onConfirm }: Props) {
  // Holds the preset object itself, because the radio buttons compare by identity; a copy with the
  // same id would leave none checked. The first preset is chosen from the start, so there is
  // always a reason.
  const [reason, setReason] = useState<RejectionPreset>(PRESET_REJECTION_REASONS[0])
  const [note, setNote] = useState('')
  const [error, setError] = useState('')
  // Turns the note from an optional addition into the reason itself, which changes its label and
  // placeholder.
  const isOwnWords = reason.id === 'other'

  function submit(event: FormEvent) {
    // Without this the browser would submit the form itself and reload the page.
    event.preventDefault()
    const text = rejectionText(reason, note)
    setError(text ? '' : 'Harap ketikkan alasan penolakan secara spesifik.')
    // The isLoading check stops a second refusal while the first is still under way, however the
    // form is submitted.
    if (text && !isLoading) onConfirm(text)
  }

  // With noValidate the browser's own messages stay out of the way and submit decides what is
  // missing.
  return (
    <Modal
      title="Tolak Pengajuan Pinjaman"
      description="Sertakan alasan penolakan resmi untuk transparansi anggota & arsip audit"
      closeLabel="Tutup"
      size="2xl"
      onClose={onClose}
    >
      <form noValidate className="grid gap-3" onSubmit={submit}>
        {(memberName || !!loanAmount) && (
          <div className="flex justify-between rounded-md bg-sunken">
            <DetailRow label="Pemohon" value={memberName || 'Anggota'} />
            {!!loanAmount && (
              <DetailRow label="Nominal Pinjaman" className="shrink-0" value={formatRupiah(loanAmount)} />
            )}
          </div>
        )}
        <fieldset className="grid gap-1.5 sm:grid-cols-2">
          <legend className="mb-1 text-sm font-medium">Pilih Alasan Penolakan Standar</legend>
          {PRESET_REJECTION_REASONS.map((preset) => (
            <label
              key={preset.id}
              className="grid cursor-pointer grid-cols-[auto_1fr] content-start gap-x-2 rounded-md border px-2.5 py-1.5 text-sm font-medium has-checked:border-pick has-checked:bg-pick-soft"
            >
              <input
                type="radio"
                name="reason"
                className="mt-1 self-start accent-pick"
                checked={preset === reason}
                onChange={() => {
                  setReason(preset)
                  // An error about the former choice may not apply to the new one, so it goes
                  // until the next submit.
                  setError('')
                }}
              />
              {preset.title}
              <span className="col-start-2 text-xs font-normal text-muted">{preset.description}</span>
            </label>
          ))}
        </fieldset>
        <Textarea
          id="rejection-custom-notes"
          rows={2}
          label={isOwnWords ? 'Ketikkan Alasan Penolakan Khusus (Wajib)' : 'Catatan Tambahan untuk Anggota (Opsional)'}
          placeholder={
            isOwnWords
              ? 'Contoh: Belum memenuhi masa kerja minimal 1 tahun di sekolah...'
              : 'Contoh: Silakan ajukan kembali setelah menambah simpanan sukarela minimal Rp 500.000...'
          }
          value={note}
          error={error}
          onChange={({ target }) => {
            setNote(target.value)
            setError('')
          }}
        />
        <ModalFooter className="mt-1">
          <AppButton variant="outline" disabled={isLoading} onClick={onClose}>
            Batal
          </AppButton>
          <AppButton type="submit" variant="danger" isLoading={isLoading}>
            {isLoading ? 'Memproses...' : 'Tolak Pengajuan Ini'}
          </AppButton>
        </ModalFooter>
      </form>
    </Modal>
  )
}
