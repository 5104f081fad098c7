/*
 * Edits one box's labels, room kind, angle and note in a modal form. The form starts from the
 * given node and is checked by the schema; save then hands the fields to onSave and closes,
 * sending nothing itself.
 */
import { z } from 'zod'

import { choicesOf, detectDenahNodeTingkat } from '@/facilities/rules'
import { SelectField } from '@/ui/form/Choice'
import { NumberField, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { roomKinds, type DenahNode } from './rules'

type Props = { node: DenahNode; onSave: (fields: Partial<DenahNode>) => void; onClose: () => void }

const text = z.string().trim()
const angle = 'Isi sudut antara 0 dan 359'
/**
 * Texts are trimmed and may be empty. Both ends of the angle are allowed: 0 and 359 pass, 360 is
 * refused.
 */
const schema = z.object({
  label_utama: text,
  label_sub: text,
  kategori_ruang: text,
  rotation: z.number(angle).min(0, angle).max(359, angle),
  catatan: text,
})

/** What a box says and is. */
export function BoxForm({ node, onSave, onClose }: Props) {
  const form = useRecordForm({
    schema,
    blank: { label_utama: '', label_sub: '', kategori_ruang: 'LAINNYA', rotation: 0, catatan: '' },
    record: node,
    readAgain: undefined, // it is stored with its plan,
    save: (fields) => {
      // The box has passed to another class, perhaps of another grade.
      const tingkat = fields.label_sub !== node.label_sub && detectDenahNodeTingkat({ label_sub: fields.label_sub })
      onSave({ ...fields, ...(tingkat && { tingkat }) })
      onClose()
    },
  })
  return (
    <FormModal title="Ubah Kotak" size="lg" form={form} submitText="Terapkan" onClose={onClose}>
      <TextField form={form} name="label_utama" label="Kode atau nama ruang" />
      <TextField form={form} name="label_sub" label="Baris kedua" />
      <SelectField form={form} name="kategori_ruang" label="Kategori ruang" options={choicesOf(roomKinds)} />
      <NumberField form={form} name="rotation" label="Sudut putar (°)" />
      <TextareaField form={form} name="catatan" label="Panduan lokasi" />
    </FormModal>
  )
}
