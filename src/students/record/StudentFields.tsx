/*
 * Groups of form inputs for one student's record, each returning a bare fragment so that the
 * parent decides the layout. They keep no values of their own: each field reads and writes the
 * `form` it is handed under its `name`. `isLocked` disables fields in the identity, placement and
 * contact groups, while `owner` adds document triggers beside fields that a paper can prove.
 * Placement and activities also fetch choice lists, and skip the request when nothing can be
 * chosen.
 */
import { useQuery } from '@tanstack/react-query'
import { useWatch } from 'react-hook-form'

import { JENIS_KELAMIN_OPTIONS } from '@/academic/reference/rules'
import { levelBefore } from '@/academic/rules'
import { useJenjang } from '@/academic/state'
import { FieldDocumentTrigger } from '@/office/embeds'
import { RegionFields } from '@/pickers/RegionFields'
import { isAttending, STUDENT_STATUS_OPTIONS } from '@/students/rules'
import { SwitchField } from '@/ui/form/Choice'
import { CodeField } from '@/ui/form/CodeField'
import { Field, NumberField, TextareaField, TextField } from '@/ui/form/Field'
import type { RecordForm } from '@/ui/form/FormModal'
import { RecordedChoice } from '@/ui/form/RecordedChoice'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { classChoicesQuery, extracurricularChoicesQuery } from './queries'
import { codedFields, type StudentFormValues } from './rules'

// What is known of a student, in the groups that both the wizard and the profile are made of.

type FieldsProps = {
  form: RecordForm<StudentFormValues>
  /** Whose papers prove what is written. */
  owner?: { id: string; name: string; isReadOnly?: boolean }
  /** What the school decides is shown, but cannot be changed. */
  isLocked?: boolean
}

/**
 * Meant to be spread into a field's props. Unlocked, or with `isLocked` left out, it yields an
 * empty object and so changes nothing about the field.
 */
const bySchool = (isLocked = false) => (isLocked ? { disabled: true, hint: 'Diubah oleh sekolah.' } : {})

/** The paper that proves a field, below it. */
const proof = (owner: FieldsProps['owner'], kategori: string, label: string) =>
  owner && (
    <FieldDocumentTrigger
      entityType="SISWA"
      entityId={owner.id}
      entityName={owner.name}
      disabled={owner.isReadOnly}
      {...{ kategori, label }}
    />
  )

/**
 * Put first in a list of choices so that an answer can be taken back. Its value is the empty
 * string, which is also what an unrecorded coded field such as `agama` reads as.
 */
const nothing = { value: '', label: '-' }

/**
 * A choice from one of the fixed lists in `codedFields`; the type of `name` refuses a field that
 * has no list there.
 */
function Coded({ form, name, label }: FieldsProps & { name: keyof typeof codedFields; label: string }) {
  // The label doubles as the value, so the form holds the readable text, such as "Karyawan
  // Swasta", and not a code. Rewording a label therefore changes what is stored from then on.
  const options = codedFields[name].map((option) => ({ value: option.label, label: option.label }))
  return <RecordedChoice form={form} name={name} label={label} options={[nothing, ...options]} />
}

/**
 * Only name and NIS obey `isLocked`; NISN, NIK and No. KK stay open to the student, and those
 * three carry a proof. Without an `owner`, `proof` returns undefined and the fields appear without
 * a trigger.
 */
export const IdentityFields = ({ form, owner, isLocked }: FieldsProps) => (
  <>
    <TextField form={form} wide name="nama_siswa" label="Nama Lengkap" required {...bySchool(isLocked)} />
    <TextField form={form} name="nis" label="NIS" inputMode="numeric" {...bySchool(isLocked)} />
    <TextField
      form={form}
      name="nisn"
      label="NISN"
      inputMode="numeric"
      attachment={proof(owner, 'NISN', 'Bukti NISN')}
    />
    <TextField form={form} name="nik" label="NIK" inputMode="numeric" attachment={proof(owner, 'KTP', 'KTP')} />
    <TextField
      form={form}
      name="no_kk"
      label="No. KK"
      inputMode="numeric"
      attachment={proof(owner, 'KK', 'Kartu Keluarga')}
    />
  </>
)

/**
 * Ignores `isLocked`, as the school decides none of these. The numbers pass through `show`, which
 * turns 0 into an empty string: a height of 0 is shown as blank, 165 as 165. Gender has no empty
 * choice, unlike the coded religion below it.
 */
