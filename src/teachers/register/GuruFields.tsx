/*
 * Draws the inputs for a person's data in groups that hold no state and work on the `form` they
 * are given. They return bare fragments, so the surrounding grid places each field. `proof` hangs
 * a button for the matching paper below a field, provided that a `guru` is known. `byOffice` locks
 * single fields when people edit their own record.
 */
import { AGAMA_OPTIONS, JENIS_KELAMIN_OPTIONS, PENDIDIKAN_OPTIONS } from '@/academic/reference/rules'
import { FieldDocumentTrigger } from '@/office/embeds'
import { RegionFields } from '@/pickers/RegionFields'
import { TextareaField, TextField } from '@/ui/form/Field'
import type { RecordForm } from '@/ui/form/FormModal'
import { RecordedChoice } from '@/ui/form/RecordedChoice'

import { JENIS_PTK_OPTIONS, STATUS_KEPEGAWAIAN_OPTIONS } from './rules'
import type { GuruFormValues } from './values'

// What is known of a person, in the groups that both the form and the detail view are made of.

export type FieldsProps = {
  /**
   * The groups can share one form, so several of them together fill a single record.
   */
  form: RecordForm<GuruFormValues>
  /** Whose papers prove what is written. */
  guru?: { id: string; nama_guru: string; isReadOnly?: boolean }
}

/** The paper that proves a field, below it. */
const proof = (guru: FieldsProps['guru'], kategori: string, label: string) =>
  guru && (
    <FieldDocumentTrigger
      entityType="GURU"
      entityId={guru.id}
      entityName={guru.nama_guru}
      kategori={kategori}
      label={label}
      disabled={guru.isReadOnly}
    />
  )

/**
 * Before a person is stored there is no `guru`, `proof` gives `undefined` and NUPTK stands without
 * its paper button. `inputMode` only brings up the digits keyboard on a phone and refuses no
 * letters, so checking the content is a matter for the form's schema.
 */
export const NumberFields = ({ form, guru }: FieldsProps) => (
  <>
    <TextField form={form} name="nip" label="NIP" inputMode="numeric" placeholder="18 angka" />
    <TextField
      form={form}
      name="nuptk"
      label="NUPTK"
      inputMode="numeric"
      attachment={proof(guru, 'SERTIFIKAT', 'Sertifikat Pendidik')}
    />
    <TextField form={form} name="npwp" label="NPWP" inputMode="numeric" />
  </>
)

/**
 * The second argument of `proof` is passed on as `kategori` and the third is the text that is
 * shown. For the family card these differ: `KK` is the category and "Kartu Keluarga" the label.
 * The hint about an empty birth date appears in `create` mode alone.
 */
export const IdentityFields = ({ form, guru }: FieldsProps) => (
  <>
    <TextField form={form} name="nik" label="NIK" inputMode="numeric" attachment={proof(guru, 'KTP', 'KTP')} />
    <TextField
      form={form}
      name="no_kk"
      label="No. KK"
      inputMode="numeric"
      attachment={proof(guru, 'KK', 'Kartu Keluarga')}
    />
    <TextField form={form} name="tempat_lahir" label="Tempat Lahir" />
    <TextField
      form={form}
      type="date"
      name="tanggal_lahir"
      label="Tanggal Lahir"
      hint={form.mode === 'create' ? 'Jika dikosongkan, tersimpan sebagai 1 Januari 1990.' : undefined}
    />
    <RecordedChoice form={form} name="jenis_kelamin" label="Jenis Kelamin" options={JENIS_KELAMIN_OPTIONS} />
    <RecordedChoice form={form} name="agama" label="Agama" options={AGAMA_OPTIONS} />
    <TextField form={form} name="nama_ibu_kandung" label="Nama Ibu Kandung" />
  </>
)

/**
 * No field here is proved by a paper, so `guru` is not taken. `RegionFields` gets the form without
 * a `name` and picks its own fields from it.
 */
export const AddressFields = ({ form }: FieldsProps) => (
  <>
    <TextareaField form={form} name="alamat" label="Alamat" rows={2} placeholder="Nama jalan dan nomor rumah" />
    <TextField form={form} name="rt" label="RT" inputMode="numeric" />
    <TextField form={form} name="rw" label="RW" inputMode="numeric" />
    <TextField form={form} name="dusun" label="Dusun" />
    <TextField form={form} name="kode_pos" label="Kode Pos" inputMode="numeric" maxLength={5} />
    <RegionFields form={form} />
  </>
)

/** What the office decides, which a person sees but cannot change alone. */
export type OfficeProps = FieldsProps & { isOwn?: boolean }

/**
 * Gives props to spread onto a field. The default covers callers that leave `isOwn` out: they get
 * an empty object, which changes nothing about the field.
 */
export const byOffice = (isOwn = false) => (isOwn ? { disabled: true, hint: 'Diubah oleh tata usaha.' } : {})

/**
 * `isOwn` locks just the kind of work and the employment relation; rank, starting date and
 * education stay open to the person. The spread comes last, so its `disabled` and `hint` win over
 * props written before it.
 */
export const JobFields = ({ form, guru, isOwn }: OfficeProps) => (
  <>
    <RecordedChoice
      form={form}
      name="jenis_ptk"
      label="Jenis PTK (Fungsi Kerja)"
      placeholder="Pilih Jenis..."
      options={JENIS_PTK_OPTIONS}
      {...byOffice(isOwn)}
    />
    <RecordedChoice
      form={form}
      name="status_kepegawaian"
      label="Hubungan Kerja"
      placeholder="Pilih Status..."
      options={STATUS_KEPEGAWAIAN_OPTIONS}
      {...byOffice(isOwn)}
    />
    <TextField
      form={form}
      name="pangkat_golongan"
      label="Pangkat / Golongan"
      placeholder="misal: IV/a - Pembina"
      attachment={proof(guru, 'SK', 'SK Kepegawaian')}
    />
    <TextField form={form} type="date" name="tmt_guru" label="TMT Guru (Terhitung Mulai Tanggal)" />
    <RecordedChoice
      form={form}
      name="pendidikan_terakhir"
      label="Kualifikasi Pendidikan"
      placeholder="Pilih Pendidikan..."
      options={PENDIDIKAN_OPTIONS}
    />
  </>
)
