/*
 * Holds the dialogs for one leave request: a preview of its attachment, a rejection with a reason
 * and a confirmation of approval. None of them sends a request to decide; they report through
 * callbacks, and the parent performs the mutation and determines when they close. The sending flag
 * is passed in so that a decision cannot be submitted again while one is under way.
 */
import { useState, type FormEvent } from 'react'
import toast from 'react-hot-toast'

import { isSafeLink } from '@/core/links'
import { resolveMediaUrl } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { Textarea } from '@/ui/controls/AppInput'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Spinner } from '@/ui/feedback/Feedback'
import { StoredPhoto } from '@/ui/people/StoredPhoto'

import type { PermohonanIzin } from './rules'

type About = { request: PermohonanIzin; onClose: () => void }

/**
 * The attachment is tried as a picture first; the alert takes its place when that fails. Its link
 * appears only if the resolved address passes `isSafeLink`, otherwise the message stands alone.
 */
export function AttachmentDialog({ request: { attachment_url }, onClose }: About) {
  const address = resolveMediaUrl(attachment_url)
  // Letters also come as PDF.
  const otherwise = (
    <AppAlert variant="info">
      Lampiran tidak dapat ditampilkan sebagai gambar.{' '}
      {isSafeLink(address) && (
        <a href={address} target="_blank" rel="noreferrer" className="font-semibold underline">
          Buka lampiran
        </a>
      )}
    </AppAlert>
  )
  return (
    <Modal title="Dokumen Lampiran Izin / Surat Dokter" size="2xl" onClose={onClose}>
      <StoredPhoto
        foto={attachment_url}
        alt="Lampiran Surat Dokter"
        className="mx-auto max-h-[65vh] rounded-md"
        fallback={<Spinner />}
        broken={otherwise}
      />
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Tutup Pratinjau
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}

type RejectionProps = { isSending: boolean; onReject: (note: string) => void; onClose: () => void }

export function RejectionDialog({ isSending, onReject, onClose }: RejectionProps) {
  const [note, setNote] = useState('')
  // Spaces alone do not count as a draft worth keeping. Both the cancel button and the modal's own
  // close go through `leave`, so neither bypasses the guard.
  const guard = useDiscardGuard(!!note.trim(), isSending)
  const leave = () => guard(onClose)
  // With `noValidate` on the form, the browser does not stop a blank reason, so it is caught here
  // with a toast. A reason is handed over trimmed. The dialog does not close itself, which lets
  // the text survive a failed request.
  function submit(event: FormEvent) {
    event.preventDefault()
    if (note.trim()) onReject(note.trim())
    else toast.error('Catatan alasan penolakan wajib diisi')
  }
  return (
    <Modal title="Konfirmasi Penolakan Surat Izin" size="md" disableClose={isSending} onClose={leave}>
      <form noValidate onSubmit={submit}>
        <Textarea
          label="Berikan alasan penolakan untuk disampaikan kembali kepada orang tua siswa:"
          placeholder="e.g. Surat dokter tidak memuat stempel klinik resmi, mohon lampirkan ulang..."
          required
          rows={3}
          value={note}
          onChange={(event) => setNote(event.target.value)}
        />
        <ModalFooter>
          <AppButton variant="outline" disabled={isSending} onClick={leave}>
            Batal
          </AppButton>
          <AppButton type="submit" variant="danger" disabled={isSending}>
            Konfirmasi Tolak
          </AppButton>
        </ModalFooter>
      </form>
    </Modal>
  )
}

/**
 * Nothing is typed here, so closing needs no guard, and cancelling stays possible while a decision
 * is being sent.
 */
export const ApprovalDialog = ({
  request,
  isSending,
  onApprove,
  onClose,
}: About & { isSending: boolean; onApprove: () => void }) => (
  <Modal title="Konfirmasi Persetujuan Surat Izin" size="md" onClose={onClose}>
    <p className="mb-3 text-base">
      Apakah Anda yakin ingin menyetujui permohonan izin <strong>{request.tipe_izin}</strong> untuk siswa{' '}
      <strong>{request.Siswa?.nama_siswa || 'siswa terpilih'}</strong>?
    </p>
    <AppAlert variant="success" icon={null}>
      ✓ Catatan absensi pada tanggal tersebut akan otomatis disinkronkan ke rekapitulasi kehadiran kelas dan gerbang
      sekolah.
    </AppAlert>
    <ModalFooter>
      <AppButton variant="outline" onClick={onClose}>
        Batal
      </AppButton>
      <AppButton disabled={isSending} onClick={onApprove}>
        {isSending ? 'Menyetujui...' : 'Ya, Setujui Permohonan'}
      </AppButton>
    </ModalFooter>
  </Modal>
)
