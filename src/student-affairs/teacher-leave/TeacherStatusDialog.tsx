/*
 * Records why a teacher misses a lesson and who stands in, starting from what the lesson already
 * says. Names and time for display come from monitorRowOf, while the starting values are read from
 * the lesson itself. Saving sends the typed values with the teacher's id and closes the dialog on
 * success.
 */
import { z } from 'zod'

import type { KbmSessionView } from '@/attendance/lesson/rules'
import { GuruSelect } from '@/pickers/selects'
import { Facts } from '@/ui/cards/Facts'
import { SelectField } from '@/ui/form/Choice'
import { Field, TextareaField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { monitorRowOf } from './rules'
import { useSetTeacherStatus } from './writes'

/**
 * An empty substitute passes, which is how the cleared picker is saved. The note loses its outer
 * spaces here.
 */
const schema = z.object({ status: z.string(), guru_inval_id: z.string(), catatan: z.string().trim() })

const statuses = [
  { value: 'IZIN', label: 'Izin' },
  { value: 'SAKIT', label: 'Sakit' },
  { value: 'PENUGASAN', label: 'Penugasan' },
]

/** Why a teacher is not in his lesson, and who takes it. */
export function TeacherStatusDialog({ session, onClose }: { session: KbmSessionView; onClose: () => void }) {
  const { kelas, mapel, guru, guruId, time } = monitorRowOf(session)
  // A dash in place of a class name is turned into an empty string, so the hook does not receive
  // the dash as a name.
  const save = useSetTeacherStatus(session, session.kelas_nama === '-' ? '' : kelas)
  // A status that the list does not offer, such as HADIR, or none at all starts as IZIN. SAKIT
  // stays SAKIT.
  const status = statuses.find(({ value }) => value === session.guru_status)?.value ?? 'IZIN'
  const form = useRecordForm({
    schema,
    blank: { status, guru_inval_id: session.guru_pelaksana_id ?? '', catatan: session.session.guru_catatan ?? '' },
    save: (values) => save.mutate({ guruId, ...values }, { onSuccess: onClose }),
  })
  return (
    <FormModal
      title="Ubah Status KBM"
      size="lg"
      form={form}
      save={save}
      failed="Gagal memperbarui status KBM."
      onClose={onClose}
    >
      <Facts facts={{ Sesi: `${kelas} • ${mapel} • ${time}`, 'Guru Pengajar': guru }} />
      <SelectField form={form} name="status" label="Status Guru" options={statuses} wide />
      <Field form={form} name="guru_inval_id" label="Guru Pengganti (Inval)" wide>
        {(control) => (
          <GuruSelect {...control} clearable placeholder="Tanpa pengganti" onValueChange={control.onChange} />
        )}
      </Field>
      <TextareaField form={form} name="catatan" label="Catatan" rows={2} />
    </FormModal>
  )
}
