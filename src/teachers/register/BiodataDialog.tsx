/*
 * Edits one section of somebody's record in a dialog. The section picks the title and the fields,
 * but the form holds and validates the values of all sections. Saving sends one fixed set of
 * fields through seenOf, and the dialog closes only on success.
 */
import { guruApi } from '@/teachers/api'
import type { Guru } from '@/teachers/rules'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { AddressFields, IdentityFields, JobFields, NumberFields, type FieldsProps } from './GuruFields'
import { guruFormSchema, optionalFields, seenOf, unknownGuru, valuesOf } from './values'
import { useChangeGuru } from './writes'

/**
 * Employment can be named before its text because function declarations are hoisted; as a const it
 * would fail when the module loads.
 */
export const sections = {
  pribadi: { title: 'Data Pribadi', Fields: IdentityFields },
  kepegawaian: { title: 'Data Kepegawaian', Fields: Employment },
  alamat: { title: 'Alamat', Fields: AddressFields },
}

export type Section = keyof typeof sections

function Employment(props: FieldsProps) {
  return (
    <>
      <NumberFields {...props} />
      <JobFields {...props} />
    </>
  )
}

/**
 * A field missing from this list is not sent, even if the dialog shows it.
 */
const saved = [
  ...optionalFields,
  'alamat',
  'tanggal_lahir',
  'jenis_kelamin',
  'agama',
  'pendidikan_terakhir',
  'status_kepegawaian',
  'jenis_ptk',
] as const

/** What the dialog begins with where the record is silent. */
const usual = { ...unknownGuru, jenis_kelamin: 'L', agama: 'ISLAM' }

type Props = { guru: Guru; section: Section; onClose: () => void }

/** Changes one part of somebody's record. */
export function BiodataDialog({ guru, section, onClose }: Props) {
  const { title, Fields } = sections[section]
  const save = useChangeGuru({ done: 'Data guru berhasil diperbarui!' })
  const form = useRecordForm({
    schema: guruFormSchema,
    blank: usual,
    record: guru,
    readAgain: guruApi.detail,
    shown: (guru) => valuesOf(guru, usual),
    save: (values) => {
      const changes = Object.fromEntries(saved.map((name) => [name, values[name]]))
      // Tells seenOf which fields the user had on screen; for the address section both flags are
      // false.
      const seen = { pribadi: section === 'pribadi', kepegawaian: section === 'kepegawaian' }
      save.mutate({ id: guru.id, changes: seenOf(changes, guru, seen) }, { onSuccess: onClose })
    },
  })
  return (
    <FormModal title={title} form={form} save={save} failed="Gagal memperbarui data guru." onClose={onClose}>
      <Fields form={form} guru={guru} />
    </FormModal>
  )
}
