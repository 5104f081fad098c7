/*
 * Adds a catalogue template or changes an existing one, depending on whether a template is passed
 * in. The form holds level and grade as separate values, and these can drift apart when the level
 * changes. gradeOf settles them in one place, used both for what the select shows and for what is
 * saved, so the two agree.
 */
import { useWatch } from 'react-hook-form'
import { z } from 'zod'

import { useWrite } from '@/core/cache'
import { inList } from '@/core/records'
import { kurikulumApi } from '@/curriculum/api'
import { JENJANG_TINGKAT_MAP, type LibraryTemplate } from '@/curriculum/rules'
import { Select } from '@/ui/controls/Select'
import { SelectField } from '@/ui/form/Choice'
import { Field, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { templateKinds, templateLevels } from './rules'

/**
 * Text is trimmed before its length is checked, so three spaces don't pass as a title. The phase
 * is missing here because it follows from the grade.
 */
const schema = z.object({
  judul: z.string().trim().min(3, 'Judul template minimal 3 karakter'),
  nama_mapel: z.string().trim().min(2, 'Nama mata pelajaran minimal 2 karakter'),
  topik: z.string().trim().min(2, 'Topik wajib diisi'),
  deskripsi: z.string(),
  jenis: z.string().min(1, 'Jenis dokumen wajib dipilih'),
  jenjang: z.string().min(1, 'Jenjang wajib dipilih'),
  tingkat: z.number(),
})
const blank = { judul: '', nama_mapel: '', topik: '', deskripsi: '', jenis: 'MODUL_AJAR', jenjang: 'SMK', tingkat: 10 }

/**
 * A level without an entry of its own in the map gets the grades of ALL.
 */
const gradesOf = (jenjang: string) =>
  JENJANG_TINGKAT_MAP[jenjang as keyof typeof JENJANG_TINGKAT_MAP] ?? JENJANG_TINGKAT_MAP.ALL

/** The chosen grade, or the first of a level that doesn't have it. */
function gradeOf({ jenjang, tingkat }: { jenjang: string; tingkat: number }) {
  const grades = gradesOf(jenjang)
  // If the form still holds 10 and the new level has no grade 10, the first grade of that level is
  // taken. The assertion relies on every list in the map having at least one grade.
  return grades.find((one) => one.tingkat === tingkat) ?? grades[0]!
}

type Props = { template?: LibraryTemplate; onClose: () => void }

export default function LibraryTemplateModal({ template, onClose }: Props) {
  // The id goes separately from the data; without a template there is none, and a new record is
  // created.
  const save = useWrite(
    (data: Omit<LibraryTemplate, 'id'>) =>
      template ? kurikulumApi.updateLibraryTemplate(template.id, data) : kurikulumApi.createLibraryTemplate(data),
    ['perangkat-library'],
    { done: 'Template berhasil disimpan' },
  )
  const form = useRecordForm({
    schema,
    blank,
    record: template,
    readAgain: inList(() => kurikulumApi.getLibraryTemplates<LibraryTemplate>()),
    // The grade in the form may be left over from an earlier level, so grade and phase are both
    // replaced by the settled pair. The dialog closes only on success, which keeps the input after
    // a failure.
    save: (values) => {
      const { tingkat, fase } = gradeOf(values)
      save.mutate({ ...values, tingkat, fase }, { onSuccess: onClose })
    },
  })
  // Watching the level renders the dialog again when it changes, so the grade options follow it.
  const jenjang = useWatch({ control: form.control, name: 'jenjang' })
  return (
    <FormModal
      title={template ? 'Ubah Template' : 'Tambah Template'}
      form={form}
      save={save}
      failed="Gagal menyimpan template"
      onClose={onClose}
    >
      <TextField form={form} name="judul" label="Judul" required wide />
      <TextField form={form} name="nama_mapel" label="Mata Pelajaran" required />
      <TextField form={form} name="topik" label="Topik" required />
      <TextField form={form} name="deskripsi" label="Deskripsi" wide />
      <SelectField form={form} name="jenis" label="Jenis Dokumen" options={templateKinds} />
      <SelectField form={form} name="jenjang" label="Jenjang" options={templateLevels} />
      <Field form={form} name="tingkat" label="Kelas dan Fase">
        {(control) => (
          <Select
            {...control}
            options={gradesOf(jenjang).map(({ tingkat, label }) => ({ value: tingkat, label }))}
            value={gradeOf({ jenjang, tingkat: control.value }).tingkat}
          />
        )}
      </Field>
    </FormModal>
  )
}
