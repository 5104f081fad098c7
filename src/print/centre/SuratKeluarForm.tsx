/*
 * Shows a form for registering an outgoing letter and hands the checked values to the save
 * mutation. The schema, the blank values and the field names share the same keys, so a field that
 * is added or renamed must change in all three. The same mutation goes to the modal as well.
 */
import { z } from 'zod'

import { getTenantToday } from '@/core/time'
import { useSaveSuratKeluar } from '@/office/writes'
import { DateField, Field, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

/**
 * Trimming comes before the length check, so a number of spaces alone is refused. Only the summary
 * may stay empty.
 */
const schema = z.object({
  nomor_surat: z.string().trim().min(1, 'Nomor surat wajib diisi'),
  tanggal_surat: z.string().min(1, 'Tanggal surat wajib diisi'),
  judul: z.string().trim().min(1, 'Perihal surat wajib diisi'),
  tujuan_surat: z.string().trim().min(1, 'Tujuan surat wajib diisi'),
  kategori_surat: z.string().min(1, 'Kategori surat wajib diisi'),
  isi_ringkas: z.string(),
})

/**
 * `readLetter` compares `Panggilan` and `Peringatan` by exact spelling to choose how an entry is
 * drawn.
 */
const categories = ['Dinas', 'Panggilan', 'Peringatan'].map((value) => ({ value, label: value }))

/** Enters a letter that was written elsewhere. */
export default function SuratKeluarForm({ onClose }: { onClose: () => void }) {
  const save = useSaveSuratKeluar()
  const form = useRecordForm({
    schema,
    blank: {
      nomor_surat: '',
      tanggal_surat: getTenantToday(),
      judul: '',
      tujuan_surat: '',
      kategori_surat: 'Dinas',
      isi_ringkas: '',
    },
    mode: 'create',
    // Closing hangs on success, so a failed save doesn't discard what was typed.
    save: (letter) => save.mutate(letter, { onSuccess: onClose }),
  })
  return (
    <FormModal title="Catat Surat Keluar" form={form} save={save} submitText="Catat Surat" onClose={onClose}>
      <TextField form={form} name="nomor_surat" label="Nomor Surat" required />
      <DateField form={form} name="tanggal_surat" label="Tanggal Surat" required />
      <TextField form={form} name="judul" label="Perihal" required wide />
      <TextField form={form} name="tujuan_surat" label="Tujuan" required />
      <Field form={form} name="kategori_surat" label="Kategori" required>
        {(control) => (
          <SearchableSelect
            emptyMessage="Tidak ada yang cocok."
            {...control}
            options={categories}
            onValueChange={control.onChange}
          />
        )}
      </Field>
      <TextareaField form={form} name="isi_ringkas" label="Isi Ringkas" wide />
    </FormModal>
  )
}
