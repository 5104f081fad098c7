/*
 * Lets a teacher edit one section of the own record: personal data, employment or address. All
 * sections share one form that holds every field, and the section only decides which fields are
 * shown. On saving, the values are compared with the record and only the differences are sent.
 * `recordedBiodata` prepares the record both for display and for that comparison, which keeps
 * untouched fields out of the request.
 */
import toast from 'react-hot-toast'
import { z } from 'zod'

import { AGAMA_OPTIONS, JENIS_KELAMIN_OPTIONS, PENDIDIKAN_OPTIONS } from '@/academic/reference/rules'
import { known } from '@/core/format'
import { RegionFields } from '@/pickers/RegionFields'
import { readOwnGuru } from '@/teachers/identity/api'
import { useUpdateMyGuruProfile } from '@/teachers/identity/writes'
import { TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm, type RecordForm } from '@/ui/form/FormModal'
import { RecordedChoice } from '@/ui/form/RecordedChoice'

import { dateFieldValue } from './dates'
import { reloadSession } from './useMyProfile'

/**
 * The keys drive everything else: the types, the schema and the reading of the record all derive
 * from them. A new field must be added here before a section can show it.
 */
const blank = {
  nama_guru: '',
  nik: '',
  no_kk: '',
  tempat_lahir: '',
  tanggal_lahir: '',
  jenis_kelamin: '',
  agama: '',
  nama_ibu_kandung: '',
  nip: '',
  nuptk: '',
  npwp: '',
  pendidikan_terakhir: '',
  pangkat_golongan: '',
  tmt_guru: '',
  status_kepegawaian: '',
  jenis_ptk: '',
  alamat: '',
  dusun: '',
  rt: '',
  rw: '',
  provinsi: '',
  kabupaten: '',
  kecamatan: '',
  kelurahan: '',
  kode_pos: '',
}

type Biodata = typeof blank
type Name = keyof Biodata
type FormProps = { form: RecordForm<Biodata> }

/**
 * Builds a plain string rule for each key of `blank`. The cast restores the key names that
 * `Object.fromEntries` loses. `nama_guru` must come after the spread, or the general rule would
 * replace its own.
 */
const schema = z.object({
  ...(Object.fromEntries(Object.keys(blank).map((name) => [name, z.string()])) as Record<Name, z.ZodString>),
  nama_guru: z.string().trim().min(1, 'Nama wajib diisi.'),
})

/**
 * The components are function declarations further down, which are hoisted, so they can be named
 * here already.
 */
const biodataSections = {
  pribadi: { title: 'Data Pribadi', Fields: Personal },
  kepegawaian: { title: 'Data Kepegawaian', Fields: Employment },
  alamat: { title: 'Alamat Rumah', Fields: Address },
}

export type BiodataSection = keyof typeof biodataSections

/**
 * The record is typed only as `object`; its fields are looked up by name in `recordedBiodata`.
 */
type Props = { section: BiodataSection; guru: object; onClose: () => void }

/** Changes one part of the signed-in teacher's own record. */
export default function BiodataModal({ section, guru, onClose }: Props) {
  const { title, Fields } = biodataSections[section]
  const save = useUpdateMyGuruProfile()
  const form = useRecordForm({
    schema,
    blank,
    record: guru,
    // Uses the record passed in when the new read yields nothing.
    readAgain: async () => (await readOwnGuru()) ?? guru,
    shown: recordedBiodata,
    // What the record does not say stays open: nothing is stored that nobody has chosen.
    save: (values, stored = guru) => {
      // Compares with the record that the form hands over, or with the prop if it gives none. This
      // local `known` hides the imported function of that name inside `save`.
      const known = recordedBiodata(stored)
      // If only `rt` goes from `01` to `02`, the request is `{ rt: '02' }`. A field that was
      // emptied differs from the record too and is sent as an empty string.
      save.mutate(Object.fromEntries(Object.entries(values).filter(([name, value]) => value !== known[name as Name])), {
        onSuccess: () => {
          toast.success('Biodata berhasil diperbarui.')
          void reloadSession()
          onClose()
        },
      })
    },
  })
  return (
    <FormModal title={title} form={form} save={save} submitText="Simpan" onClose={onClose}>
      <Fields form={form} />
    </FormModal>
  )
}

/**
 * Only the keys of `blank` are taken over, so other properties of the record never reach the form.
 */
function recordedBiodata(guru: object): Biodata {
  const texts = Object.keys(blank).map((name) => [name, known((guru as Record<string, unknown>)[name])])
  const record = Object.fromEntries(texts) as Biodata
  // The dates are put into the form's notation here, on the recorded side as well, so that a mere
  // difference in notation does not count as a change.
  return {
    ...record,
    tanggal_lahir: dateFieldValue(record.tanggal_lahir),
    tmt_guru: dateFieldValue(record.tmt_guru),
  }
}

/**
 * Spread into fields that the teacher may see but not edit. They keep their recorded value.
 */
const byOffice = { disabled: true, hint: 'Diubah oleh tata usaha.' }

/**
 * `inputMode` only suggests a numeric keypad; neither it nor the schema turns letters away.
 */
function Personal({ form }: FormProps) {
  return (
    <>
      <TextField form={form} wide name="nama_guru" label="Nama Lengkap" {...byOffice} />
      <TextField form={form} name="nik" label="NIK" inputMode="numeric" maxLength={16} />
      <TextField form={form} name="no_kk" label="No. KK" inputMode="numeric" maxLength={16} />
      <TextField form={form} name="tempat_lahir" label="Tempat Lahir" />
      <TextField form={form} type="date" name="tanggal_lahir" label="Tanggal Lahir" />
      <RecordedChoice form={form} name="jenis_kelamin" label="Jenis Kelamin" options={JENIS_KELAMIN_OPTIONS} />
      <RecordedChoice form={form} name="agama" label="Agama" options={AGAMA_OPTIONS} />
      <TextField form={form} wide name="nama_ibu_kandung" label="Nama Ibu Kandung" />
    </>
  )
}

/**
 * Numbers such as `nip` are text throughout, so leading zeros survive.
 */
function Employment({ form }: FormProps) {
  return (
    <>
      <TextField form={form} name="nip" label="NIP" inputMode="numeric" />
      <TextField form={form} name="nuptk" label="NUPTK" inputMode="numeric" />
      <TextField form={form} name="npwp" label="NPWP" />
      <RecordedChoice form={form} name="pendidikan_terakhir" label="Pendidikan Terakhir" options={PENDIDIKAN_OPTIONS} />
      <TextField form={form} name="pangkat_golongan" label="Pangkat / Golongan" />
      <TextField form={form} type="date" name="tmt_guru" label="TMT Guru" />
      <TextField form={form} name="status_kepegawaian" label="Status Kepegawaian" {...byOffice} />
      <TextField form={form} name="jenis_ptk" label="Jenis PTK" {...byOffice} />
    </>
  )
}

/**
 * `provinsi`, `kabupaten`, `kecamatan` and `kelurahan` have no field of their own here;
 * `RegionFields` is given the whole form instead.
 */
function Address({ form }: FormProps) {
  return (
    <>
      <TextareaField form={form} name="alamat" label="Alamat" rows={2} />
      <TextField form={form} name="rt" label="RT" inputMode="numeric" />
      <TextField form={form} name="rw" label="RW" inputMode="numeric" />
      <TextField form={form} wide name="dusun" label="Dusun" />
      <RegionFields form={form} />
      <TextField form={form} name="kode_pos" label="Kode Pos" inputMode="numeric" maxLength={5} />
    </>
  )
}
