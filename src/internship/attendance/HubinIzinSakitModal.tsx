/*
 * Lets an intern report sick or ask for leave over one or more days, with a reason and an optional
 * photo of a letter. The fields are plain state; submit checks them in turn, stops at the first
 * problem with a toast, and otherwise sends a single request. The chosen kind also decides the
 * example text, the upload label and the file name. The dialog closes once the request succeeds.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'

import { useWrite } from '@/core/cache'
import { getTenantToday } from '@/core/time'
import { hubinApi, type LeaveBody } from '@/internship/api'
import { HubinGoogleDriveUploader } from '@/internship/HubinGoogleDriveUploader'
import { underscored } from '@/internship/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { AppAlert } from '@/ui/feedback/AppAlert'

import { dayKinds } from './writes'

type Props = { siswaPklId: string; studentName: string; studentClassName: string; onClose: () => void }

/**
 * The keys are the status values that are sent, so they have to match those of LeaveBody. The look
 * is applied only to the button of the chosen kind.
 */
const kinds = {
  SAKIT: {
    label: 'Sakit',
    look: 'border-amber-solid bg-amber-soft text-amber-ink hover:bg-amber-soft',
    example: 'Jelaskan keluhan sakit (contoh: Demam tinggi dan radang tenggorokan)...',
    photo: 'Unggah Foto Surat Dokter',
  },
  IZIN: {
    label: 'Izin Keperluan',
    look: 'border-blue-solid bg-blue-soft text-blue-ink hover:bg-blue-soft',
    example: 'Jelaskan alasan izin (contoh: Mengikuti tes seleksi beasiswa / urusan keluarga mendesak)...',
    photo: 'Unggah Foto Surat Keterangan',
  },
}

export default function HubinIzinSakitModal({ siswaPklId, studentName, studentClassName, onClose }: Props) {
  const [status, setStatus] = useState<LeaveBody['status']>('SAKIT')
  const [start, setStart] = useState(() => getTenantToday())
  // Begins equal to the start, so an untouched form asks for a single day.
  const [end, setEnd] = useState(start)
  const [reason, setReason] = useState('')
  const [photo, setPhoto] = useState('')
  // Blocks the send button while a photo is on its way, since its address is not yet in the state
  // and the request would go out without it.
  const [isUploading, setUploading] = useState(false)
  const send = useWrite(hubinApi.submitIzinSakitPkl, dayKinds, {
    done: ({ message }) => message || 'Permohonan izin / sakit berhasil dikirim!',
    failed: 'Gagal mengirim permohonan izin',
  })
  // A typed reason is what counts as unsaved work here; the second argument tells the guard that a
  // request is running.
  const guard = useDiscardGuard(!!reason, send.isPending)

  function submit() {
    const keterangan = reason.trim()
    // A reason of spaces alone is refused, and the trimmed text is what gets sent.
    if (!keterangan) return toast.error('Mohon masukkan alasan permohonan')
    if (!start) return toast.error('Tanggal mulai wajib diisi')
    // Date inputs give year-month-day text, which sorts in calendar order, so comparing strings is
    // enough: 2030-03-09 comes before 2030-03-10. An emptied end passes this check.
    if (end && end < start) return toast.error('Tanggal selesai tidak boleh sebelum tanggal mulai')
    // Without an end, the request covers the start day alone: start 2030-03-10 and no end gives
    // 2030-03-10 for both.
    const days = { tanggal_mulai: start, tanggal_selesai: end || start }
    // An empty photo becomes undefined, so that no empty address is sent. Closing hangs on
    // success, so after a failure the dialog stays open with its entries.
    return send.mutate(
      { siswaPklId, status, ...days, keterangan, image_url: photo || undefined },
      { onSuccess: onClose },
    )
  }

  return (
    <Modal title="Form Pengajuan Izin / Sakit PKL" onClose={() => guard(onClose)}>
      <div className="grid gap-3">
        <AppAlert variant="info" size="sm">
          Permohonan izin Anda akan dicatat pada rekap kehadiran PKL dan diteruskan ke <b>Guru Pembimbing</b> untuk
          diverifikasi.
        </AppAlert>
        <FieldFrame label="Jenis Pengajuan" required>
          <div className="grid grid-cols-2 gap-2">
            {(['SAKIT', 'IZIN'] as const).map((kind) => (
              <AppButton
                key={kind}
                variant="outline"
                aria-pressed={kind === status}
                className={kind === status ? kinds[kind].look : ''}
                onClick={() => setStatus(kind)}
              >
                {kinds[kind].label}
              </AppButton>
            ))}
          </div>
        </FieldFrame>
        <div className="grid gap-2 sm:grid-cols-2">
          <AppInput
            type="date"
            label="Tanggal Mulai"
            required
            value={start}
            onChange={({ target: { value } }) => {
              setStart(value)
              // Keeps the range in order when the start moves past the end: with both on the 10th,
              // choosing the 12th moves the end to the 12th too. An emptied end is filled the same
              // way, because empty text sorts before a date.
              if (end < value) setEnd(value)
            }}
          />
          <AppInput
            type="date"
            label="Tanggal Selesai"
            required
            min={start}
            value={end}
            onChange={({ target }) => setEnd(target.value)}
          />
        </div>
        <Textarea
          label="Alasan / Keterangan"
          required
          placeholder={kinds[status].example}
          value={reason}
          onChange={({ target }) => setReason(target.value)}
        />
        <FieldFrame label="Foto Surat Dokter / Surat Orang Tua" hint="Opsional namun sangat disarankan">
          <HubinGoogleDriveUploader
            compact
            label={kinds[status].photo}
            customFileName={`${status}_${underscored(studentName || 'siswa')}_${start}`}
            folderName={studentClassName || 'PKL_Surat_Izin'}
            value={photo}
            onChange={setPhoto}
            onBusyChange={setUploading}
          />
        </FieldFrame>
      </div>
      <ModalFooter>
        <AppButton variant="outline" disabled={send.isPending} onClick={onClose}>
          Batal
        </AppButton>
        <AppButton isLoading={send.isPending} disabled={isUploading} onClick={submit}>
          Kirim Permohonan
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
