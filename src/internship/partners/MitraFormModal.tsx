/*
 * Creates or edits a partner, either as a whole or by its contact details alone. Form values keep
 * empty text as '' and empty numbers as null; on saving they are turned into the record the caller
 * receives through onSubmit. The logo is uploaded at once when picked, and only its address enters
 * the form, so saving has to wait for a running upload. The position button and the chips for
 * majors likewise write into form fields, and nothing but the logo file leaves the form before it
 * is saved.
 */
import { useMutation } from '@tanstack/react-query'
import { useWatch } from 'react-hook-form'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { useJurusanOptions } from '@/academic/majors/queries'
import { allPages } from '@/core/lists'
import { dayOf, inList } from '@/core/records'
import { errorText } from '@/core/request'
import { hubinApi } from '@/internship/api'
import { HUBIN_ATTENDANCE_CONFIG } from '@/internship/attendance/distance'
import { AppButton } from '@/ui/controls/AppButton'
import { Chip } from '@/ui/controls/Chip'
import { FileButton } from '@/ui/controls/FileButton'
import { Field, NumberField, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, FormSection, useRecordForm, type RecordForm } from '@/ui/form/FormModal'

import { AgreementFields, agreementShape, blankAgreement, endsAfterStart } from './agreementFields'
import { MitraLogo } from './columns'
import { LocationPin } from './LocationPin'
import { competenciesOf, MITRA_CONTACT_FIELDS, toAgreementBody, type MitraBody } from './rules'

/**
 * Prefills a new partner's form and also replaces a radius that is left empty or comes down to 0.
 */
const RADIUS: number = HUBIN_ATTENDANCE_CONFIG.DEFAULT_RADIUS_METERS
/**
 * This is 2,097,152 bytes, compared with the file's size before the upload; a file of exactly this
 * size still passes.
 */
const LARGEST_LOGO = 2 * 1024 * 1024

const text = z.string().trim()
/**
 * Both bounds are allowed values. null passes too, because that is how an empty number field is
 * held.
 */
const within = (least: number, most: number) => {
  const message = `Isi dengan angka dari ${least} sampai ${most}`
  return z.number().min(least, message).max(most, message).nullable()
}

const wholeSchema = z
  .object({
    nama: text.min(1, 'Nama mitra wajib diisi'),
    bidang: text,
    alamat: text,
    logo_url: text,
    kontak: text,
    pic_nama: text,
    pic_jabatan: text,
    pic_telepon: text,
    pic_email: text,
    ...agreementShape,
    kuota_pkl: within(0, 999),
    kompetensi_keahlian: text,
    latitude: within(-90, 90),
    longitude: within(-180, 180),
    radius: within(0, 100_000),
  })
  .refine(...endsAfterStart)

type Values = z.input<typeof wholeSchema>

/**
 * Text fields start as '' and not null, as the schema takes only strings there; toRecord turns the
 * empty ones into null on the way out.
 */
const blank: Values = {
  nama: '',
  bidang: '',
  alamat: '',
  logo_url: '',
  kontak: '',
  pic_nama: '',
  pic_jabatan: '',
  pic_telepon: '',
  pic_email: '',
  ...blankAgreement,
  kuota_pkl: null,
  kompetensi_keahlian: '',
  latitude: null,
  longitude: null,
  radius: RADIUS,
}

/**
 * Every field is written, including those the contact form does not show, so their stored values
 * travel along unchanged. Whole numbers are made by cutting: a radius of 75.9 becomes 75, while
 * 0.5 becomes 0 and so the default. An empty quota becomes 0. The majors are split and joined
 * again, which evens out their separators, and an empty list becomes null.
 */
const toRecord = (values: Values): MitraBody => ({
  nama: values.nama,
  ...Object.fromEntries(
    (['logo_url', 'bidang', 'alamat', ...MITRA_CONTACT_FIELDS] as const).map((field) => [field, values[field] || null]),
  ),
  ...toAgreementBody(values),
  latitude: values.latitude || null,
  longitude: values.longitude || null,
  radius: Math.trunc(values.radius ?? 0) || RADIUS,
  kuota_pkl: Math.trunc(values.kuota_pkl ?? 0),
  kompetensi_keahlian: competenciesOf(values.kompetensi_keahlian).join(', ') || null,
})

