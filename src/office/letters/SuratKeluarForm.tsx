/*
 * Records a new outgoing letter or edits an existing one; whether `letter` is given decides
 * between them. The form works with its own field names, so `shown` translates the record into
 * them and `save` translates them back. The stored summary holds an origin and a content: only the
 * content can be edited, and the origin is put in front again on saving.
 */
import { useState } from 'react'
import { z } from 'zod'

import { dayOf } from '@/core/records'
import { getTenantToday } from '@/core/time'
import { correspondenceApi } from '@/office/api'
import { letterCategories, splitSummary, type SuratKeluarRecord } from '@/office/rules'
import { useSaveSuratKeluar } from '@/office/writes'
import { SmartStudentPicker } from '@/pickers/SmartStudentPicker'
import { AppButton } from '@/ui/controls/AppButton'
import { SelectField } from '@/ui/form/Choice'
import { DateField, Field, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

/**
 * The summary and the student may stay empty; the other fields are required, and the typed texts
 * are trimmed first.
 */
const suratKeluarFormSchema = z.object({
  nomor_surat: z.string().trim().min(1, 'Nomor surat wajib diisi'),
  tanggal_surat: z.string().min(1, 'Tanggal surat wajib diisi'),
  perihal: z.string().trim().min(1, 'Perihal surat wajib diisi'),
  tujuan: z.string().trim().min(1, 'Tujuan surat wajib diisi'),
  kategori_surat: z.string().min(1, 'Kategori surat wajib diisi'),
  isi_ringkas: z.string(),
  siswa_id: z.string(),
})

export default function SuratKeluarForm({ letter, onClose }: { letter?: SuratKeluarRecord; onClose: () => void }) {
  const save = useSaveSuratKeluar(letter?.id)
  // The form holds only the student's id, so the name to display is kept beside it. Without a
  // name, the field falls back to 'Siswa terpilih'.
  const [student, showStudent] = useState(letter?.Siswa?.nama_siswa)
  // The origin decides how the letter is printed: it is kept, but not shown.
  const { origin } = splitSummary(letter?.isi_ringkas ?? '')
  const form = useRecordForm({
    schema: suratKeluarFormSchema,
    blank: {
      nomor_surat: '',
      tanggal_surat: getTenantToday(),
      perihal: '',
      tujuan: '',
      kategori_surat: 'Dinas',
      isi_ringkas: '',
      siswa_id: '',
    },
    record: letter,
    readAgain: correspondenceApi.getSuratKeluarById,
    // `judul` and `tujuan_surat` are the stored names of `perihal` and `tujuan`, and the origin is
    // cut from the summary so that nobody edits it by accident.
    shown: (letter) => ({
      tanggal_surat: dayOf(letter.tanggal_surat),
      perihal: letter.judul,
      tujuan: letter.tujuan_surat,
      isi_ringkas: splitSummary(letter.isi_ringkas).content,
    }),
    // The fields after the spread override the form's own values. With an origin, an emptied
    // summary is saved as the origin followed by '-'; without one it stays empty. A released
    // student is sent as null on an existing letter, to clear the link, but as undefined on a new
    // one, where there is nothing to clear.
    save: (values) =>
      save.mutate(
        {
          ...values,
          // The print centres' names are read first, and would hide the change.
          judul: values.perihal,
          tujuan_surat: values.tujuan,
          isi_ringkas: origin ? origin + (values.isi_ringkas || '-') : values.isi_ringkas,
          siswa_id: values.siswa_id || (letter ? null : undefined),
        },
        { onSuccess: onClose },
      ),
  })
  // Adds the letter's own category to the standard ones, so an older or unusual value stays
  // selectable when editing. The set drops it if it is already listed.
  const offered = new Set([...letterCategories, letter?.kategori_surat || 'Dinas'])
  return (
    <FormModal
      title={letter ? 'Edit Surat Keluar' : 'Catat Surat Keluar'}
      form={form}
      save={save}
      submitText={letter ? undefined : 'Catat Surat'}
      onClose={onClose}
    >
      <TextField form={form} name="nomor_surat" label="Nomor Surat" required />
      <DateField form={form} name="tanggal_surat" label="Tanggal Surat" required />
      <TextField form={form} name="perihal" label="Perihal" required wide />
      <TextField form={form} name="tujuan" label="Tujuan" required />
      <SelectField
        form={form}
        name="kategori_surat"
        label="Kategori"
        required
        options={[...offered].map((value) => ({ value, label: value }))}
      />
      <Field form={form} name="siswa_id" label="Siswa Terkait" hint="Untuk surat panggilan dan peringatan." wide>
        {({ id, value, onChange }) =>
          value ? (
            <div className="flex min-h-control items-center justify-between gap-2 rounded-md bg-sunken px-3">
              {student ?? 'Siswa terpilih'}
              <AppButton size="sm" variant="ghost" onClick={() => onChange('')}>
                Lepas Siswa
              </AppButton>
            </div>
          ) : (
            <SmartStudentPicker
              id={id}
              onSelect={(siswa) => {
                // Name and id must change together, or the field would show one student and save
                // another.
                showStudent(siswa.nama_siswa)
                onChange(siswa.id)
              }}
            />
          )
        }
      </Field>
      <TextareaField form={form} name="isi_ringkas" label="Isi Ringkas" rows={4} />
    </FormModal>
  )
}