export const PersonalFields = ({ form, owner }: FieldsProps) => (
  <>
    <TextField form={form} name="tempat_lahir" label="Tempat Lahir" />
    <TextField
      form={form}
      type="date"
      name="tanggal_lahir"
      label="Tanggal Lahir"
      attachment={proof(owner, 'AKTA', 'Akta Kelahiran')}
    />
    <RecordedChoice form={form} name="jenis_kelamin" label="Jenis Kelamin" options={JENIS_KELAMIN_OPTIONS} />
    <Coded form={form} name="agama" label="Agama" />
    <NumberField form={form} name="tinggi_badan" label="Tinggi Badan (cm)" min={0} show={(cm) => cm || ''} />
    <NumberField form={form} name="berat_badan" label="Berat Badan (kg)" min={0} show={(kg) => kg || ''} />
    <NumberField form={form} name="anak_ke" label="Anak ke-" min={0} show={(place) => place || ''} />
    <TextField form={form} name="hobi" label="Hobi" />
    <TextField form={form} name="cita_cita" label="Cita-cita" />
  </>
)

/**
 * `className` is the class name the caller already knows. It labels the class when the list was
 * not fetched, is still loading or does not hold it. The two exit fields are rendered only while
 * the watched status is not an attending one.
 */
export function PlacementFields({ form, owner, isLocked, className }: FieldsProps & { className?: string }) {
  // A locked group offers no choice, so it does not ask for the classes. `data` can then be
  // undefined, which the fallback to an empty list below allows for.
  const classes = useQuery({ ...classChoicesQuery(), enabled: !isLocked })
  // Watching, rather than reading once, renders the group again when either value changes, so the
  // exit fields come and go with the status. The names must stay in the order of the destructured
  // pair.
  const [status, kelasId] = useWatch({ control: form.control, name: ['status', 'kelas_id'] })
  // Inactive classes are left out, except the one the student is in; otherwise an old record would
  // lose its class from the list merely by being opened.
  const offered = (classes.data ?? []).filter(({ is_active, value }) => is_active || value === kelasId)
  const current = offered.find(({ value }) => value === kelasId)
  // Keeps the chosen class selectable when the list lacks it. With `kelasId` "x-akl-1" and an
  // empty list, the only option is "x-akl-1", labelled with `className` or "-". With no class
  // chosen, the list is used as it is.
  const options = current || !kelasId ? offered : [{ value: kelasId, label: className ?? '-' }, ...offered]
  const locked = bySchool(isLocked)
  // Names the level whose diploma is asked for. If it is "SD", the label reads "No. Ijazah SD" and
  // the paper is filed under "IJAZAH_SD"; for "TK" no paper is offered. The form field stays
  // `no_ijazah_smp` whatever the level.
  const before = levelBefore(useJenjang().jenjang)
  return (
    <>
      <Field
        form={form}
        name="kelas_id"
        label="Kelas"
        required
        show={() => className ?? current?.nama_kelas}
        {...locked}
      >
        {(control) => (
          <SearchableSelect
            {...control}
            options={options}
            placeholder="Pilih Rombel / Kelas"
            emptyMessage="Tidak ditemukan."
            isLoading={classes.isLoading}
            isError={classes.isError}
            refetch={classes.refetch}
          />
        )}
      </Field>
      <RecordedChoice form={form} name="status" label="Status" options={STUDENT_STATUS_OPTIONS} {...locked} />
      <TextField form={form} type="date" name="tanggal_masuk" label="Tanggal Masuk" {...locked} />
      <CodeField form={form} name="no_rfid" label="No. RFID" {...locked} />
      {!isAttending({ status }) && (
        <>
          <TextField form={form} type="date" name="tanggal_keluar" label="Tanggal Keluar" {...locked} />
          <TextField form={form} name="alasan_keluar" label="Alasan Keluar" {...locked} />
        </>
      )}
      <TextField form={form} name="sekolah_asal" label="Sekolah Asal" />
      <TextField
        form={form}
        name="no_ijazah_smp"
        label={`No. Ijazah ${before}`}
        attachment={before !== 'TK' && proof(owner, `IJAZAH_${before}`, `Ijazah ${before}`)}
      />
    </>
  )
}

