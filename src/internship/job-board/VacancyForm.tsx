/*
 * Creates or edits a vacancy in a modal form. The closing date changes shape on the way in and
 * out: a stored moment becomes a day for the date field, and the schema turns the chosen day back
 * into a moment at its end. With a job passed in, the form edits it and also offers the status;
 * without one it starts from the blank values.
 */
import { z } from 'zod'

import { allPages } from '@/core/lists'
import { inList } from '@/core/records'
import { getTenantToday, toTenantDateTimeString } from '@/core/time'
import { hubinApi } from '@/internship/api'
import { SelectField } from '@/ui/form/Choice'
import { DateField, NumberField, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import type { Lowongan } from './rules'
import { useSaveVacancy } from './writes'

/**
 * The quota message is given twice because an emptied field fails as not being a number, while 0
 * fails the minimum. For the closing date, '2030-05-10' becomes '2030-05-10T23:59:59' before
 * conversion, so the vacancy stays open through that day. The date must be checked for emptiness
 * before the transform, which would otherwise build a time without a day.
 */
const schema = z.object({
  judul_posisi: z.string().trim().min(1, 'Judul posisi pekerjaan wajib diisi'),
  perusahaan_nama: z.string().trim().min(1, 'Nama perusahaan/DU-DI wajib diisi'),
  kuota: z.number('Kuota minimal 1').min(1, 'Kuota minimal 1'),
  // A bare date would close it on that day's morning.
  tanggal_tutup: z
    .string()
    .min(1, 'Batas tanggal tutup wajib diisi')
    .transform((day) => toTenantDateTimeString(`${day}T23:59:59`)),
  status: z.enum(['BUKA', 'TUTUP']),
  persyaratan: z.string().trim().min(1, 'Kualifikasi & persyaratan wajib diisi'),
  deskripsi: z.string(),
})

/**
 * The status matters even though a new vacancy shows no field for it: BUKA is what gets sent.
 */
const blank: z.input<typeof schema> = {
  judul_posisi: '',
  perusahaan_nama: '',
  kuota: 1,
  tanggal_tutup: '',
  status: 'BUKA',
  persyaratan: '',
  deskripsi: '',
}

const statuses = [
  { value: 'BUKA', label: 'Buka' },
  { value: 'TUTUP', label: 'Tutup' },
]

export default function VacancyForm({ job, onClose }: { job?: Lowongan; onClose: () => void }) {
  // Without a job the id is undefined.
  const save = useSaveVacancy(job?.id)
  const form = useRecordForm({
    schema,
    blank,
    record: job,
    readAgain: inList(() => allPages(hubinApi.getLowongan<Lowongan>)),
    // The reverse of the schema's transform. An empty date is passed through untouched, because
    // new Date on it would give an invalid date.
    shown: ({ tanggal_tutup }) => ({ tanggal_tutup: tanggal_tutup && getTenantToday(new Date(tanggal_tutup)) }),
    // The values arrive here already parsed, with the closing date converted. The form stays open
    // if saving fails.
    save: (typed) => save.mutate(typed, { onSuccess: onClose }),
  })
  return (
    <FormModal title={job ? 'Ubah Lowongan' : 'Tambah Lowongan'} form={form} save={save} onClose={onClose}>
      <TextField form={form} name="judul_posisi" label="Judul Posisi" required />
      <TextField form={form} name="perusahaan_nama" label="Nama Perusahaan / DU-DI" required />
      <NumberField form={form} name="kuota" label="Kuota" min={1} required />
      <DateField form={form} name="tanggal_tutup" label="Batas Tanggal Tutup" required />
      <TextareaField form={form} name="persyaratan" label="Kualifikasi & Persyaratan" rows={4} required />
      <TextareaField form={form} name="deskripsi" label="Deskripsi" />
      {job && <SelectField form={form} name="status" label="Status" options={statuses} />}
    </FormModal>
  )
}
