/*
 * Schedules a summons of parents or changes one already scheduled. A `record` means an edit, while
 * `start` only prefills a new summons, for instance from an earlier one. The form has its own
 * names for time and place, so `shown` translates the record into fields and `save` translates
 * them back.
 */
import { z } from 'zod'

import { getTenantToday } from '@/core/time'
import { StudentField } from '@/pickers/StudentField'
import { bpbkApi } from '@/student-affairs/counselling/api'
import type { Pemanggilan } from '@/student-affairs/counselling/rules'
import { DateField, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { useSaveSummons } from './writes'

type Props = {
  /** The summons to change. */
  record?: Pemanggilan
  /** What a new one begins with. */
  start?: Partial<Pick<Pemanggilan, 'siswa_id' | 'Siswa' | 'alasan' | 'kasus_bk_id'>>
  onClose: () => void
}

const schema = z.object({
  siswa_id: z.string().min(1, 'Siswa wajib dipilih'),
  alasan: z.string().trim().min(3, 'Alasan pemanggilan minimal 3 karakter'),
  tanggal_pemanggilan: z.string().min(1, 'Tanggal pemanggilan wajib diisi'),
  jam_pemanggilan: z.string(),
  ruangan: z.string().trim(),
})

export default function PemanggilanForm({ record, start, onClose }: Props) {
  const save = useSaveSummons(record?.id, 'Jadwal pemanggilan berhasil disimpan')
  // Only student and reason are taken from `start`. The day begins at today by the school's clock,
  // and time and place begin empty, so a repeated summons does not inherit an old appointment.
  const form = useRecordForm({
    schema,
    blank: {
      siswa_id: start?.siswa_id ?? '',
      alasan: start?.alasan ?? '',
      tanggal_pemanggilan: getTenantToday(),
      jam_pemanggilan: '',
      ruangan: '',
    },
    record,
    readAgain: bpbkApi.find('summons', record?.siswa_id),
    // The stored date passes through the school's time zone: a moment late on one day by UTC may
    // already be the next day there.
    shown: (summons) => ({
      tanggal_pemanggilan: getTenantToday(new Date(summons.tanggal_pemanggilan)),
      jam_pemanggilan: summons.waktu_pertemuan,
      ruangan: summons.tempat_pertemuan,
    }),
    // Only a new summons gets BARU; an edit sends no status and so does not reset one already
    // sent. An empty time or place goes out as null, and the counselling case is added only when
    // `start` brings one.
    save: ({ jam_pemanggilan, ruangan, ...summons }) =>
      save.mutate(
        {
          ...summons,
          ...(!record && { status: 'BARU' }),
          waktu_pertemuan: jam_pemanggilan || null,
          tempat_pertemuan: ruangan || null,
          ...(start?.kasus_bk_id && { kasus_bk_id: start.kasus_bk_id }),
        },
        { onSuccess: onClose },
      ),
  })
  // The student is locked once the record or the start names one, so an existing summons cannot be
  // moved to somebody else here.
  return (
    <FormModal
      title={record ? 'Edit Jadwal & Alasan' : 'Jadwalkan Pemanggilan Orang Tua'}
      size="xl"
      form={form}
      save={save}
      onClose={onClose}
    >
      <StudentField
        form={form}
        name="siswa_id"
        student={(record ?? start)?.Siswa}
        disabled={!!(record ?? start)?.siswa_id}
      />
      <TextareaField form={form} name="alasan" label="Alasan Pemanggilan" required />
      <DateField form={form} name="tanggal_pemanggilan" label="Tanggal Pertemuan" required />
      <TextField form={form} name="jam_pemanggilan" label="Jam" type="time" />
      <TextField form={form} name="ruangan" label="Tempat" placeholder="Ruang BK" wide />
    </FormModal>
  )
}
