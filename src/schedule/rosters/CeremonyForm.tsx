/*
 * Shows the dialog that adds or edits one flag ceremony, with its coach, substitute, class on
 * duty, theme and status. An entry opens it for editing, none for adding. The schema checks the
 * values, `save` turns empty choices into what the server is to keep or clear, and the roster's
 * mutation sends them. Choosing a substitute also moves the status, so these two fields have to be
 * kept in step.
 */
import { useState } from 'react'
import { z } from 'zod'

import { GuruSelect, KelasSelect } from '@/pickers/selects'
import { SelectField } from '@/ui/form/Choice'
import { DateField, Field, TextareaField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { pembinaUpacaraApi } from './api'
import { ceremonyStatuses, ceremonyStatusOf, type PembinaUpacara } from './ceremonies'
import type { CeremonyRoster } from './writes'

type Props = {
  entry?: PembinaUpacara
  period: { tahun_pelajaran_id: string; semester_id: string }
  roster: CeremonyRoster
  onClose: () => void
}

/**
 * Both refinements report at the substitute's field. The same teacher as coach and substitute
 * fails, and so does `DIGANTIKAN` without a substitute; a substitute with another status passes.
 */
const schema = z
  .object({
    tanggal: z.string().min(1, 'Tanggal upacara wajib dipilih'),
    guru_utama_id: z.string(),
    guru_pengganti_id: z.string(),
    kelas_petugas_id: z.string(),
    tema_amanat: z.string().trim(),
    status: z.string(),
  })
  .refine(({ guru_utama_id, guru_pengganti_id }) => !guru_pengganti_id || guru_pengganti_id !== guru_utama_id, {
    path: ['guru_pengganti_id'],
    message: 'Pengganti harus guru lain',
  })
  .refine(({ status, guru_pengganti_id }) => status !== 'DIGANTIKAN' || !!guru_pengganti_id, {
    path: ['guru_pengganti_id'],
    message: 'Pilih guru yang menggantikan',
  })

/**
 * Used unless the entry names a coach without an id. With such an entry an empty field is valid,
 * as it stands for the coach already named.
 */
const withCoach = schema.refine(({ guru_utama_id }) => guru_utama_id, {
  path: ['guru_utama_id'],
  message: 'Pembina upacara wajib dipilih',
  when: () => true, // also while other fields are wrong
})

const blank = {
  tanggal: '',
  guru_utama_id: '',
  guru_pengganti_id: '',
  kelas_petugas_id: '',
  tema_amanat: '',
  status: 'TERJADWAL',
}

export default function CeremonyForm({ entry, roster: { createMutation, updateMutation }, onClose, ...page }: Props) {
  // Where the next semester begins meanwhile, this stays with the one that it was opened in.
  const [period] = useState(page.period)
  // An entry names its coach and class, maybe without their ids: they stay as they are until others are chosen.
  const namedClass = entry?.kelas_petugas_id ? undefined : entry?.KelasPetugas?.nama_kelas
  // Set when the name is known but the id is not. It then serves as the field's placeholder, so
  // the user sees who is assigned although nothing is selected.
  const namedCoach = entry?.guru_utama_id ? undefined : entry?.GuruUtama?.nama_guru
  const form = useRecordForm({
    schema: namedCoach ? schema : withCoach,
    blank,
    record: entry,
    readAgain: pembinaUpacaraApi.getById,
    // The stored status is mapped to a value that `ceremonyStatusOf` knows, so that the select has
    // a matching option.
    shown: ({ status }) => ({ status: ceremonyStatusOf(status).value }),
    save: (values) => {
      // Empty strings from the form must not be sent as ids, so the overrides have to follow
      // `...values`. `null` clears a field and `undefined` leaves it unmentioned: an empty class
      // gives `undefined` if the entry names one without its id, else `null`.
      const payload = {
        ...period,
        ...values,
        guru_utama_id: values.guru_utama_id || undefined,
        guru_pengganti_id: values.guru_pengganti_id || null,
        kelas_petugas_id: values.kelas_petugas_id || (namedClass ? undefined : null),
        tema_amanat: values.tema_amanat || null,
      }
      // The dialog closes on success alone, so a failed save keeps what was typed.
      if (entry) updateMutation.mutate({ id: entry.id, payload }, { onSuccess: onClose })
      else createMutation.mutate(payload, { onSuccess: onClose })
    },
  })

  /** A ceremony that is still to be held is handed over with its substitute, and taken back without. */
  function followSubstitute(guruId: string) {
    // The status moves only if it has the first value of the pair. Choosing a substitute turns
    // `TERJADWAL` into `DIGANTIKAN` and clearing it turns that back, while `SELESAI` stays as it
    // is.
    const [from, to] = guruId ? ['TERJADWAL', 'DIGANTIKAN'] : ['DIGANTIKAN', 'TERJADWAL']
    if (form.getValues('status') === from) form.setValue('status', to, { shouldDirty: true })
  }

  return (
    <FormModal
      title={entry ? 'Edit Jadwal Upacara' : 'Tambah Jadwal Upacara'}
      form={form}
      save={{ isPending: createMutation.isPending || updateMutation.isPending, error: null }}
      submitText="Simpan Jadwal"
      onClose={onClose}
    >
      <DateField form={form} name="tanggal" label="Tanggal Upacara" required />
      <SelectField form={form} name="status" label="Status" options={ceremonyStatuses} />
      <Field form={form} name="guru_utama_id" label="Pembina Upacara" required wide>
        {(control) => <GuruSelect {...control} jenisPtk="ALL" placeholder={namedCoach ?? 'Pilih guru...'} />}
      </Field>
      <Field form={form} name="guru_pengganti_id" label="Guru Pengganti" hint="Hanya bila pembina berhalangan." wide>
        {(control) => (
          <GuruSelect
            {...control}
            clearable
            jenisPtk="ALL"
            placeholder="Tanpa pengganti"
            onValueChange={(guruId) => {
              // The new id is handed over directly, as the form field still holds the old one
              // until `control.onChange` runs.
              followSubstitute(guruId)
              control.onChange(guruId)
            }}
          />
        )}
      </Field>
      <Field form={form} name="kelas_petugas_id" label="Rombel Petugas" wide>
        {(control) => <KelasSelect {...control} clearable placeholder={namedClass ?? 'Pilih rombel...'} />}
      </Field>
      <TextareaField form={form} name="tema_amanat" label="Tema Amanat" rows={2} />
    </FormModal>
  )
}
