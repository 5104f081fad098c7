/*
 * Records how a summons ended: whether the parents attended and what was agreed. The form starts
 * from the existing summons, shows its facts above the fields and saves only the status and the
 * minutes under the same id.
 */
import { z } from 'zod'

import { formatTanggal } from '@/core/dates'
import { bpbkApi } from '@/student-affairs/counselling/api'
import type { Pemanggilan } from '@/student-affairs/counselling/rules'
import { Facts } from '@/ui/cards/Facts'
import { SelectField } from '@/ui/form/Choice'
import { TextareaField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { useSaveSummons } from './writes'

/**
 * Only the two outcomes can be saved, so storing this form always moves a waiting summons out of
 * its waiting state. The minutes may stay empty.
 */
const schema = z.object({ status: z.enum(['HADIR', 'TIDAK_HADIR']), keterangan_pertemuan: z.string().trim() })

const outcomes = [
  { value: 'HADIR', label: 'Hadir' },
  { value: 'TIDAK_HADIR', label: 'Tidak hadir' },
]

/** Whether the parents came, and the minutes of the meeting. */
export default function OutcomeForm({ record, onClose }: { record: Pemanggilan; onClose: () => void }) {
  const save = useSaveSummons(record.id, 'Berita acara berhasil disimpan')
  const form = useRecordForm({
    schema,
    blank: { status: 'HADIR', keterangan_pertemuan: '' },
    record,
    readAgain: bpbkApi.find('summons', record.siswa_id),
    // A summons still at BARU or DIKIRIM has no outcome yet, and neither value is among the
    // choices, so the form proposes HADIR. A stored TIDAK_HADIR is kept.
    shown: ({ status }) => ({ status: status === 'TIDAK_HADIR' ? status : 'HADIR' }),
    save: (outcome) => save.mutate(outcome, { onSuccess: onClose }),
  })
  return (
    <FormModal title="Berita Acara Pertemuan" size="xl" form={form} save={save} submitText="Simpan" onClose={onClose}>
      <Facts
        facts={{
          Siswa: record.Siswa?.nama_siswa,
          Tanggal: formatTanggal(record.tanggal_pemanggilan),
          Alasan: record.alasan,
        }}
      />
      <SelectField form={form} name="status" label="Kehadiran Orang Tua" options={outcomes} wide />
      <TextareaField form={form} name="keterangan_pertemuan" label="Hasil dan Kesepakatan" rows={6} />
    </FormModal>
  )
}
