/*
 * Asks for the details of a calendar preset, to add one or change one. `useRecordForm` joins the
 * checks, the starting values and the saving, and `FormModal` draws the frame around the fields.
 * Their names must match the keys of the schema and of `blank`.
 */
import { z } from 'zod'

import { jenjangList } from '@/academic/rules'
import { inList } from '@/core/records'
import { kurikulumApi } from '@/curriculum/api'
import { SelectField } from '@/ui/form/Choice'
import { TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { kindChoices, type CalendarEventKind, type CalendarPreset } from './rules'
import { useSavePreset } from './writes'

/**
 * A title of one letter is refused. For `jenis` the check only asks that something is chosen; the
 * type itself is known to the compiler alone.
 */
const schema = z.object({
  judul: z.string().min(2, 'Judul event minimal 2 karakter'),
  jenis: z.custom<CalendarEventKind>(Boolean, 'Jenis event wajib dipilih'),
  jenjang: z.string(),
  keterangan: z.string(),
})

/**
 * `ALL` has to stay among `levels`, or the select would start on a value it does not offer.
 */
const blank = { jenjang: 'ALL', judul: '', jenis: 'KEGIATAN' as CalendarEventKind, keterangan: '' }

const levels = ['ALL', ...jenjangList].map((value) => ({ value, label: value }))

type Props = {
  /** The preset to change; without one, a new one is added. */
  preset?: CalendarPreset
  onClose: () => void
}

export default function CalendarPresetModal({ preset, onClose }: Props) {
  const save = useSavePreset(preset?.id)
  const form = useRecordForm({
    schema,
    blank,
    record: preset,
    readAgain: inList(() => kurikulumApi.getCalendarPresets()),
    // The window closes only after success, so a failed save leaves the typed values in place.
    save: (values) => save.mutate(values, { onSuccess: onClose }),
  })
  return (
    <FormModal
      title={preset ? 'Edit Preset Kalender' : 'Tambah Preset Kalender'}
      size="lg"
      form={form}
      save={save}
      failed="Gagal menyimpan preset"
      submitText="Simpan Preset"
      onClose={onClose}
    >
      <TextField
        form={form}
        name="judul"
        label="Nama Agenda / Event"
        required
        wide
        placeholder="cth. Hari Guru Nasional"
      />
      <SelectField form={form} name="jenis" label="Kategori Agenda" required options={kindChoices} />
      <SelectField form={form} name="jenjang" label="Jenjang Sasaran" options={levels} />
      <TextareaField form={form} name="keterangan" label="Keterangan" rows={3} placeholder="Informasi tambahan..." />
    </FormModal>
  )
}
