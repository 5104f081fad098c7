/*
 * Creates, changes or shows one subject in a dialog. In create mode a picker offers the
 * catalogue's subjects and copies the name and code of the chosen one into the form, where they
 * can still be changed. The schema depends on the loaded record, because a stored code is exempt
 * from the code check. Saving goes through the mutation, which calls `onSuccess` to tell the
 * parent.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { presetQueries } from '@/academic/presets/queries'
import type { MapelPreset } from '@/academic/presets/rules'
import { useJenjang } from '@/academic/state'
import { AppInput } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { SelectField } from '@/ui/form/Choice'
import { Field, TextField } from '@/ui/form/Field'
import { FormModal, FormSection, useRecordForm, type FormMode } from '@/ui/form/FormModal'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { mapelApi } from './api'
import { offeredPresets } from './presetRules'
import { mapelQueries } from './queries'
import { codeProblem } from './rules'
import { useSaveMapel } from './writes'

type Props = {
  mode?: FormMode
  /** The subject to change or show. */
  mapelId?: string
  onSuccess: () => void
  onCancel: () => void
}

const tingkatProblem = 'Tingkat harus antara 1-12'

/** Codes that the platform's catalogue brought along may stay as they are. */
const schemaFor = (storedCode?: string) =>
  z.object({
    nama_mapel: z
      .string()
      .trim()
      .min(1, 'Nama mata pelajaran wajib diisi')
      .min(2, 'Nama mata pelajaran minimal 2 karakter')
      .max(100, 'Nama mata pelajaran maksimal 100 karakter'),
    kode_mapel: z.string().superRefine((code, context) => {
      // Only a code that differs from the stored one is checked. With `SEJ-SAMUDRA` stored, that
      // code passes untouched, while `SEJ-SAMUDRA2` goes through `codeProblem`. A new subject has
      // no stored code, so whatever is typed is checked.
      const problem = code === storedCode ? undefined : codeProblem(code)
      if (problem) context.addIssue(problem)
    }),
    tingkat: z.number().min(1, tingkatProblem).max(12, tingkatProblem).nullable(),
  })

/**
 * A null grade stands for all grades, so a new subject starts out without a limit to one.
 */
const blank = { nama_mapel: '', kode_mapel: '', tingkat: null }

/** A dialog of its own. */
export default function MapelForm({ mode = 'create', mapelId, onSuccess, onCancel }: Props) {
  // Servers keep no subject for a fourth year alone: it is one for all grades.
  const grades = useJenjang().tingkatOptions.filter(({ value }) => value <= 12)
  const mapel = useQuery(mapelQueries.detail(mapelId))
  // The id is passed on only when editing; without it the save creates a subject.
  const save = useSaveMapel(mode === 'edit' ? mapelId : undefined)
  // The schema is built anew on each render, so the stored code becomes exempt as soon as the
  // record has arrived.
  const form = useRecordForm({
    schema: schemaFor(mapel.data?.kode_mapel),
    blank,
    mode,
    record: mapel.data,
    readAgain: mapelApi.detail,
    // Handed to the mutation rather than called after it, so a failed save does not report success
    // to the parent.
    save: (values) => save.mutate(values, { onSuccess }),
  })

  // Replaces the name and code whatever was typed before. The grade stays as it is, since the
  // preset's grade is not taken over.
  function fillFrom({ nama_mapel, kode_mapel }: MapelPreset) {
    // Values set from code count as neither changed nor checked by default. These options make the
    // fill behave like typing, so old errors under the two fields are judged again at once.
    const typed = { shouldDirty: true, shouldValidate: true }
    form.setValue('nama_mapel', nama_mapel, typed)
    // A preset without a code empties the field, so that the code of an earlier choice does not
    // stay with the new name.
    form.setValue('kode_mapel', kode_mapel || '', typed)
    toast.success(`Autofill berhasil untuk mapel: ${nama_mapel}`)
  }

  return (
    <FormModal
      title={mode === 'create' ? 'Tambah Mata Pelajaran' : 'Data Mata Pelajaran'}
      size="lg"
      form={form}
      record={mapel}
      name="Data mata pelajaran"
      save={save}
      submitText={mode === 'create' ? 'Buat Mapel Baru' : undefined}
      cancelText="Batalkan"
      onClose={onCancel}
    >
      <FormSection title="Informasi Mata Pelajaran">
        {mode === 'create' && <PresetPicker onPick={fillFrom} />}
        <TextField
          form={form}
          name="nama_mapel"
          label={mode === 'view' ? 'Nama Mapel' : 'Nama Mata Pelajaran'}
          required
          wide
          placeholder="Entry Nama Mata Pelajaran..."
        />
        <Field form={form} name="kode_mapel" label="Kode Mapel" hint="Kapital: MTK/IPA">
          {(control) => (
            <AppInput
              {...control}
              placeholder="Entry Kode..."
              autoCapitalize="characters"
              onChange={({ target }) => control.onChange(target.value.toUpperCase())}
            />
          )}
        </Field>
        <SelectField
          form={form}
          name="tingkat"
          label="Tingkat"
          placeholder="Pilih Tingkat"
          options={[{ value: null, label: 'Semua Tingkat' }, ...grades]}
        />
      </FormSection>
    </FormModal>
  )
}

/** Name and code from the platform's catalogue. Without one, the form is filled by hand. */
function PresetPicker({ onPick }: { onPick: (preset: MapelPreset) => void }) {
  const school = useJenjang()
  const { data } = useQuery(presetQueries.mapel(school.jenjang))
  // Kept outside the form: the id of the preset is not saved with the subject, and later edits to
  // the name or code leave the choice standing.
  const [chosen, choose] = useState('')
  // While the catalogue is loading, or when it could not be read, the list is taken as empty. The
  // picker then stays away without an error, and the rest of the form works as usual.
  const presets = offeredPresets(data ?? [], school)
  if (!presets.length) return null
  return (
    <div className="col-span-full rounded-md bg-sunken px-3 pt-2 pb-3">
      <FieldFrame
        label="🚀 Preset Mata Pelajaran (Autofill Cepat)"
        hint="* Memilih salah satu preset akan mengisi otomatis nama dan kode mata pelajaran."
      >
        <SearchableSelect
          placeholder="— Pilih Preset Mata Pelajaran —"
          searchPlaceholder="Ketik nama mata pelajaran..."
          emptyMessage="Tidak ditemukan."
          options={presets.map(({ id, nama_mapel, kode_mapel, category }) => ({
            value: id,
            label: `${nama_mapel} (${kode_mapel} · ${category})`,
          }))}
          value={chosen}
          onValueChange={(id) => {
            choose(id)
            const preset = presets.find((one) => one.id === id)
            // An id that matches no offered preset changes the choice but leaves the form alone.
            if (preset) onPick(preset)
          }}
        />
      </FieldFrame>
    </div>
  )
}
