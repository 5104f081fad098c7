/*
 * Creates a violation for one student or edits an existing one, depending on whether a record is
 * passed. It adds a student field to the shared violation fields, and that field is locked while
 * editing, so a record cannot move to another student.
 */
import { z } from 'zod'

import { allPages } from '@/core/lists'
import { inList } from '@/core/records'
import { StudentField } from '@/pickers/StudentField'
import type { ViolationRecord } from '@/student-affairs/rules'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { getPelanggaran } from './api'
import { blankViolation, ViolationFields, violationSchema } from './ViolationFields'
import { useSaveViolation } from './writes'

/**
 * The shared schema allows an empty student. This form has no separate list to check, so the field
 * itself must be required.
 */
const schema = violationSchema('Kategori perilaku wajib dipilih', 'Bobot poin minimal 0').extend({
  siswa_id: z.string().min(1, 'Siswa wajib dipilih'),
})

export default function ViolationForm({ record, onClose }: { record?: ViolationRecord; onClose: () => void }) {
  const save = useSaveViolation(record?.id)
  // For a second look at the record, `readAgain` searches all pages of that student's violations,
  // since the record may lie beyond the first page.
  const form = useRecordForm({
    schema,
    blank: blankViolation(),
    record,
    readAgain: inList(() => allPages((paging) => getPelanggaran({ siswa_id: record?.siswa_id, ...paging }))),
    // Closes only on success, so after a failure the entered values are still there.
    save: (values) => save.mutate(values, { onSuccess: onClose }),
  })
  return (
    <FormModal
      title={record ? 'Edit Catatan Pelanggaran' : 'Tambah Catatan Pelanggaran'}
      size="xl"
      form={form}
      save={save}
      failed="Gagal menyimpan catatan pelanggaran"
      onClose={onClose}
    >
      <StudentField form={form} name="siswa_id" student={record?.Siswa} disabled={!!record} />
      <ViolationFields form={form} typeLabel="Kategori Perilaku" />
    </FormModal>
  )
}
