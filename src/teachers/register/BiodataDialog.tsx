import type { Guru } from '@/teachers/rules'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { AddressFields, IdentityFields, JobFields, NumberFields, type FieldsProps } from './GuruFields'
import { guruFormSchema, newGuru, valuesOf, type GuruFormValues } from './values'
import { useChangeGuru } from './writes'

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

const saved = [
  'alamat',
  'tempat_lahir',
  'tanggal_lahir',
  'jenis_kelamin',
  'agama',
  'pendidikan_terakhir',
  'no_kk',
  'nik',
  'nama_ibu_kandung',
  'status_kepegawaian',
  'pangkat_golongan',
  'jenis_ptk',
  'tmt_guru',
  'nip',
  'nuptk',
  'npwp',
  'dusun',
  'kelurahan',
  'kecamatan',
  'kabupaten',
  'provinsi',
  'rt',
  'rw',
  'kode_pos',
] satisfies (keyof GuruFormValues)[]

/** What nobody has recorded is not guessed here, except for what every form of the server needs. */
const unknown = { ...newGuru, status_kepegawaian: '', pendidikan_terakhir: '', jenis_ptk: '' }

type Props = { guru: Guru; section: Section; onClose: () => void }

/** Changes one part of somebody's record. */
export function BiodataDialog({ guru, section, onClose }: Props) {
  const { title, Fields } = sections[section]
  const save = useChangeGuru({ done: 'Data guru berhasil diperbarui!' })
  const form = useRecordForm({
    schema: guruFormSchema,
    blank: unknown,
    record: { ...valuesOf(guru, unknown), id: guru.id },
    save: (values) =>
      save.mutate(
        { id: guru.id, changes: Object.fromEntries(saved.map((name) => [name, values[name]])) },
        { onSuccess: onClose },
      ),
  })
  return (
    <FormModal title={title} form={form} save={save} failed="Gagal memperbarui data guru." onClose={onClose}>
      <Fields form={form} guru={guru} />
    </FormModal>
  )
}
