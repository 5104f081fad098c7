/*
 * Enters an incoming letter, or edits the one it is given. The schema checks the fields,
 * `useRecordForm` holds the values and passes them to the save, and the modal closes once that
 * succeeds. Without a letter the form starts blank with the tenant's current day.
 */
import { z } from 'zod'

import { dayOf } from '@/core/records'
import { getTenantToday } from '@/core/time'
import { correspondenceApi } from '@/office/api'
import type { SuratMasuk } from '@/office/rules'
import { useSaveSuratMasuk } from '@/office/writes'
import { DateField, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

/**
 * Trimming comes before the length check, so a field holding nothing but spaces counts as empty
 * and is refused. `ringkasan` has no minimum and may stay empty.
 */
const schema = z.object({
  nomor_surat: z.string().trim().min(1, 'Nomor surat wajib diisi'),
  tanggal_surat: z.string().min(1, 'Tanggal surat wajib diisi'),
  judul: z.string().trim().min(1, 'Perihal surat wajib diisi'),
  asal_surat: z.string().trim().min(1, 'Asal surat wajib diisi'),
  ringkasan: z.string().trim(),
})

export default function SuratMasukForm({ letter, onClose }: { letter?: SuratMasuk; onClose: () => void }) {
  const save = useSaveSuratMasuk(letter?.id)
  const form = useRecordForm({
    schema,
    blank: { nomor_surat: '', tanggal_surat: getTenantToday(), judul: '', asal_surat: '', ringkasan: '' },
    record: letter,
    readAgain: correspondenceApi.getSuratMasukById,
    shown: ({ tanggal_surat }) => ({ tanggal_surat: dayOf(tanggal_surat) }),
    // Closing waits for success: after a failed save the form stays open with what was typed.
    save: (values) => save.mutate(values, { onSuccess: onClose }),
  })
  return (
    <FormModal title={letter ? 'Edit Surat Masuk' : 'Catat Surat Masuk'} form={form} save={save} onClose={onClose}>
      <TextField form={form} name="nomor_surat" label="Nomor Surat" required />
      <DateField form={form} name="tanggal_surat" label="Tanggal Surat" required />
      <TextField form={form} name="judul" label="Perihal" required wide />
      <TextField form={form} name="asal_surat" label="Asal Surat" required wide />
      <TextareaField form={form} name="ringkasan" label="Ringkasan" />
    </FormModal>
  )
}
