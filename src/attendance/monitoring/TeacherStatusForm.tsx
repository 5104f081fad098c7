import { useWatch } from 'react-hook-form'
import { z } from 'zod'

import type { KbmSessionView } from '@/attendance/lesson/rules'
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
  const form = useRecordForm({
    schema,
    blank: { status: '', guru_inval_id: item.guru_pelaksana_id ?? '', catatan: '' },
    save: ({ status, guru_inval_id, catatan }) =>
      save.mutate(
        { status, ...(status === 'INVAL' && { guru_inval_id }), ...(catatan && { catatan }) },
        { onSuccess: onClose },
      ),
  })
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
        {item.guru_pengganti_nama ?? item.guru_nama} · {item.kelas_nama} · {formatPukul(item.jam_mulai)}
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
      {isReplaced && (
        <Field form={form} name="guru_inval_id" label="Guru Pengganti" required wide>
          {(control) => <GuruSelect {...control} />}
        </Field>
      )}
      <TextField form={form} name="catatan" label="Catatan" wide />
    </FormModal>
  )
}
