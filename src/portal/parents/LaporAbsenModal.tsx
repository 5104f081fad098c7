/*
 * Asks a parent for the kind of absence and a reason, and reports the child absent for today. The
 * input and the error live in this component; the request goes through useReportAbsence, and the
 * caller learns of success through onSuccess and then onClose. A failed report leaves the form
 * open with its text, ready to be sent again.
 */
import { useState, type FormEvent } from 'react'

import { errorText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { Textarea } from '@/ui/controls/AppInput'
import { Chip } from '@/ui/controls/Chip'
import { Modal } from '@/ui/dialog/Modal'

import type { AbsenceReport } from './rules'
import { useReportAbsence } from './writes'

type Props = { studentId: string; onClose: () => void; onSuccess: () => void }

const blank: AbsenceReport = { status: 'SAKIT', keterangan: '' }

export default function LaporAbsenModal({ studentId, onClose, onSuccess }: Props) {
  const [report, setReport] = useState(blank)
  const [error, setError] = useState('')
  const sending = useReportAbsence(studentId)

  function send(event: FormEvent) {
    event.preventDefault()
    // A reason of nothing but spaces is refused. The form has noValidate, so this check and its
    // message stand in for the browser's own on the required field.
    if (!report.keterangan.trim()) return setError('Keterangan wajib diisi')
    setError('')
    // Callbacks given to mutate are dropped if the component unmounts before the answer, so the
    // dialog sets disableClose while the report is pending.
    sending.mutate(report, {
      onSuccess: () => {
        onSuccess()
        onClose()
        setReport(blank)
      },
      onError: (failure) => setError(errorText(failure, 'Gagal mengirim laporan. Coba lagi.')),
    })
  }

  return (
    <Modal
      title="Lapor Ketidakhadiran"
      description="Berlaku untuk hari ini saja. Untuk besok, laporkan besok pagi."
      closeLabel="Tutup"
      disableClose={sending.isPending}
      onClose={onClose}
    >
      <form noValidate className="grid gap-4" onSubmit={send}>
        <fieldset className="flex gap-2">
          <legend className="mb-1.5 text-sm font-medium">Status Kehadiran</legend>
          {(['SAKIT', 'IZIN'] as const).map((status) => (
            <Chip key={status} isOn={report.status === status} onClick={() => setReport({ ...report, status })}>
              {status}
            </Chip>
          ))}
        </fieldset>
        <Textarea
          required
          label="Keterangan / Alasan"
          placeholder="Contoh: Demam tinggi, ada acara keluarga, dll..."
          error={error}
          value={report.keterangan}
          onChange={({ target }) => setReport({ ...report, keterangan: target.value })}
        />
        <AppButton type="submit" variant="primary" isLoading={sending.isPending}>
          Kirim Laporan
        </AppButton>
      </form>
    </Modal>
  )
}
