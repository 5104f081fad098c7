/*
 * Collects students and one set of violation fields, then records that violation for every student
 * listed. The students live in component state, while type, points, date, note and status live in
 * the form, and the two are joined only when saving. The answer lists who was recorded and who was
 * not. A full success closes the dialog, and a partial one shortens the list to those still
 * missing so that the same button can try again.
 */
import { X } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { SmartStudentPicker } from '@/pickers/SmartStudentPicker'
import type { StudentBrief } from '@/student-affairs/rules'
import { IconButton } from '@/ui/controls/AppButton'
import { SimpleFormField } from '@/ui/controls/FieldFrame'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'
import { StudentIdentityChip } from '@/ui/people/StudentIdentityChip'

import { blankViolation, ViolationFields, violationSchema } from './ViolationFields'
import { useRecordViolations } from './writes'

type Props = { onClose: () => void; onSuccess?: () => void }
type Student = StudentBrief & { id: string }

const schema = violationSchema('Jenis pelanggaran wajib dipilih', 'Poin minimal 0')

const modes = [
  { id: 'single', label: 'Satu Siswa' },
  { id: 'bulk', label: 'Masal' },
] as const

/** Records one violation, for one student or for a list of them. */
export default function CatatPelanggaranModal({ onClose, onSuccess }: Props) {
  const [mode, setMode] = useState<'single' | 'bulk'>('single')
  // Each tab has its own list, so switching tabs neither mixes nor loses what was picked. In the
  // single tab the picker is rendered only while the list is empty.
  const [chosen, choose] = useState<Record<typeof mode, Student[]>>({ single: [], bulk: [] })
  const students = chosen[mode]
  // Runs `next` twice, once on the latest state and once on the rendered list to mirror the ids
  // into the form, so `next` must be free of side effects.
  function change(next: (listed: Student[]) => Student[]) {
    choose((before) => ({ ...before, [mode]: next(before[mode]) }))
    // A long list is work, too: the form asks before it is closed.
    form.setValue('siswa_id', String(next(students).map(({ id }) => id)), { shouldDirty: true })
  }
  const save = useRecordViolations()
  const form = useRecordForm({
    schema,
    blank: blankViolation(),
    // The form's `siswa_id` is dropped because it is only the joined mirror, such as "a,b" for two
    // students. The ids to save come from the list itself.
    save: ({ siswa_id: _none, ...violation }) => {
      // The schema accepts an empty `siswa_id`, so this check alone keeps an empty list from being
      // sent.
      if (!students.length)
        return toast.error(
          mode === 'bulk' ? 'Tambahkan minimal 1 siswa ke dalam daftar masal' : 'Pilih 1 siswa yang melanggar',
        )
      return save.mutate({ ...violation, students: students.map(({ id }) => id) }, { onSuccess: finish })
    },
  })

  // With A and B listed and only A recorded, the list becomes [B] and the dialog stays open.
  // Toast, `onSuccess` and closing happen only when nobody failed.
  function finish({ done, failed }: NonNullable<typeof save.data>) {
    // Whoever stayed on the list would be recorded twice by the next try.
    if (failed.length) return change((listed) => listed.filter(({ id }) => !done.includes(id)))
    toast.success(
      mode === 'bulk'
        ? `⚡ Berhasil mencatat pelanggaran masal untuk ${done.length} siswa!`
        : '⚡ Pelanggaran siswa berhasil dicatat!',
    )
    onSuccess?.()
    onClose()
  }
  const { done = [], failed = [] } = save.data ?? {}
  return (
    <FormModal
      title="Catat Pelanggaran"
      size="xl"
      form={form}
      save={save}
      failed="Gagal menyimpan catatan pelanggaran"
      onClose={onClose}
    >
      {failed[0] && (
        <AppAlert variant="destructive" className="col-span-full">
          {failed[0].reason} {done.length > 0 && `${done.length} siswa sudah tercatat; yang tersisa di daftar belum.`}
        </AppAlert>
      )}
      <div className="col-span-full grid grid-cols-1 gap-2">
        <TabSwitcher aria-label="Jumlah siswa" options={modes} activeTab={mode} onChange={setMode} />
        {(mode === 'bulk' || !students.length) && (
          <SimpleFormField label="Siswa">
            <SmartStudentPicker
              onSelect={(student) => change((listed) => [...listed.filter(({ id }) => id !== student.id), student])}
            />
          </SimpleFormField>
        )}
        {students.map(({ id, foto, nama_siswa, nis, Kelas }) => (
          <div key={id} className="flex items-center justify-between gap-2 rounded-md bg-sunken px-3 py-1.5">
            <StudentIdentityChip foto={foto} nama={nama_siswa} nis={nis} kelas={Kelas?.nama_kelas} />
            <IconButton
              small
              label={`Keluarkan ${nama_siswa}`}
              icon={X}
              isOnce
              onClick={() => change((listed) => listed.filter((one) => one.id !== id))}
            />
          </div>
        ))}
      </div>
      <ViolationFields form={form} typeLabel="Jenis Pelanggaran" />
    </FormModal>
  )
}
