/*
 * Asks for the reason an application is turned down and hands it to the caller, which does the
 * sending. A reason comes from a fixed list or from free text, both held in one state object so
 * that at most one is set. On submit the text is trimmed and checked before onConfirm runs;
 * closing through the dialog itself passes the discard guard first.
 */
import { useId, useState } from 'react'
import toast from 'react-hot-toast'

import { AppButton } from '@/ui/controls/AppButton'
import { Textarea } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { AppAlert } from '@/ui/feedback/AppAlert'

type Props = { isPending: boolean; onConfirm: (reason: string) => void; onClose: () => void }

/**
 * Each sentence is at once the radio's label, its React key and the text passed to onConfirm, so
 * the entries must stay distinct.
 */
const reasons = [
  'Kualifikasi tidak sesuai dengan persyaratan posisi',
  'Posisi sudah terisi oleh kandidat lain',
  'Profil tidak cocok dengan budaya perusahaan',
  'Dokumen aplikasi tidak lengkap',
]

export default function BkkTolakModal({ isPending, onConfirm, onClose }: Props) {
  const id = useId()
  // Each call of give replaces the whole object: picking a radio empties the text box, and typing
  // unchecks the radio.
  const [{ chosen, typed = '' }, give] = useState<{ chosen?: string; typed?: string }>({})
  // Typed text counts as something to lose; a picked radio alone does not, as one click restores
  // it.
  const guard = useDiscardGuard(!!typed, isPending)
  function submit() {
    // Text of spaces trims to an empty string and falls through to chosen, which typing has
    // already cleared, so the first error below appears.
    const reason = typed.trim() || chosen
    if (!reason) toast.error('Mohon pilih atau tulis alasan penolakan')
    else if (reason.length > 500) toast.error('Alasan penolakan maksimal 500 karakter')
    else onConfirm(reason)
  }
  return (
    <Modal title="Tolak Lamaran" size="lg" closeLabel="Tutup" onClose={() => guard(onClose)}>
      <div className="grid gap-3.5">
        <fieldset>
          <legend className="mb-1.5 text-sm font-medium">Pilih Alasan Penolakan</legend>
          {reasons.map((reason) => (
            <label key={reason} className="flex min-h-control items-center gap-2">
              <input
                type="radio"
                name={id}
                className="size-4 shrink-0 accent-work"
                checked={chosen === reason}
                onChange={() => give({ chosen: reason })}
              />
              {reason}
            </label>
          ))}
        </fieldset>
        <FieldFrame label="Atau tulis alasan khusus" htmlFor={id}>
          <Textarea
            id={id}
            rows={3}
            placeholder="Tulis pesan penolakan yang sopan dan informatif..."
            value={typed}
            onChange={({ target }) => give({ typed: target.value })}
          />
        </FieldFrame>
        <AppAlert>
          Alumni akan menerima notifikasi WA berisi alasan penolakan ini (jika WA terhubung). Sampaikan dengan sopan.
        </AppAlert>
      </div>
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Batal
        </AppButton>
        <AppButton variant="danger" disabled={isPending} onClick={submit}>
          {isPending ? 'Menolak...' : 'Kirim Penolakan'}
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
