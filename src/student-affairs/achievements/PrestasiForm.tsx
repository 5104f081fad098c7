/*
 * Records a new achievement or edits a given one in a modal form. Choosing a type copies its
 * points, and its name while none is typed, into fields that stay editable. On submit the values
 * that passed the schema go to the save mutation, and the modal closes only once that has
 * succeeded.
 */
import { useQuery } from '@tanstack/react-query'
import { z } from 'zod'

import { allPages } from '@/core/lists'
import { dayOf, inList } from '@/core/records'
import { getTenantToday } from '@/core/time'
import { StudentField } from '@/pickers/StudentField'
import { pointsFrom } from '@/student-affairs/points'
import { kesiswaanQueries } from '@/student-affairs/queries'
import type { AchievementRecord } from '@/student-affairs/rules'
import { SelectField } from '@/ui/form/Choice'
import { DateField, Field, NumberField, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { getPrestasiSiswa } from './api'
import { ACHIEVEMENT_LEVELS, levelOf } from './rules'
import { useSaveAchievement } from './writes'

const tooFew = 'Poin prestasi minimal 1'

/**
 * Texts are trimmed before their length is checked, so a title of "  ab " counts as two characters
 * and is refused.
 */
const schema = z.object({
  siswa_id: z.string().min(1, 'Siswa wajib dipilih'),
  jenis_prestasi_id: z.string(),
  nama_prestasi: z.string().trim().min(3, 'Nama prestasi minimal 3 karakter'),
  tingkat_prestasi: z.string(),
  tanggal: z.string().min(1, 'Tanggal wajib diisi'),
  poin: pointsFrom(1, tooFew),
  keterangan: z.string().trim(),
})

export default function PrestasiForm({ record, onClose }: { record?: AchievementRecord; onClose: () => void }) {
  const types = useQuery(kesiswaanQueries.jenisPrestasi())
  // The id decides between the two writes: with one the record is updated, without one a new
  // record is created.
  const save = useSaveAchievement(record?.id)
  // An edited record is read again through all pages of its student's achievements, not by a
  // request for the one record.
  const form = useRecordForm({
    schema,
    blank: {
      siswa_id: '',
      jenis_prestasi_id: '',
      nama_prestasi: '',
      tingkat_prestasi: 'SEKOLAH',
      tanggal: getTenantToday(),
      poin: null as number | null,
      keterangan: '',
    },
    record,
    readAgain: inList(() => allPages((paging) => getPrestasiSiswa({ siswa_id: record?.siswa_id, ...paging }))),
    // A record without a level of its own opens with the one `levelOf` reads from its words, and
    // saving then writes that level into the record.
    shown: (record) => ({ tanggal: dayOf(record.tanggal), tingkat_prestasi: levelOf(record) }),
    // With the select left empty, null is sent if `before` had a type, and undefined if it had
    // none; JSON leaves an undefined key out.
    save: (values, before) => {
      // The type need not be told with the record: only one that was seen is taken away.
      const jenis_prestasi_id = values.jenis_prestasi_id || (before?.jenis_prestasi_id ? null : undefined)
      save.mutate({ ...values, jenis_prestasi_id }, { onSuccess: onClose })
    },
  })

  /** A type proposes its points, and its name while none is typed. */
  function adopt(id: string) {
    const type = types.data?.find((one) => one.id === id)
    // An id that is not among the loaded types, such as an empty one, leaves points and name as
    // they are.
    if (!type) return
    // Points are replaced at each choice, even those typed by hand.
    form.setValue('poin', type.poin, { shouldDirty: true })
    // A name filled in by a first type counts as typed: choosing a second type changes the points
    // but keeps the first name.
    if (!form.getValues('nama_prestasi')) form.setValue('nama_prestasi', type.nama_prestasi, { shouldDirty: true })
  }
  return (
    <FormModal title={record ? 'Edit Prestasi' : 'Catat Prestasi Siswa'} form={form} save={save} onClose={onClose}>
      <StudentField form={form} name="siswa_id" student={record?.Siswa} />
      <Field form={form} name="jenis_prestasi_id" label="Jenis Prestasi">
        {(control) => (
          <SearchableSelect
            {...control}
            clearable
            placeholder="Pilih jenis prestasi"
            emptyMessage="Tidak ditemukan."
            options={types.data?.map(({ id, nama_prestasi, poin }) => ({
              value: id,
              label: `${nama_prestasi} - [${poin} Poin]`,
            }))}
            isLoading={types.isLoading}
            isError={types.isError}
            refetch={types.refetch}
            onValueChange={(id: string) => {
              // This handler stands after the spread and so replaces the control's own; without
              // this call the chosen id would never reach the form.
              control.onChange(id)
              adopt(id)
            }}
          />
        )}
      </Field>
      <SelectField form={form} name="tingkat_prestasi" label="Tingkat" options={ACHIEVEMENT_LEVELS.slice(1)} />
      <TextField form={form} name="nama_prestasi" label="Nama Prestasi & Penghargaan" required wide />
      <DateField form={form} name="tanggal" label="Tanggal" required />
      <NumberField form={form} name="poin" label="Poin Reward" required min={1} inputMode="numeric" />
      <TextareaField form={form} name="keterangan" label="Keterangan & Penyelenggara" />
    </FormModal>
  )
}