type Props = {
  onClose: () => void
  onSubmit: (record: MitraBody) => unknown
  editingMitra?: MitraBody | null
  isPending?: boolean
  isEditKontakOnly?: boolean
}

export default function MitraFormModal({
  editingMitra: stored,
  isEditKontakOnly,
  isPending,
  onSubmit,
  onClose,
}: Props) {
  // Wrapping onSubmit in an async function makes a plain return value or a thrown error behave
  // like a promise. The dialog can therefore follow progress and show an error whatever the caller
  // returns.
  const submit = useMutation({ mutationFn: async (record: MitraBody) => onSubmit(record) })
  // In contact mode the schema accepts any values, since z.custom without a check passes
  // everything. A stored record with an id can be read again from all pages of the list, so it is
  // found wherever it stands; a new one has nothing to look up.
  const form = useRecordForm({
    // Nobody can mend a field that is hidden.
    schema: isEditKontakOnly ? z.custom<Values>() : wholeSchema,
    blank,
    record: stored ?? undefined,
    readAgain: stored && 'id' in stored ? inList(() => allPages(hubinApi.getMitra)) : undefined,
    // The stored dates are passed through dayOf for the two date fields; the record itself is left
    // as it is.
    shown: (mitra) => ({
      mou_tanggal_mulai: dayOf(mitra.mou_tanggal_mulai),
      mou_tanggal_berakhir: dayOf(mitra.mou_tanggal_berakhir),
    }),
    save: (values) => submit.mutate(toRecord(values)),
  })
  // The upload is held here and not in Logo because its pending state must also hold back the save
  // button.
  const logo = useLogoUpload(form)
  // The same fields stand alone in contact mode and inside a section of the full form; a field
  // added here appears in both.
  const contact = (
    <>
      <TextField form={form} name="kontak" label="Telepon Perusahaan" type="tel" wide />
      <TextField form={form} name="pic_nama" label="Nama PIC" />
      <TextField form={form} name="pic_jabatan" label="Jabatan PIC" />
      <TextField form={form} name="pic_telepon" label="No. HP PIC" type="tel" />
      <TextField form={form} name="pic_email" label="Email PIC" type="email" />
    </>
  )
  return (
    <FormModal
      title={
        isEditKontakOnly
          ? `Perbarui Kontak ${stored?.nama ?? 'Perusahaan'}`
          : stored
            ? 'Edit Profil & MoU Mitra'
            : 'Tambah Mitra Baru'
      }
      form={form}
      // A logo that is still on its way belongs to the record.
      save={{ isPending: !!isPending || submit.isPending || logo.isPending, error: submit.error }}
      onClose={onClose}
    >
      {isEditKontakOnly ? (
        contact
      ) : (
        <>
          <Logo form={form} upload={logo} />
          <TextField form={form} name="nama" label="Nama Mitra" required />
          <TextField form={form} name="bidang" label="Bidang Usaha" />
          <TextareaField form={form} name="alamat" label="Alamat" rows={2} />
          <FormSection title="Kontak">{contact}</FormSection>
          <FormSection title="Kerja Sama">
            <AgreementFields form={form} />
            <NumberField form={form} name="kuota_pkl" label="Kuota PKL" min={0} inputMode="numeric" />
            <Field form={form} name="kompetensi_keahlian" label="Kompetensi Keahlian" wide>
              {({ id, value, onChange }) => <MajorChips id={id} value={value} onChange={onChange} />}
            </Field>
          </FormSection>
          <FormSection title="Titik Presensi">
            <LocationPin
              stored={stored}
              onTake={({ lat, lon, address, isNamed }) => {
                // shouldDirty marks the field as changed, which setValue does not do by itself.
                form.setValue('latitude', lat, { shouldDirty: true })
                form.setValue('longitude', lon, { shouldDirty: true })
                // An address already in the field is kept. The found one is used only if the
                // lookup gave a real name and the field is empty at the moment of the click.
                if (isNamed && !form.getValues('alamat')) form.setValue('alamat', address, { shouldDirty: true })
              }}
            />
            <NumberField form={form} name="latitude" label="Latitude" step="any" inputMode="text" />
            <NumberField form={form} name="longitude" label="Longitude" step="any" inputMode="text" />
            <NumberField form={form} name="radius" label="Radius Presensi (meter)" inputMode="numeric" />
          </FormSection>
        </>
      )}
    </FormModal>
  )
}

