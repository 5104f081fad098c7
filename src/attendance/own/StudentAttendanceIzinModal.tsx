/*
 * A form dialog for requesting leave, with an optional letter attached. Text fields live in the
 * record form and are checked by the schema, while the file is kept in separate state and joined
 * to the values at saving. A picked file is usable at once and is swapped for a lighter copy when
 * that is ready.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { getTenantToday } from '@/core/time'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { FileDrop } from '@/ui/controls/FileDrop'
import { Select } from '@/ui/controls/Select'
import { Field } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'
import { lightenPhoto } from '@/ui/people/compressImage'

import { useRequestLeave } from './writes'

/**
 * The reason is trimmed before it is measured, so "  ab " counts as 2 characters and is refused.
 * The dates are checked for being filled in, and the letter may be absent.
 */
export const izinFormSchema = z.object({
  jenis: z.enum(['SAKIT', 'IZIN', 'DISPEN']),
  tanggalMulai: z.string().min(1, 'Tanggal mulai wajib diisi'),
  tanggalSelesai: z.string().min(1, 'Tanggal selesai wajib diisi'),
  alasan: z.string().trim().min(3, 'Alasan pengajuan minimal 3 karakter'),
  fileSuratUrl: z.string().optional(),
})

const kinds = [
  { value: 'SAKIT', label: '🏥 Surat Sakit Dokter / Orang Tua' },
  { value: 'IZIN', label: '📝 Izin Kepentingan Keluarga / Acara' },
  { value: 'DISPEN', label: '🎖️ Dispensasi Lomba / Tugas Sekolah' },
] as const

type Props = { onClose: () => void; onSubmitSuccess?: () => void }

export default function StudentAttendanceIzinModal({ onClose, onSubmitSuccess }: Props) {
  const [file, setFile] = useState<File>()
  const send = useRequestLeave()
  // Runs after the request has succeeded, so a failed one leaves the dialog open with what was
  // typed. The parent is told before the dialog closes.
  const onSuccess = () => {
    onSubmitSuccess?.()
    onClose()
  }
  // Typed as the schema's input, because a blank form need not pass it: the empty reason is a
  // valid start but cannot be submitted. Both dates begin at the tenant's today, which suits a
  // one-day absence.
  const blank: z.input<typeof izinFormSchema> = {
    jenis: 'SAKIT',
    tanggalMulai: getTenantToday(),
    tanggalSelesai: getTenantToday(),
    alasan: '',
    fileSuratUrl: '',
  }
  const form = useRecordForm({
    schema: izinFormSchema,
    blank,
    // The file is not a schema field, so it has to be added here or it would not be sent; it is
    // undefined when none was picked.
    save: (values) => send.mutate({ ...values, file }, { onSuccess }),
  })
  // Stands in for form.submit in the props given to FormModal. The extra check merely decides
  // whether to show the toast; form.submit runs either way and does its own handling of the
  // values.
  const submit: typeof form.submit = (event) => {
    if (!izinFormSchema.safeParse(form.getValues()).success)
      toast.error('Mohon lengkapi formulir pengajuan izin dengan benar')
    form.submit(event)
  }
  // Shrinking runs in the background, and its result is taken only if the picked file is still the
  // current one. If A is picked and then B, the late copy of A is dropped; the same happens after
  // a removal. Sending before the copy is ready sends the file as picked.
  const pick = (picked: File) => {
    setFile(picked)
    void lightenPhoto(picked).then((light) => setFile((now) => (now === picked ? light : now)))
    toast.success('Berkas surat dipilih (Siap dikirim)')
  }
  return (
    <FormModal
      title="📩 Form Pengajuan Izin / Sakit"
      size="md"
      form={{ ...form, submit }}
      save={send}
      submitText="Kirim Pengajuan"
      onClose={onClose}
    >
      <Field form={form} name="jenis" label="Jenis Pengajuan" required wide>
        {(control) => <Select {...control} options={kinds} aria-label="Pilih jenis pengajuan izin atau sakit" />}
      </Field>
      <Field form={form} name="tanggalMulai" label="Tanggal Mulai" required>
        {(control) => <AppInput {...control} type="date" aria-label="Tanggal mulai izin" />}
      </Field>
      <Field form={form} name="tanggalSelesai" label="Tanggal Selesai" required>
        {(control) => <AppInput {...control} type="date" aria-label="Tanggal selesai izin" />}
      </Field>
      <Field form={form} name="alasan" label="Alasan / Keterangan Lengkap" required wide>
        {(control) => (
          <Textarea
            {...control}
            placeholder="Tuliskan keterangan detail alasan berhalangan hadir..."
            aria-label="Alasan atau keterangan lengkap izin"
          />
        )}
      </Field>
      <FieldFrame label="Upload Surat Bukti (Opsional)" className="col-span-full">
        <FileDrop
          file={file}
          title="Klik untuk unggah foto/surat (JPG/PDF)"
          fileLabel="Unggah berkas surat bukti"
          accept="image/*,.pdf"
          onPick={pick}
          onRemove={() => setFile(undefined)}
        />
      </FieldFrame>
    </FormModal>
  )
}
