/*
 * A dialog that records a formal resolution of a meeting or amends an existing one. The form
 * starts from blank values or from the record, the schema trims and checks them, and the result
 * goes to a write bound to the meeting. Whether `initialData` is given decides between the two
 * modes, down to the titles, the button text and the height of the summary field.
 */
import { z } from 'zod'

import { inList } from '@/core/records'
import { SelectField } from '@/ui/form/Choice'
import { TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { ratApi } from './api'
import type { RatResolution } from './rules'
import { useSaveResolution } from './writes'

/**
 * Texts are trimmed before they are measured, so blanks alone do not satisfy a minimum length. A
 * link left blank leaves the form as undefined instead of an empty text. 'DRAFT' has to stay among
 * the statuses although new resolutions are not offered it: a draft whose wording is corrected is
 * saved with that status.
 */
const schema = z.object({
  resolutionNo: z.string().trim().min(1, 'Nomor surat ketetapan wajib diisi'),
  subject: z.string().trim().min(3, 'Perihal ketetapan minimal 3 karakter').max(150, 'Perihal maksimal 150 karakter'),
  summary: z.string().trim().min(5, 'Ringkasan isi ketetapan minimal 5 karakter'),
  status: z.enum(['DRAFT', 'PASSED', 'AMENDED', 'REJECTED'], 'Pilih status putusan'),
  documentUrl: z.string().transform((link) => link.trim() || undefined),
})

/**
 * The outcomes on offer for every resolution; 'PASSED' is also what a new one starts with.
 */
const verdicts = [
  { value: 'PASSED', label: 'Disahkan (Passed)' },
  { value: 'AMENDED', label: 'Disahkan Dengan Catatan (Amended)' },
  { value: 'REJECTED', label: 'Ditolak (Rejected)' },
]

type Props = { meetingId: string; initialData?: RatResolution; onClose: () => void }

export default function AddResolutionModal({ meetingId, initialData, onClose }: Props) {
  // Without an id the write concerns a new resolution, with one the existing record.
  const save = useSaveResolution(meetingId, initialData?.id)
  // Resolutions are read as part of their meeting, so a fresh copy of the record is sought in the
  // meeting's list.
  const form = useRecordForm({
    schema,
    blank: { resolutionNo: '', subject: '', summary: '', status: 'PASSED', documentUrl: '' } as z.input<typeof schema>,
    record: initialData,
    readAgain: inList(async () => (await ratApi.get(meetingId)).resolutions),
    // The dialog closes on success alone; after a failure it stays open with what was typed.
    save: (values) => save.mutate(values, { onSuccess: onClose }),
  })
  // Locks the fields while the write is under way, so that what is on screen stays what was sent.
  const field = { form, disabled: save.isPending }
  // Mending a draft's wording must not pass it.
  const choices = initialData?.status === 'DRAFT' ? [{ value: 'DRAFT', label: 'Draf' }, ...verdicts] : verdicts
  const submitText = initialData ? 'Simpan Perubahan' : 'Dokumentasikan Ketetapan'
  return (
    <FormModal
      title={initialData ? 'Ubah Surat Ketetapan Resmi RAT' : 'Catat Surat Ketetapan Resmi RAT'}
      form={form}
      save={save}
      failed="Gagal menyimpan ketetapan"
      submitText={save.isPending ? 'Menyimpan...' : submitText}
      onClose={onClose}
    >
      <TextField
        {...field}
        name="resolutionNo"
        label="Nomor Ketetapan"
        required
        placeholder="Contoh: TAP-01/RAT/KOP-SMK/2026"
      />
      <SelectField {...field} name="status" label="Status Putusan" options={choices} />
      <TextField
        {...field}
        name="subject"
        label="Perihal / Pokok Ketetapan"
        required
        wide
        placeholder="Contoh: Pengesahan Laporan Pertanggungjawaban Pengurus & Pengawas"
      />
      <TextareaField
        {...field}
        name="summary"
        label="Ringkasan Putusan / Amar Ketetapan"
        required
        rows={initialData ? 12 : 4}
        placeholder="Tuliskan poin-poin keputusan resmi yang telah disepakati oleh anggota..."
      />
      <TextField
        {...field}
        name="documentUrl"
        type="url"
        label="URL Dokumen SK (Opsional)"
        wide
        placeholder="https://sekolah.sch.id/tap-01.pdf"
      />
    </FormModal>
  )
}