const useLogoUpload = (form: RecordForm<Values>) =>
  useMutation({
    mutationFn: hubinApi.uploadMitraLogo,
    onSuccess: (url) => {
      // A request can succeed and still bring no address; that counts as a failure here, and the
      // previous logo stays in the form.
      if (!url) return void toast.error('Gagal mendapatkan tautan berkas logo')
      form.setValue('logo_url', url, { shouldDirty: true })
      toast.success('Logo perusahaan berhasil diunggah!')
    },
    onError: (error) => toast.error(errorText(error, 'Gagal mengunggah file logo')),
  })

type LogoProps = { form: RecordForm<Values>; upload: ReturnType<typeof useLogoUpload> }

function Logo({ form, upload }: LogoProps) {
  // Watching just these two fields keeps the preview in step with typing while re-rendering this
  // component, not the whole form. Removing the logo sets '', which is saved as null.
  const [nama, logo_url] = useWatch({ control: form.control, name: ['nama', 'logo_url'] })
  return (
    <div className="col-span-full flex items-center gap-3">
      <MitraLogo {...{ nama, logo_url }} />
      <FileButton
        fileLabel="Berkas logo"
        accept="image/png,image/jpeg,image/webp"
        isLoading={upload.isPending}
        onPick={(file) =>
          file.size > LARGEST_LOGO ? toast.error('Ukuran file logo maksimal 2 MB') : upload.mutate(file)
        }
      >
        Unggah Logo
      </FileButton>
      {logo_url && (
        <AppButton variant="remove" onClick={() => form.setValue('logo_url', '', { shouldDirty: true })}>
          Hapus Logo
        </AppButton>
      )}
    </div>
  )
}

/** The school's majors, and whatever else an import has written. */
function MajorChips({ id, value, onChange }: { id: string; value: string; onChange: (value: string) => void }) {
  // A stored item may be any of these four spellings of a major. The full name must stay last,
  // because the chip's title takes the last entry.
  const majors = useJurusanOptions().rawList.map((major) => ({
    label: major.kode || major.nama,
    names: [major.id, major.kode, major.singkatan, major.nama],
  }))
  const items = competenciesOf(value)
  // Items that match no major get chips of their own, so they stay visible and can be switched
  // off. Once off, such a chip disappears, since it exists only through the value. While the
  // majors are not loaded, all items appear this way.
  const others = items.filter((item) => !majors.some(({ names }) => names.includes(item)))
  return (
    <div id={id} role="group" aria-label="Kompetensi Keahlian" className="flex flex-wrap gap-1.5">
      {[...majors, ...others.map((label) => ({ label, names: [label] }))].map(({ label, names }) => {
        // With items TKJ and Las, the chip of the major TKJ has rest [Las]; one is fewer than two,
        // so it is on, and a click writes 'Las'. Filtering by all spellings removes a major that
        // was entered twice under different ones. Switching on adds the label at the end.
        const rest = items.filter((item) => !names.includes(item))
        const isOn = rest.length < items.length
        return (
          <Chip
            key={label}
            isOn={isOn}
            title={names.at(-1)}
            onClick={() => onChange((isOn ? rest : [...items, label]).join(', '))}
          >
            {label}
          </Chip>
        )
      })}
    </div>
  )
}
