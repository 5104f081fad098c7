/*
 * Edits the cooperative's profile, with a live letterhead preview beside the form. The stored
 * settings fill the form, and the preview follows the name, legal number and logo as they are
 * typed, before anything is saved. Uploading a logo only puts its address into the form, so the
 * profile keeps the old one until the user saves. Without `canEdit` the form opens in view mode
 * and the upload button is left out.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { useWatch } from 'react-hook-form'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { logger } from '@/core/logger'
import { errorText, resolveMediaUrl } from '@/core/request'
import { uploadLooseFile } from '@/core/uploads'
import KopSuratPreview from '@/print/letterhead/KopSuratPreview'
import { signedToday, useDocumentSigners } from '@/print/signers/useDocumentSigners'
import { SectionCard } from '@/ui/cards/SectionCard'
import { FileButton } from '@/ui/controls/FileButton'
import { TextareaField, TextField } from '@/ui/form/Field'
import { FormSection, RecordFields, useRecordForm } from '@/ui/form/FormModal'

import { coopSettingsApi } from './api'
import { coopSettingsQuery } from './queries'
import { useSaveProfile } from './writes'

const text = z.string().trim()

/**
 * The email may stay blank and is checked only when filled in. The rate remains a string: its
 * comma becomes a point before the range check, so `1,7` is saved as `1.7`. Letters turn into
 * `NaN`, which fails both comparisons and is refused, while 0 and 100 themselves are accepted.
 */
const schema = z.object({
  cooperative_name: text.min(1, 'Nama koperasi wajib diisi'),
  cooperative_legal_no: text,
  cooperative_address: text,
  cooperative_phone: text,
  cooperative_email: text.refine((email) => !email || z.email().safeParse(email).success, 'Format email tidak valid'),
  cooperative_website: text,
  cooperative_logo_url: text,
  cooperative_default_interest_rate: text
    .transform((rate) => rate.replace(',', '.'))
    .refine((rate) => Number(rate) >= 0 && Number(rate) <= 100, 'Bunga harus antara 0 dan 100'),
  signatures: z.object({ ketua: text, bendahara: text, kepsek: text }),
})

/**
 * The rate is text here too, matching the schema and its text field; a number would not pass
 * `z.string()`.
 */
const blank = {
  cooperative_name: '',
  cooperative_legal_no: '',
  cooperative_address: '',
  cooperative_phone: '',
  cooperative_email: '',
  cooperative_website: '',
  cooperative_logo_url: '',
  cooperative_default_interest_rate: '',
  signatures: { ketua: '', bendahara: '', kepsek: '' },
}

export default function CooperativeProfileForm({ canEdit }: { canEdit: boolean }) {
  const profile = useQuery(coopSettingsQuery())
  const save = useSaveProfile()
  // These names serve only as placeholders in the signer fields. They show who would sign if a
  // field stays blank, and are not sent with the form, so a blank field is saved as blank and can
  // follow a later change of office.
  const signers = useDocumentSigners(signedToday)
  const form = useRecordForm({
    schema,
    blank,
    record: profile.data,
    readAgain: coopSettingsApi.get,
    mode: canEdit ? 'edit' : 'view',
    save: (values) => save.mutate(values),
  })
  // Subscribes to just these three fields, in the order they are taken apart here. The names and
  // the variables must be kept in step, or the preview would show one value in another's place.
  const [name, legalNo, logo] = useWatch({
    control: form.control,
    name: ['cooperative_name', 'cooperative_legal_no', 'cooperative_logo_url'],
  })
  // Its pending state is merged into the one given to `RecordFields`, so the form counts as busy
  // during an upload and a save does not go out with the old logo address.
  const upload = useMutation({
    mutationFn: uploadLooseFile,
    // An empty answer leaves the current address alone. `setValue` does not mark a field as edited
    // by itself; without `shouldDirty` a new logo as the only change would not count as one.
    onSuccess: (url) => url && form.setValue('cooperative_logo_url', url, { shouldDirty: true }),
    // The user sees the server's reason where there is one, such as a file that is no image, and
    // the general sentence otherwise. The logo field keeps its earlier address.
    onError(error) {
      logger.error('Failed to upload cooperative logo:', error)
      toast.error(errorText(error, 'Gagal mengunggah logo.'))
    },
  })
  return (
    <div className="grid grid-cols-1 items-start gap-3 xl:grid-cols-[2fr_1fr]">
      <SectionCard title="Profil Koperasi" fullWidth className="[&_footer]:foot-bar">
        <RecordFields
          form={form}
          record={profile}
          name="Profil koperasi"
          save={{ ...save, isPending: save.isPending || upload.isPending }}
          failed="Gagal menyimpan profil koperasi"
        >
          <TextField form={form} name="cooperative_name" label="Nama Koperasi" required />
          <TextField form={form} name="cooperative_legal_no" label="Nomor Badan Hukum" />
          <TextareaField form={form} name="cooperative_address" label="Alamat" rows={2} />
          <TextField form={form} name="cooperative_phone" label="Telepon" type="tel" />
          <TextField form={form} name="cooperative_email" label="Email" type="email" />
          <TextField form={form} name="cooperative_website" label="Situs Web" />
          <TextField
            form={form}
            name="cooperative_default_interest_rate"
            label="Bunga Pinjaman (% per bulan)"
            inputMode="decimal"
          />
          <div className="col-span-full flex items-end gap-2 *:first:grow">
            <TextField form={form} name="cooperative_logo_url" label="Alamat Logo" />
            {canEdit && (
              <FileButton
                className="mb-1"
                fileLabel="Berkas logo"
                accept="image/*"
                isLoading={upload.isPending}
                onPick={(file) => upload.mutate(file)}
              >
                Unggah Logo
              </FileButton>
            )}
          </div>
          <FormSection title="Penanda Tangan Dokumen">
            <p className="col-span-full text-sm text-muted">
              Yang dikosongkan mengikuti struktur organisasi sekolah, juga setelah pejabatnya berganti.
            </p>
            <TextField
              form={form}
              name="signatures.ketua"
              label="Ketua Koperasi"
              placeholder={signers.ketuaKoperasi.personName}
            />
            <TextField
              form={form}
              name="signatures.bendahara"
              label="Bendahara Koperasi"
              placeholder={signers.bendaharaKoperasi.personName}
            />
            <TextField
              form={form}
              name="signatures.kepsek"
              label="Kepala Sekolah"
              placeholder={signers.kepsek.personName}
            />
          </FormSection>
        </RecordFields>
      </SectionCard>
      {profile.data && (
        <KopSuratPreview cooperativeName={name} cooperativeLegalNo={legalNo} effectiveLogoUrl={resolveMediaUrl(logo)} />
      )}
    </div>
  )
}
