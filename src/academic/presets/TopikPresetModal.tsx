/*
 * A form for one topic, in which level, grade and phase depend on each other. The level decides
 * which grades are offered, and the grade brings its phase along. Both selects therefore replace
 * the usual change handler with one that sets all dependent values together. Saving and closing go
 * through the mutation given to FormModal.
 */
import { useWatch } from 'react-hook-form'
import { z } from 'zod'

import { inList } from '@/core/records'
import { kurikulumApi } from '@/curriculum/api'
import { Select } from '@/ui/controls/Select'
import { SelectField } from '@/ui/form/Choice'
import { Field, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { gradesForTopics, TOPIK_JENJANG_LIST, TOPIK_KATEGORI_LIST, type TopikPreset } from './rules'
import { useSaveTopikPreset } from './writes'

/**
 * fase is part of what is saved but has no field of its own; it is shown within the label of the
 * grade.
 */
const schema = z.object({
  jenjang: z.string().min(1, 'Jenjang wajib dipilih'),
  tingkat: z.number(),
  fase: z.string(),
  kategori: z.string(),
  nama_mapel: z.string().trim().min(2, 'Nama mata pelajaran minimal 2 karakter'),
  kode_mapel: z.string().trim(),
  judul_topik: z.string().trim().min(2, 'Judul topik minimal 2 karakter'),
  deskripsi: z.string().trim(),
})

/**
 * tingkat and fase have to be a pair that the level offers, because nothing corrects them until a
 * level or grade is chosen.
 */
const blank = {
  jenjang: 'SMK',
  tingkat: 10,
  fase: 'E',
  kategori: 'UMUM',
  nama_mapel: '',
  kode_mapel: '',
  judul_topik: '',
  deskripsi: '',
}

/** A dialog of its own, for the given topic or a new one. */
export default function TopikPresetModal({ topik, onClose }: { topik?: TopikPreset; onClose: () => void }) {
  const save = useSaveTopikPreset(topik?.id)
  const form = useRecordForm({
    schema,
    blank,
    record: topik,
    readAgain: inList(() => kurikulumApi.getTopikPresets()),
    save: (values) => save.mutate(values, { onSuccess: onClose }),
  })
  // Watched, so that a change of level draws the form again with the grades of the new one.
  const grades = gradesForTopics(useWatch({ control: form.control, name: 'jenjang' }))
  // The one place that changes grade or phase, so the two cannot drift apart. setValue does not
  // mark a field as changed by itself, hence shouldDirty.
  const chooseGrade = ({ tingkat, fase }: { tingkat: number; fase: string }) => {
    form.setValue('tingkat', tingkat, { shouldDirty: true })
    form.setValue('fase', fase, { shouldDirty: true })
  }
  // Keeps the grade if the new level has it, otherwise takes the first. With 10 chosen and a level
  // that offers 7, 8 and 9, the grade becomes 7, with the phase of 7.
  const chooseLevel = (jenjang: string) => {
    form.setValue('jenjang', jenjang, { shouldDirty: true })
    // Looked up afresh, as grades still belongs to the level of the last render. A level without
    // any grade would leave offered[0] undefined and break chooseGrade.
    const offered = gradesForTopics(jenjang)
    const now = form.getValues('tingkat')
    chooseGrade(offered.find(({ tingkat }) => tingkat === now) ?? offered[0]!)
  }
  return (
    <FormModal
      title={topik ? 'Edit Preset Topik AI' : 'Tambah Preset Topik AI'}
      form={form}
      save={save}
      submitText={topik ? undefined : 'Tambah Topik'}
      failed="Gagal menyimpan preset topik"
      onClose={onClose}
    >
      <Field form={form} name="jenjang" label="Jenjang" required>
        {(control) => <Select {...control} options={TOPIK_JENJANG_LIST} onChange={chooseLevel} />}
      </Field>
      <Field form={form} name="tingkat" label="Tingkat dan Fase" required>
        {(control) => (
          <Select
            {...control}
            options={grades.map(({ tingkat, label }) => ({ value: tingkat, label }))}
            onChange={(wanted) => chooseGrade(grades.find(({ tingkat }) => tingkat === wanted)!)}
          />
        )}
      </Field>
      <TextField form={form} name="nama_mapel" label="Mata Pelajaran" required placeholder="Contoh: Matematika" />
      <TextField form={form} name="kode_mapel" label="Kode Mapel" placeholder="Contoh: MTK" />
      <TextField
        form={form}
        name="judul_topik"
        label="Judul Topik"
        required
        wide
        placeholder="Contoh: Eksponen dan Logaritma"
      />
      <TextareaField
        form={form}
        name="deskripsi"
        label="Deskripsi"
        placeholder="Apa yang dipelajari siswa pada topik ini"
      />
      <SelectField form={form} name="kategori" label="Kategori" options={TOPIK_KATEGORI_LIST} />
    </FormModal>
  )
}
