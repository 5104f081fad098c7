/*
 * Shows or edits a school's profile together with its letterhead, and saves both in one write. The
 * fields live in the record form, while the letterhead lines are kept beside it as keyed drafts
 * and are turned into stored lines again for the preview and the save. Watched form values and
 * lines are laid over the tenant, so the preview follows the typing. The mode belongs to the
 * parent, which is asked to change it through the callbacks.
 */
import { useQuery } from '@tanstack/react-query'
import { FileText, Pencil, School } from 'lucide-react'
import { useState } from 'react'
import { useWatch } from 'react-hook-form'
import { z } from 'zod'

import { academicQueries } from '@/academic/queries'
import { isVocational, jenjangList } from '@/academic/rules'
import { readAnew } from '@/core/cache'
import type { SystemConfig } from '@/core/systemConfig'
import type { Tenant } from '@/core/tenant'
import { tenantQueries } from '@/platform/tenants/queries'
import { resolveLetterhead } from '@/print/letterhead/rules'
import { useGuruOptions } from '@/teachers/queries'
import { SectionCard } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { useConfirm } from '@/ui/dialog/Confirm'
import { useUnsaved } from '@/ui/dialog/Unsaved'
import { SelectField, SwitchField } from '@/ui/form/Choice'
import { Field, TextField } from '@/ui/form/Field'
import { RecordFields, useRecordForm, type RecordForm } from '@/ui/form/FormModal'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { draftOf, linesToStore, type DraftLine } from './letterheadDraft'
import { LetterheadLines, LetterheadPreview } from './LetterheadEditor'
import { PictureUpload } from './PictureUpload'
import { useSaveProfile } from './writes'

const text = z.string()
/**
 * The name is the one text that must be filled, and trimming comes first, so a name of spaces is
 * refused. The letterhead lines aren't among these fields; save adds them to the values.
 */
const schema = z.object({
  name: text.trim().min(1, 'Nama sekolah wajib diisi'),
  address: text,
  phone: text,
  email: text,
  website: text,
  // Null leaves printouts their usual logo; an empty text means none.
  logo_url: text.nullable(),
  logo_daerah_url: text.nullable(),
  kepala_sekolah: text,
  nip_kepala: text,
  kepala_sekolah_guru_id: text,
  jenjang: text,
  kurikulum: text,
  durasi_smk: text,
  bpbk_summons_require_principal_approval: z.boolean(),
})
type Values = z.infer<typeof schema>

/**
 * The logos start as null and not as an empty text, since an empty one would say that the school
 * wants no logo.
 */
const blank: Values = {
  name: '',
  address: '',
  phone: '',
  email: '',
  website: '',
  logo_url: null,
  logo_daerah_url: null,
  kepala_sekolah: '',
  nip_kepala: '',
  kepala_sekolah_guru_id: '',
  jenjang: '',
  kurikulum: 'MERDEKA',
  durasi_smk: '3_TAHUN',
  bpbk_summons_require_principal_approval: true,
}

/**
 * The empty value is for a school without a level, and save sends it as null.
 */
const levels = [{ value: '', label: 'Belum dipilih' }, ...jenjangList.map((value) => ({ value, label: value }))]
const curricula = [
  { value: 'MERDEKA', label: 'Kurikulum Merdeka' },
  { value: 'K13', label: 'Kurikulum 2013' },
]
/**
 * Offered while isVocational holds for the level now in the form, so the field comes and goes as
 * the level is changed, before anything is saved.
 */
const lengths = [
  { value: '3_TAHUN', label: '3 Tahun (X–XII)' },
  { value: '4_TAHUN', label: '4 Tahun (X–XIII)' },
]

const askToSave = {
  title: 'Simpan Konfigurasi Sekolah & Kop Surat',
  description:
    'Apakah Anda yakin ingin menyimpan perubahan pada profil sekolah dan format Kop Surat? Format baru akan langsung diterapkan di seluruh dokumen cetak laporan Kelvora.',
  confirmText: 'Ya, Simpan',
  cancelText: 'Batal',
  style: 'info',
} as const

