/*
 * Holds the form that adds a single teaching assignment, for one teacher or shared among several
 * through units. The schema checks the entries as the form keeps them, with '' for nothing chosen;
 * save then turns them into what the server is sent, with null for a target that does not apply.
 * Sharing edits isShared and units in the same form state, so its entries are checked and sent
 * together with the rest.
 */
import { useQuery } from '@tanstack/react-query'
import { useController } from 'react-hook-form'
import { z } from 'zod'

import { guruQueries } from '@/teachers/queries'
import { Reading } from '@/ui/feedback/Feedback'
import { FormModal, useRecordForm, type RecordForm } from '@/ui/form/FormModal'

import { GuruMapelAssignmentSection } from './GuruMapelAssignmentSection'
import { newUnits } from './rules'
import { SharingSwitch, UnitPengajaranEditor } from './UnitPengajaranEditor'
import { areComplete, newUnit, type UnitEntry } from './units'
import { useCreateGuruMapel } from './writes'

/**
 * The checks across fields apply only where their switch is on: a target is asked for when the
 * scope is narrower than GLOBAL, and units when the assignment is shared. z.custom without a check
 * lets any value through, so areComplete is the sole test of the units.
 */
const schema = z
  .object({
    guru_id: z.string().min(1, 'Guru wajib dipilih'),
    mapel_id: z.string().min(1, 'Mata pelajaran wajib dipilih'),
    scope: z.enum(['GLOBAL', 'JURUSAN', 'KELAS']),
    jurusan_id: z.string(),
    kelas_id: z.string(),
    isShared: z.boolean(),
    units: z.custom<UnitEntry[]>(),
  })
  // Without its target, a narrower assignment would hold for the whole school.
  .refine(({ scope, jurusan_id }) => scope !== 'JURUSAN' || jurusan_id, {
    path: ['jurusan_id'],
    message: 'Pilih jurusan yang diajar',
  })
  .refine(({ scope, kelas_id }) => scope !== 'KELAS' || kelas_id, {
    path: ['kelas_id'],
    message: 'Pilih rombel atau kelas yang diajar',
  })
  .refine(({ isShared, units }) => !isShared || areComplete(units), {
    path: ['units'],
    message: 'Setiap unit kolaborasi wajib memiliki Nama Sub-Materi dan Guru Pengampu.',
  })

export type Assignment = z.infer<typeof schema>

/**
 * Made once, when the module loads, so the two starting units are the same objects at each
 * opening. Change them by making copies, as share does, not in place.
 */
const blank: Assignment = {
  guru_id: '',
  mapel_id: '',
  scope: 'GLOBAL',
  jurusan_id: '',
  kelas_id: '',
  isShared: false,
  units: [newUnit(1), newUnit(2)],
}

type Props = { onSuccess: () => void; onCancel: () => void }

/** A dialog of its own: one teacher, one subject. */
export default function GuruMapelForm({ onSuccess, onCancel }: Props) {
  const save = useCreateGuruMapel()
  const form = useRecordForm({
    schema,
    blank,
    // An id left over from an earlier choice is not sent: after picking a class and going back to
    // GLOBAL, kelas_id still holds it but null goes out. Units are added only when shared, since
    // spreading false adds nothing. The dialog closes on success alone, so a failed save leaves
    // the entries standing.
    save: ({ guru_id, mapel_id, scope, jurusan_id, kelas_id, isShared, units }) =>
      save.mutate(
        {
          guru_id,
          mapel_id,
          jurusan_id: scope === 'JURUSAN' ? jurusan_id : null,
          kelas_id: scope === 'KELAS' ? kelas_id : null,
          teaching_mode: isShared ? 'COLLABORATION' : 'SINGLE',
          ...(isShared && { units: newUnits(units) }),
        },
        { onSuccess },
      ),
  })
  return (
    <FormModal
      title="Tambah Penugasan Mengajar"
      size="4xl"
      form={form}
      save={save}
      failed="Gagal menyimpan"
      submitText="Simpan Penugasan"
      cancelText="Batalkan"
      onClose={onCancel}
    >
      <GuruMapelAssignmentSection form={form} />
      <Sharing form={form} />
    </FormModal>
  )
}

function Sharing({ form }: { form: RecordForm<Assignment> }) {
  const { field: shared } = useController({ control: form.control, name: 'isShared' })
  const { field: units } = useController({ control: form.control, name: 'units' })
  // Read as soon as the form opens, so the names may be there already when sharing is switched on.
  const staff = useQuery(guruQueries.whole({ limit: 100 }))
  const guru_id = form.watch('guru_id')

  function share(isOn: boolean) {
    shared.onChange(isOn)
    const [first, ...others] = units.value
    // The teacher chosen above becomes that of the first unit, unless it has one already; the
    // other units are left alone. Switching off keeps the units in the form, so switching on again
    // brings them back.
    if (isOn && first && !first.guru_id) units.onChange([{ ...first, guru_id }, ...others])
  }
  return (
    <div className="col-span-full grid gap-3">
      <SharingSwitch
        text="Aktifkan bila 1 mapel Dapodik diajar bersama beberapa guru sub-materi."
        label={shared.value ? 'Aktif' : 'Normal (Single)'}
        isOn={shared.value}
        onChange={share}
      />
      {shared.value && staff.isError && <Reading query={staff} name="Daftar guru" />}
      {shared.value && (
        <UnitPengajaranEditor
          units={units.value}
          guruOptions={staff.data ?? []}
          staff={staff}
          defaultGuruId={guru_id}
          onChange={units.onChange}
        />
      )}
    </div>
  )
}
