/*
 * Collects one student, an optional title and a leader flag, then adds that student as a class
 * officer. The class is not asked for: picking a student copies his `kelas_id` into the form, and
 * the schema checks the pair before the write starts.
 */
import { z } from 'zod'

import { StudentField } from '@/pickers/StudentField'
import { SwitchField } from '@/ui/form/Choice'
import { TextField } from '@/ui/form/Field'
import { FormModal, FormSection, useRecordForm } from '@/ui/form/FormModal'

import { useAddOfficer } from './writes'

/**
 * The cross-field rule passes while no student is picked, because `min(1)` already reports that. A
 * picked student with an empty `kelas_id` fails it, and the message lands on `siswa_id`, since the
 * class has no field here.
 */
const schema = z
  .object({
    siswa_id: z.string().min(1, 'Siswa wajib dipilih'),
    kelas_id: z.string(),
    custom_title: z.string().trim(),
    is_leader: z.boolean(),
  })
  .refine(({ siswa_id, kelas_id }) => !siswa_id || kelas_id, {
    path: ['siswa_id'],
    message: 'Siswa ini belum memiliki kelas',
  })

export default function PetugasForm({ onClose }: { onClose: () => void }) {
  const save = useAddOfficer()
  const form = useRecordForm({
    schema,
    blank: { siswa_id: '', kelas_id: '', custom_title: '', is_leader: false },
    // Closes on success only, so a failed write leaves the entries on screen.
    save: (values) => save.mutate(values, { onSuccess: onClose }),
  })
  return (
    <FormModal title="Tambah Petugas Kelas" size="lg" form={form} save={save} onClose={onClose}>
      <FormSection title="Siswa yang Bertugas">
        <StudentField
          form={form}
          name="siswa_id"
          onChange={(siswa) => form.setValue('kelas_id', siswa?.kelas_id ?? '')}
        />
        <TextField form={form} name="custom_title" label="Jabatan" placeholder="Sekretaris" />
        <SwitchField form={form} name="is_leader" label="Ketua kelas" />
      </FormSection>
    </FormModal>
  )
}
