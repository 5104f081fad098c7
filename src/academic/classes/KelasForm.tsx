/*
 * Creates, edits or shows one class in a dialog. The mode decides where the values come from: a
 * new class starts from `blank` and perhaps a given grade, the other modes from the class read by
 * its id. `useRecordForm` holds the values and checks them against the schema, and its `save`
 * hands them to the mutation, whose success calls `onSuccess`. Switching off an active class has
 * to pass `mayClose` first.
 */
import { useQuery } from '@tanstack/react-query'
import { z } from 'zod'

import { jurusanLabel } from '@/academic/majors/rules'
import { useJenjang } from '@/academic/state'
import { JurusanSelect } from '@/pickers/selects'
import { ActiveState } from '@/ui/controls/ActiveState'
import { SelectField, SwitchField } from '@/ui/form/Choice'
import { Field, TextField } from '@/ui/form/Field'
import { FormModal, FormSection, useRecordForm, type FormMode } from '@/ui/form/FormModal'

import { kelasApi } from './api'
import { mayClose } from './kelasActions'
import { kelasQueries } from './queries'
import { useSaveKelas } from './writes'

type Props = {
  mode?: FormMode
  /** The class to change or show. */
  kelasId?: string
  /** The grade that a new class starts with. */
  initialTingkat?: number
  onSuccess: () => void
  onCancel: () => void
}

/**
 * The name is trimmed before its length is checked, so a name of spaces is refused. An empty
 * `jurusan_id` is valid and means no major.
 */
const schema = z.object({
  nama_kelas: z.string().trim().min(1, 'Nama kelas wajib diisi'),
  tingkat: z.number().min(1, 'Tingkat minimal 1').max(13, 'Tingkat maksimal 13'),
  jurusan_id: z.string(),
  device_id: z.string(),
  is_active: z.boolean(),
})

/**
 * Grade 0 stands for "not chosen yet". It would fail the schema's minimum of 1, and `shown` below
 * puts a real grade in its place.
 */
const blank = { nama_kelas: '', tingkat: 0, jurusan_id: '', device_id: '', is_active: true }

const titles = { create: 'Tambah Kelas', edit: 'Edit Kelas', view: 'Detail Kelas' }

/** A dialog of its own. */
export default function KelasForm(props: Props) {
  const { mode = 'create', kelasId, initialTingkat, onSuccess, onCancel } = props
  const { tingkatOptions, hasMajors } = useJenjang()
  const kelas = useQuery(kelasQueries.detail(kelasId))
  // Only edit mode passes an id on; a `kelasId` given in another mode does not reach the mutation.
  const save = useSaveKelas(mode === 'edit' ? kelasId : undefined)
  // The school's level, and with it the first grade, may become known only after the form has opened.
  const firstTingkat = tingkatOptions[0]?.value ?? 10
  const form = useRecordForm({
    schema,
    blank,
    mode,
    record: mode === 'create' ? { tingkat: initialTingkat } : kelas.data,
    readAgain: kelasApi.detail,
    // Worked out from the current options rather than fixed in `blank`, so a grade that becomes
    // known late still appears. With grade 0 and options starting at 7 the form shows 7; without
    // options it shows 10.
    shown: ({ tingkat }) => ({ tingkat: tingkat || firstTingkat }),
    save: ({ device_id, ...values }) => {
      // Asked only when the stored class is active and the new value is not. A refusal returns
      // before the mutation, so nothing is saved and the dialog stays open.
      if (kelas.data?.is_active && !values.is_active && !mayClose(kelas.data)) return
      // An empty `device_id` is left out of the request altogether, since spreading an empty
      // string adds no key. The form has no field for it.
      save.mutate({ ...values, ...(device_id && { device_id }) }, { onSuccess })
    },
  })

  return (
    <FormModal
      title={titles[mode]}
      form={form}
      record={kelas}
      name="Data kelas"
      save={save}
      submitText={mode === 'create' ? 'Buat Kelas Baru' : undefined}
      cancelText="Batalkan"
      onClose={onCancel}
    >
      <FormSection title="Informasi Kelas">
        <TextField
          form={form}
          name="nama_kelas"
          label="Nama Kelas"
          required
          wide
          hint="Contoh: X IPA 1"
          placeholder="Entry Nama Kelas..."
        />
        <SelectField
          form={form}
          name="tingkat"
          label="Tingkat"
          required
          placeholder="Pilih Tingkat"
          options={tingkatOptions}
        />
        {hasMajors && (
          <Field
            form={form}
            name="jurusan_id"
            label="Jurusan"
            required
            show={() => kelas.data?.Jurusan && jurusanLabel(kelas.data.Jurusan)}
          >
            {(control) => <JurusanSelect {...control} clearable placeholder="Pilih Jurusan" />}
          </Field>
        )}
        <SwitchField
          form={form}
          name="is_active"
          label={mode === 'view' ? 'Status Keaktifan' : 'Status Keaktifan Kelas'}
          hint="Nonaktifkan kelas untuk menyembunyikannya dari dropdown operasional absensi tahun ajaran baru."
          show={(isActive: boolean) => <ActiveState isActive={isActive} />}
        />
      </FormSection>
    </FormModal>
  )
}
