/*
 * Shows a vacancy together with the form to apply for it. The schema checks and trims what was
 * typed, the form hook hands the result to the save, and the vacancy's id is added on the way.
 */
import { z } from 'zod'

import { isSafeLink } from '@/core/links'
import { TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import type { Lowongan } from './rules'
import { useApply } from './writes'

/**
 * The link is trimmed before it is checked, so spaces pasted around it do no harm. The note may
 * stay empty.
 */
const schema = z.object({
  cv_url: z.string().trim().refine(isSafeLink, 'Tautan CV Digital / Portofolio harus berupa URL valid'),
  catatan: z.string().trim(),
})

export default function ApplyForm({ job, onClose }: { job: Lowongan; onClose: () => void }) {
  const save = useApply()
  const form = useRecordForm({
    schema,
    blank: { cv_url: '', catatan: '' },
    // The form closes only on success, so after a failed save the typed text is still there to
    // send again.
    save: (typed) => save.mutate({ lowongan_id: job.id, ...typed }, { onSuccess: onClose }),
  })
  return (
    <FormModal
      title={`Lamar ${job.judul_posisi}`}
      size="xl"
      submitText="Kirim Lamaran"
      form={form}
      save={save}
      onClose={onClose}
    >
      <div className="col-span-full grid gap-1 whitespace-pre-line">
        <p className="font-medium">{job.perusahaan_nama}</p>
        <p>{job.deskripsi}</p>
        <p className="text-muted">{job.persyaratan}</p>
      </div>
      <TextField
        form={form}
        name="cv_url"
        type="url"
        label="Tautan CV Digital / Portofolio"
        placeholder="https://"
        required
        wide
      />
      <TextareaField form={form} name="catatan" label="Catatan" />
    </FormModal>
  )
}
