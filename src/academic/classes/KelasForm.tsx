import { useQuery } from '@tanstack/react-query'
import { z } from 'zod'

import { jurusanLabel } from '@/academic/majors/rules'
import { useJenjang } from '@/academic/state'
import { Badge } from '@/ui/feedback/Badge'
import { SelectField, SwitchField } from '@/ui/form/Choice'
import { Field, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'
import { JurusanSelect } from '@/ui/select/pickers'

import { kelasQueries } from './queries'
import { useSaveKelas } from './writes'

type Props = {
  mode?: 'create' | 'edit' | 'view'
  /** The class to change or show. */
  kelasId?: string
  initialTingkat?: number
  onClose: () => void
}

const schema = z.object({
  nama_kelas: z.string().trim().min(1, 'Nama kelas wajib diisi'),
  tingkat: z.number().min(1, 'Tingkat minimal 1').max(13, 'Tingkat maksimal 13'),
  jurusan_id: z.string().nullable(),
  device_id: z.string(),
  is_active: z.boolean(),
})

const blank = { nama_kelas: '', jurusan_id: null, device_id: '', is_active: true }

export default function KelasForm({ mode = 'create', kelasId, initialTingkat, onClose }: Props) {
  const { tingkatOptions, hasMajors } = useJenjang()
  const kelas = useQuery(kelasQueries.detail(kelasId))
  const save = useSaveKelas(kelasId)
  const form = useRecordForm({
    schema,
    blank: { ...blank, tingkat: initialTingkat ?? tingkatOptions[0]?.value ?? 1 },
    mode,
    record: kelas.data,
    save: ({ device_id, ...values }) =>
      save.mutate({ ...values, ...(device_id && { device_id }) }, { onSuccess: onClose }),
  })

  return (
    <FormModal
      title="Informasi Kelas"
      form={form}
      record={kelas}
      save={save}
      submitText={mode === 'create' ? 'Buat Kelas Baru' : undefined}
      onClose={onClose}
    >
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
          {(control) => <JurusanSelect {...control} placeholder="Pilih Jurusan" />}
        </Field>
      )}
      <SwitchField
        form={form}
        name="is_active"
        label={mode === 'view' ? 'Status Keaktifan' : 'Status Keaktifan Kelas'}
        hint="Nonaktifkan kelas untuk menyembunyikannya dari dropdown operasional absensi tahun ajaran baru."
        show={(isActive: boolean) => (isActive ? <Badge variant="success">Aktif</Badge> : <Badge>Nonaktif</Badge>)}
      />
    </FormModal>
  )
}