/**
 * Of these, only the login address obeys `isLocked`; a student may change the phone number and the
 * home address.
 */
export const ContactFields = ({ form, isLocked }: FieldsProps) => (
  <>
    <TextField form={form} type="tel" name="no_hp" label="No. HP Siswa" placeholder="08..." />
    <TextField form={form} type="email" name="email" label="Email Login" autoComplete="off" {...bySchool(isLocked)} />
    <TextareaField form={form} name="alamat" label="Alamat" rows={2} placeholder="Nama jalan dan nomor rumah" />
    <RegionFields form={form} />
    <TextField form={form} name="dusun" label="Dusun" />
    <TextField form={form} name="kode_pos" label="Kode Pos" inputMode="numeric" maxLength={5} />
    <TextField form={form} name="rt" label="RT" inputMode="numeric" />
    <TextField form={form} name="rw" label="RW" inputMode="numeric" />
    <Coded form={form} name="transportasi" label="Transportasi ke Sekolah" />
  </>
)

/**
 * Builds the field names from `of`: "ayah" gives `nama_ayah`, `pekerjaan_ayah` and so on. Another
 * value for `of` needs all six names in the form values, and its three coded ones in
 * `codedFields`. `name` is only the word shown in the labels.
 */
const ParentFields = ({ form, of, name }: FieldsProps & { of: 'ayah' | 'ibu'; name: string }) => (
  <>
    <TextField form={form} name={`nama_${of}`} label={`Nama ${name}`} />
    <TextField form={form} name={`nik_${of}`} label={`NIK ${name}`} inputMode="numeric" />
    <Coded form={form} name={`pekerjaan_${of}`} label={`Pekerjaan ${name}`} />
    <Coded form={form} name={`pendidikan_${of}`} label={`Pendidikan ${name}`} />
    <Coded form={form} name={`penghasilan_${of}`} label={`Penghasilan ${name}`} />
    <TextField form={form} type="tel" name={`no_hp_${of}`} label={`No. HP ${name}`} />
  </>
)

/**
 * The WhatsApp number and address below belong to both parents together, and are stored apart from
 * each parent's own phone number.
 */
export const ParentsFields = ({ form }: FieldsProps) => (
  <>
    <ParentFields form={form} of="ayah" name="Ayah" />
    <ParentFields form={form} of="ibu" name="Ibu" />
    <TextField form={form} type="tel" name="no_hp_ortu" label="No. WhatsApp Orang Tua" placeholder="08..." />
    <TextareaField form={form} name="alamat_ortu" label="Alamat Orang Tua" rows={2} />
  </>
)

/**
 * The name decides over the whole group: with a blank name, a typed `nik_wali` of "32" is sent as
 * null by `buildStudentPayload`.
 */
export const GuardianFields = ({ form }: FieldsProps) => (
  <>
    <TextField form={form} name="nama_wali" label="Nama Wali" hint="Tanpa nama, data wali lainnya tidak disimpan." />
    <TextField form={form} name="nik_wali" label="NIK Wali" inputMode="numeric" />
    <Coded form={form} name="hubungan_wali" label="Hubungan Wali" />
    <Coded form={form} name="pekerjaan_wali" label="Pekerjaan Wali" />
    <Coded form={form} name="penghasilan_wali" label="Penghasilan Wali" />
    <TextField form={form} type="tel" name="no_hp_wali" label="No. HP Wali" />
  </>
)

export function ActivityFields({ form }: FieldsProps) {
  // Nothing can be chosen in view mode, so the list is not fetched then. Until data arrives, or if
  // reading fails, the empty default leaves "-" as the only option.
  const { data = [], isError } = useQuery({ ...extracurricularChoicesQuery(), enabled: form.mode !== 'view' })
  // Shared by both selects. `hint` is false unless the read failed, so the message appears only
  // then.
  const choice = { form, options: [nothing, ...data], hint: isError && 'Daftar ekstrakurikuler gagal dimuat.' }
  return (
    <>
      <RecordedChoice {...choice} name="ekskul_1" label="Ekstrakurikuler 1" />
      <RecordedChoice {...choice} name="ekskul_2" label="Ekstrakurikuler 2" />
      <SwitchField form={form} name="is_osis" label="Pengurus OSIS" />
      <SwitchField form={form} name="is_mpk" label="Anggota MPK" />
    </>
  )
}
