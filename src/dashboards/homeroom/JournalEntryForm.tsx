/*
 * Collects a new journal entry for one class and saves it. The schema checks and trims the input,
 * the form hook holds it, and the mutation sends it with the class id added. The dialog closes
 * only after a successful save, so a failed one keeps what was typed.
 */
import { z } from 'zod'

import { getTenantToday } from '@/core/time'
import { SelectField } from '@/ui/form/Choice'
import { DateField, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { journalCategories } from './rules'
import { useAddJournalEntry } from './writes'

/**
 * Trimming comes before the length check, so a title or note of spaces alone is refused. The
 * follow-up may stay empty.
 */
const schema = z.object({
  tanggal: z.string().min(1, 'Tanggal wajib diisi'),
  kategori: z.string(),
  judul: z.string().trim().min(1, 'Judul wajib diisi'),
  catatan: z.string().trim().min(1, 'Catatan wajib diisi'),
  tindak_lanjut: z.string().trim(),
})

/**
 * The keys of `journalCategories` become the submitted values, so the blank form's category must
 * be one of them.
 */
const categories = Object.entries(journalCategories).map(([value, { label }]) => ({ value, label }))

export default function JournalEntryForm({ kelasId, onClose }: { kelasId: string; onClose: () => void }) {
  const save = useAddJournalEntry()
  const form = useRecordForm({
    schema,
    blank: { tanggal: getTenantToday(), kategori: 'PEMBINAAN_KELAS', judul: '', catatan: '', tindak_lanjut: '' },
    save: (entry) => save.mutate({ ...entry, kelas_id: kelasId }, { onSuccess: onClose }),
  })
  return (
    <FormModal
      title="Tambah Catatan Jurnal"
      size="xl"
      form={form}
      save={save}
      submitText="Simpan Catatan"
      onClose={onClose}
    >
      <DateField form={form} name="tanggal" label="Tanggal" required />
      <SelectField form={form} name="kategori" label="Kategori" options={categories} />
      <TextField form={form} name="judul" label="Judul" required wide maxLength={150} />
      <TextareaField form={form} name="catatan" label="Catatan" required rows={4} />
      <TextareaField form={form} name="tindak_lanjut" label="Tindak Lanjut" rows={2} />
    </FormModal>
  )
}
