/*
 * Adds or changes one preset subject, depending on whether `preset` is given. Input is checked
 * against `schema`, then sent through the save mutation, and the dialog closes only once that has
 * succeeded. The category is free text with suggestions, turned into capitals while it is typed.
 */
import { useId } from 'react'
import { z } from 'zod'

import { mapelPresetApi } from '@/academic/presets/api'
import type { MapelPreset } from '@/academic/presets/rules'
import { jenjangList } from '@/academic/rules'
import { inList } from '@/core/records'
import { AppInput } from '@/ui/controls/AppInput'
import { SelectField } from '@/ui/form/Choice'
import { Field, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { useSaveMapelPreset } from './writes'

type Props = {
  /** The one to change; without it, one is added. */
  preset?: MapelPreset
  /** Categories in use, offered while typing. */
  categories: string[]
  onClose: () => void
}

/**
 * Trimming comes before the length check, so spaces do not count: ' A ' becomes 'A' and fails the
 * minimum of 2 for a name, yet passes as a code.
 */
const schema = z.object({
  jenjang: z.string().min(1, 'Jenjang wajib dipilih'),
  category: z.string().trim().min(2, 'Kelompok kategori wajib diisi'),
  nama_mapel: z.string().trim().min(2, 'Nama mata pelajaran minimal 2 karakter'),
  kode_mapel: z.string().trim().min(1, 'Kode mapel wajib diisi'),
})

/**
 * The empty level fails `min(1)`, so a new preset cannot be saved until a level has been picked.
 */
const blank = { jenjang: '', category: '', nama_mapel: '', kode_mapel: '' }

const levels = jenjangList.map((value) => ({ value, label: value }))

export default function MapelPresetModal({ preset, categories, onClose }: Props) {
  // Without a preset the id is undefined, which is how the mutation learns that it has to add.
  const save = useSaveMapelPreset(preset?.id)
  // Ties the input's `list` to its datalist with an id that is unique on the page.
  const listId = useId()
  const form = useRecordForm({
    schema,
    blank,
    record: preset,
    readAgain: inList(mapelPresetApi.getMapelPresets),
    // After a failed save `onClose` is not called, so the dialog stays open with what was typed.
    save: (values) => save.mutate(values, { onSuccess: onClose }),
  })
  // In the category field `onChange` must stand after the spread of `control`, or the spread would
  // replace it and the capitals would be lost. Each category is also a React key, so the list
  // handed in must not hold duplicates.
  return (
    <FormModal
      title={preset ? 'Edit Preset Mata Pelajaran' : 'Tambah Preset Mata Pelajaran'}
      size="lg"
      form={form}
      save={save}
      submitText={preset ? undefined : 'Tambah Preset'}
      onClose={onClose}
    >
      <SelectField form={form} name="jenjang" label="Jenjang" required placeholder="Pilih Jenjang" options={levels} />
      <Field
        form={form}
        name="category"
        label="Kelompok Kategori"
        required
        hint="UMUM, KEAGAMAAN, UMUM_KELAS10, dan KEJURUAN dikenali wizard sekolah."
      >
        {(control) => (
          <>
            {/* Schools act on the categories exactly as they are written. */}
            <AppInput
              {...control}
              list={listId}
              autoCapitalize="characters"
              placeholder="Contoh: UMUM"
              onChange={({ target }) => control.onChange(target.value.toUpperCase())}
            />
            <datalist id={listId}>
              {categories.map((category) => (
                <option key={category}>{category}</option>
              ))}
            </datalist>
          </>
        )}
      </Field>
      <TextField
        form={form}
        name="nama_mapel"
        label="Nama Mata Pelajaran"
        required
        wide
        placeholder="Contoh: Matematika"
      />
      <TextField form={form} name="kode_mapel" label="Kode Mapel" required placeholder="Contoh: MTK" />
    </FormModal>
  )
}
