/*
 * Adds or edits one reference standard for weekly hours. The presence of a standard decides the
 * title, the id given to the save hook and the record that fills the form. Input passes the schema
 * before it is sent, and a successful save tells the caller the level of the row before the dialog
 * closes.
 */
import { z } from 'zod'

import { inList } from '@/core/records'
import { kurikulumApi } from '@/curriculum/api'
import { SelectField } from '@/ui/form/Choice'
import { NumberField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import type { StandardReference } from './rules'
import { STANDARD_LEVELS } from './standards'
import { KELOMPOK } from './subjects'
import { useSaveStandard } from './writes'

/**
 * A whole rule with a single message: a missing number, one below 1 and one above max all read the
 * same. With a max of 13, both 1 and 13 pass while 0 and 14 fail.
 */
const upTo = (max: number, message: string) => z.number(message).min(1, message).max(max, message)

/**
 * Names and codes are trimmed before their length is measured, so " A " counts as one character
 * and fails the minimum of 2 for a name.
 */
const schema = z.object({
  jenjang: z.string().min(1, 'Jenjang wajib dipilih'),
  category: z.enum(['UMUM', 'KEJURUAN', 'MULOK', 'PILIHAN']),
  nama_mapel: z.string().trim().min(2, 'Nama mata pelajaran minimal 2 karakter'),
  kode_mapel: z.string().trim().min(1, 'Kode mata pelajaran wajib diisi'),
  tingkat: upTo(13, 'Kelas harus antara 1 dan 13'),
  jp_per_minggu: upTo(50, 'JP harus antara 1 dan 50'),
})

/**
 * The empty jenjang fails the schema on purpose of the required choice: a new standard can't be
 * saved until a level is picked.
 */
const blank: z.input<typeof schema> = {
  jenjang: '',
  category: 'UMUM',
  nama_mapel: '',
  kode_mapel: '',
  tingkat: 10,
  jp_per_minggu: 2,
}
/**
 * The keys of KELOMPOK become the choices, so each has to be among the values of the category enum
 * above or the form refuses it.
 */
const categories = Object.keys(KELOMPOK).map((value) => ({ value, label: value }))

type Props = { standard?: StandardReference; onSaved: (jenjang: string) => void; onClose: () => void }

export default function KurikulumStandardModal({ standard, onSaved, onClose }: Props) {
  const save = useSaveStandard(standard?.id)
  const form = useRecordForm({
    schema,
    blank,
    record: standard,
    readAgain: inList(() => kurikulumApi.getStandardReferences(standard?.jenjang)),
    save: (row) =>
      save.mutate(row, {
        // Runs on success alone, so after a failed save the dialog stays open with what was typed.
        onSuccess: () => {
          onSaved(row.jenjang)
          onClose()
        },
      }),
  })
  return (
    <FormModal title={standard ? 'Edit Standar JP' : 'Tambah Standar JP'} form={form} save={save} onClose={onClose}>
      <SelectField
        form={form}
        name="jenjang"
        label="Jenjang"
        required
        placeholder="Pilih jenjang"
        options={STANDARD_LEVELS}
      />
      <SelectField form={form} name="category" label="Kategori" options={categories} />
      <TextField form={form} name="nama_mapel" label="Nama Mata Pelajaran" required />
      <TextField
        form={form}
        name="kode_mapel"
        label="Kode"
        required
        hint="PAI, SENI, MULOK, DDPK, PKL, PKK, KK dan PILIHAN berlaku untuk semua mapel sejenis."
      />
      <NumberField form={form} name="tingkat" label="Kelas" required min={1} max={13} />
      <NumberField form={form} name="jp_per_minggu" label="JP per Minggu" required min={1} max={50} />
    </FormModal>
  )
}
