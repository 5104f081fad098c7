/*
 * Collects a leaving status, a date and a reason and applies them to the selected students in one
 * write. The rows are first reduced to the ids that the school's register knows, and the title,
 * the success message and the request use that reduced list. onDone is called when the write
 * succeeds; onClose serves for leaving without one.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'

import { useWrite } from '@/core/cache'
import { getTenantToday } from '@/core/time'
import { bulkUpdateSiswaStatus } from '@/students/api'
import { STUDENT_STATUS_OPTIONS } from '@/students/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

import { schoolIdOf, type DapodikComparisonRow } from './rules'

type Props = { rows: DapodikComparisonRow[]; onDone: () => void; onClose: () => void }

/**
 * Filtered by exclusion, so a status added to the options later is offered here unless it is named
 * in this list.
 */
const leavings = STUDENT_STATUS_OPTIONS.filter(({ value }) => !['AKTIF', 'AKTIF_PPDB', 'CALON'].includes(value))

/** Records that the selected students have left. */
export default function StatusDialog({ rows, onDone, onClose }: Props) {
  const [status, setStatus] = useState('PINDAH')
  const [tanggal, setTanggal] = useState(() => getTenantToday())
  const [reason, setReason] = useState('')
  // A row without a school id adds an empty array and so vanishes: three rows, one of them without
  // an id, give two ids, and the title says 2.
  const ids = rows.flatMap((row) => schoolIdOf(row) ?? [])
  const change = useWrite(bulkUpdateSiswaStatus, ['siswa'], {
    done: `Berhasil memproses status mutasi (${status}) untuk ${ids.length} siswa.`,
    failed: 'Gagal memproses mutasi siswa.',
  })
  // The checks run in order and stop at the first that fails, so the user sees one message at a
  // time. A reason made of blanks counts as empty, and the trimmed text is what is sent.
  function applyBulkStatusChange() {
    if (!tanggal) toast.error('Tanggal efektif mutasi wajib diisi.')
    else if (!reason.trim()) toast.error('Alasan mutasi/keluar wajib diisi.')
    else if (!ids.length) toast.error('Tidak ditemukan ID siswa Kelvora yang valid.')
    else change.mutate({ ids, status, tanggal, keterangan: reason.trim() }, { onSuccess: onDone })
  }
  return (
    <Modal size="md" title={`Mutasi / Keluar ${ids.length} Siswa`} disableClose={change.isPending} onClose={onClose}>
      <div className="grid gap-3">
        <FieldFrame label="Status Baru" htmlFor="leaving-status">
          <Select id="leaving-status" options={leavings} value={status} onChange={setStatus} />
        </FieldFrame>
        <AppInput
          label="Tanggal Efektif"
          type="date"
          value={tanggal}
          onChange={({ target }) => setTanggal(target.value)}
        />
        <Textarea label="Alasan" rows={3} value={reason} onChange={({ target }) => setReason(target.value)} />
      </div>
      <ModalFooter>
        <AppButton variant="outline" disabled={change.isPending} onClick={onClose}>
          Batal
        </AppButton>
        <AppButton isLoading={change.isPending} onClick={applyBulkStatusChange}>
          Proses Mutasi
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