type Props = {
  tenant: Tenant
  /**
   * Read for the approval switch alone; the other fields shown here come from the tenant and the
   * organisation chart.
   */
  config: SystemConfig
  mode: 'view' | 'edit'
  /**
   * False for a user who may not edit, which leaves the edit button out.
   */
  onEdit: false | (() => void)
  onCancel: () => void
  onSaved: () => void
}

/** The profile and the letterhead, which are saved together. The lesson hours go along as others keep them. */
export function SchoolProfileForm({ tenant, config, mode, onEdit, onCancel, onSaved }: Props) {
  const confirm = useConfirm()
  const save = useSaveProfile(tenant.id)
  // Stays undefined until a line is touched, and so tells whether the lines were changed. Until
  // then the editor shows drafts made from the tenant's lines, and save sends the stored ones
  // back.
  const [edited, setLines] = useState<DraftLine[]>()
  const print_header_lines = edited ? linesToStore(edited) : tenant.print_header_lines
  const { bpbk_summons_require_principal_approval } = config
  // Who signs is the chart's principal as long as the profile names nobody.
  const { kepala_sekolah, nip_kepala } = useQuery(academicQueries.sekolah()).data ?? {}
  // Just the view fills in the chart's principal. In edit mode the name would land in the form and
  // be saved as if it had been typed, so there it appears as a hint under the empty field. The
  // number comes along with a name or not at all.
  const signer = mode === 'view' && kepala_sekolah ? { kepala_sekolah, nip_kepala } : {}
  const form = useRecordForm({
    schema,
    blank,
    mode,
    record: tenant,
    readAgain: () => readAnew(tenantQueries.detail(tenant.id)),
    // The address and contacts come from resolveLetterhead, given the tenant and its sekolah, and
    // not straight from the tenant's fields. The parameter hides the outer tenant, so this works
    // on the record it is handed.
    shown: (tenant) => {
      const { address, phone, email, website } = resolveLetterhead({
        tenant,
        sekolah: tenant.sekolah,
      })
      return { address, phone, email, website, bpbk_summons_require_principal_approval, ...signer }
    },
    // Nothing is sent unless the dialog is confirmed. The second argument is the record to build
    // on, and the tenant of this render serves where none is given.
    save: async (values, now = tenant) => {
      if (!(await confirm(askToSave))) return
      const { jenjang, kurikulum, kepala_sekolah_guru_id } = values
      // Selects give an empty text for no choice. Spread after the values, these replace it: a
      // jenjang of '' goes out as null, and an empty kurikulum as MERDEKA.
      const chosen = {
        jenjang: jenjang || null,
        kurikulum: kurikulum || 'MERDEKA',
        kepala_sekolah_guru_id: kepala_sekolah_guru_id || null,
      }
      // This form doesn't edit the lesson hours, yet the write carries them. They are copied from
      // now, so that a save of the profile doesn't put back older hours when now is the newer
      // record.
      const { shift_jam_pelajaran } = now
      // Lines changed here win. Untouched ones are taken from now for the same reason as the
      // lesson hours.
      const lines = edited ? print_header_lines : now.print_header_lines
      save.mutate({ ...values, ...chosen, shift_jam_pelajaran, print_header_lines: lines }, { onSuccess: onSaved })
    },
  })
  const values = useWatch({ control: form.control })
  // The record form knows nothing of the lines, so a change to them is reported on its own.
  useUnsaved(!!edited, save.isPending)
  const isEditing = mode === 'edit'
  // The later spread wins: what is typed covers the tenant's fields, and the lines in hand cover
  // both. Draft lines and preview both start from this.
  const shown = { ...tenant, ...values, print_header_lines }
  // The upload isn't an input of the form, so the value is set by hand, and shouldDirty makes it
  // count as a change. Removing a picture sets '' and not null, which means no logo rather than
  // the usual one.
  const logo = (name: 'logo_url' | 'logo_daerah_url', label: string) => (
    <PictureUpload
      name={label}
      url={values[name]}
      onChange={(url) => form.setValue(name, url, { shouldDirty: true })}
    />
  )

  return (
    <SectionCard
      title="Profil Sekolah & Kop Surat"
      icon={School}
      fullWidth
      actions={
        !isEditing &&
        onEdit && (
          <AppButton size="sm" onClick={onEdit}>
            <Pencil aria-hidden /> Ubah Profil
          </AppButton>
        )
      }
    >
      <div className="min-w-0 [&_footer]:foot-bar">
        <RecordFields
          form={form}
          save={{ isPending: save.isPending, error: null }}
          onClose={isEditing ? onCancel : undefined}
        >
          <div className="col-span-full grid gap-4 md:grid-cols-2 xl:grid-cols-3">
            <TextField form={form} name="name" label="Nama Sekolah" required />
            <SelectField form={form} name="jenjang" label="Jenjang" options={levels} />
            <SelectField form={form} name="kurikulum" label="Kurikulum" options={curricula} />
            {isVocational(values.jenjang ?? '') && (
              <SelectField form={form} name="durasi_smk" label="Lama Program" options={lengths} />
            )}
            <TextField form={form} name="address" label="Alamat" />
            <TextField form={form} name="phone" type="tel" label="Telepon" />
            <TextField form={form} name="email" type="email" label="Email" />
            <TextField form={form} name="website" label="Website" />
            {isEditing && <PrincipalChoice form={form} />}
            <TextField
              form={form}
              name="kepala_sekolah"
              label="Nama Kepala Sekolah"
              hint={
                !values.kepala_sekolah &&
                kepala_sekolah &&
                `Jika kosong: ${kepala_sekolah}, menurut struktur organisasi.`
              }
            />
            <TextField form={form} name="nip_kepala" label="NIP Kepala Sekolah" inputMode="numeric" />
            <SwitchField
              form={form}
              name="bpbk_summons_require_principal_approval"
              label="Surat panggilan BK perlu persetujuan kepala sekolah"
            />
          </div>
          <div className="col-span-full grid grid-cols-1 gap-4">
            <h3 className="flex items-center gap-2 border-t pt-4 font-semibold">
              <FileText aria-hidden className="size-4" /> Kop Surat
            </h3>
            {isEditing && (
              <>
                <div className="grid gap-4 md:grid-cols-2">
                  {logo('logo_daerah_url', 'Logo daerah')}
                  {logo('logo_url', 'Logo sekolah')}
                </div>
                <LetterheadLines lines={edited ?? draftOf(shown)} onChange={setLines} />
              </>
            )}
            <LetterheadPreview info={resolveLetterhead({ tenant: shown })} />
          </div>
        </RecordFields>
      </div>
    </SectionCard>
  )
}

/**
 * Takes the principal from the teachers' list and copies the name and number into the two text
 * fields beside it, where they can still be changed by hand.
 */
function PrincipalChoice({ form }: { form: RecordForm<Values> }) {
  const { rawList, options, isLoading, isError, refetch } = useGuruOptions({ jenisPtk: 'ALL' })
  // The id is set before the lookup, so clearing the choice reaches the form too. An id that isn't
  // in rawList stops at the guard and leaves the name and number as they stand.
  function choose(id: string) {
    const guru = rawList.find((one) => one.id === id)
    form.setValue('kepala_sekolah_guru_id', id, { shouldDirty: true })
    if (!guru) return
    form.setValue('kepala_sekolah', guru.nama_guru, { shouldDirty: true })
    form.setValue('nip_kepala', guru.nip, { shouldDirty: true })
  }
  return (
    <Field form={form} name="kepala_sekolah_guru_id" label="Kepala Sekolah dari Data Guru">
      {(control) => (
        <SearchableSelect
          {...control}
          {...{ options, isLoading, isError, refetch }}
          clearable
          placeholder="Pilih guru..."
          emptyMessage="Tidak ditemukan."
          onValueChange={choose}
        />
      )}
    </Field>
  )
}
