import { useWatch } from 'react-hook-form'
import { z } from 'zod'

import { taughtBy, type KbmSessionView } from '@/attendance/lesson/rules'
import { formatPukul } from '@/core/dates'
import { GuruSelect } from '@/pickers/selects'
import { SelectField } from '@/ui/form/Choice'
import { Field, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { getTeacherKbmStatusBadge } from './badges'
import { useChangeTeacherStatus } from './writes'

const statuses = ['HADIR', 'TERLAMBAT', 'IZIN', 'SAKIT', 'DINAS_LUAR', 'PENUGASAN', 'INVAL', 'ALPA'].map((value) => ({
  value,
  label: getTeacherKbmStatusBadge(value).titleCaseLabel,
}))

const schema = z
  .object({ status: z.string().min(1, 'Status wajib dipilih'), guru_inval_id: z.string(), catatan: z.string().trim() })
  .refine(({ status, guru_inval_id }) => status !== 'INVAL' || guru_inval_id, {
    path: ['guru_inval_id'],
    message: 'Guru pengganti wajib dipilih',
  })

/** Says where a lesson's teacher is, and who stands in. */
export default function TeacherStatusForm({ item, onClose }: { item: KbmSessionView; onClose: () => void }) {
  const save = useChangeTeacherStatus(item)
  const before = item.guru_pelaksana_id ?? ''
  const form = useRecordForm({
    schema,
    blank: { status: '', guru_inval_id: before, catatan: '' },
    save: ({ status, guru_inval_id, catatan }) => {
      const isNew = !!before && guru_inval_id !== before
      // Spreading `false` adds nothing. With 'guru-piket' before and after, `SAKIT` without a note
      // sends the status alone; clearing the field sends `guru_inval_id: null`, as an empty string
      // here means nobody.
      const standIn = (status === 'INVAL' || isNew) && { guru_inval_id: guru_inval_id || null }
      save.mutate({ status, ...standIn, ...(catatan && { catatan }) }, { onSuccess: onClose })
    },
  })
  // Watched so that choosing `INVAL` redraws the form: the teacher field then appears, or turns
  // required and loses its `clearable` prop.
  const isReplaced = useWatch({ control: form.control, name: 'status' }) === 'INVAL'
  return (
    <FormModal
      title="Ubah Status Guru"
      size="md"
      form={form}
      save={save}
      submitText="Simpan"
      failed="Gagal mengubah status guru"
      onClose={onClose}
    >
      <p className="col-span-full text-muted">
        {taughtBy(item)} · {item.kelas_nama} · {formatPukul(item.jam_mulai)}
      </p>
      <SelectField
        form={form}
        name="status"
        label="Status"
        placeholder="Pilih status"
        options={statuses}
        required
        wide
      />
      {(isReplaced || !!before) && (
        <Field form={form} name="guru_inval_id" label="Guru Pengganti" required={isReplaced || undefined} wide>
          {(control) => (
            <GuruSelect
              {...control}
              {...(!isReplaced && { clearable: true, placeholder: 'Tanpa pengganti' })}
              onValueChange={control.onChange}
            />
          )}
        </Field>
      )}
      <TextField form={form} name="catatan" label="Catatan" wide />
    </FormModal>
  )
}
