/*
 * Creates a tenant or edits an existing one in the same modal form, depending on whether a
 * tenantId is given. When editing, the stored record is queried and handed to the form; submitted
 * values pass the schema and reach saveTenant, which picks the call and shapes the data. The write
 * names the 'tenants' data as changed, and onSuccess lets the caller carry on after it.
 */
import { useQuery } from '@tanstack/react-query'
import { useWatch } from 'react-hook-form'
import { z } from 'zod'

import { readAnew, useWrite } from '@/core/cache'
import { isWebAddress } from '@/core/links'
import { exampleSchool, platformDomain } from '@/core/platform'
import { tenantApi } from '@/core/tenant'
import { Field, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { tenantQueries } from './queries'
import { tenantStatusLabels } from './rules'

/**
 * A listed folder must be followed by a slash: 'uploads/logo.png' passes, 'uploads.png' does not.
 * Anything that starts with a slash passes as well.
 */
const isStoredPath = (url: string) => /^(\/|(uploads|storage|kelvora-storage|academic|api)\/)/.test(url)

/**
 * The /\S/ checks ask for one visible character without altering the value, so '   ' is refused
 * while ' A ' passes with its spaces. An empty logo address is accepted because the field is
 * optional.
 */
const schema = z.object({
  name: z.string().regex(/\S/, 'Nama tenant wajib diisi'),
  absensi_mode: z.enum(['SIMPLE', 'MULTI_SESI'], 'Mode absensi wajib dipilih'),
  subdomain: z.string().regex(/\S/, 'Subdomain wajib diisi'),
  custom_domain: z.string(),
  // An uploaded logo is known by its path on the server.
  logo_url: z
    .string()
    .refine((url) => !url || isStoredPath(url) || isWebAddress(url), 'Masukkan alamat web yang valid'),
  status: z.string(),
})
type Values = z.infer<typeof schema>

/**
 * Typed by the schema, so a field added there must get a starting value here.
 */
const blank: Values = {
  name: '',
  absensi_mode: 'SIMPLE',
  subdomain: '',
  custom_domain: '',
  logo_url: '',
  status: 'ACTIVE',
}

const modes = [
  { value: 'SIMPLE', label: 'Simple - Gerbang & Rekap Dasar' },
  { value: 'MULTI_SESI', label: 'Multi Sesi - Fitur Lengkap' },
]

function saveTenant(id: string | undefined, values: Values) {
  // The subdomain is sent under two names, subdomain and domain, for new and existing tenants
  // alike.
  const tenant = { ...values, domain: values.subdomain }
  if (!id) return tenantApi.createTenant(tenant)
  // On an update, a custom domain that is empty or only spaces is sent as null, and any other is
  // trimmed: ' app.sekolah.test ' becomes 'app.sekolah.test'. A new tenant's values go out as they
  // were entered.
  const changes = {
    ...tenant,
    custom_domain: values.custom_domain.trim() || null,
    logo_url: values.logo_url || undefined,
  }
  return tenantApi.updateTenant(id, changes)
}

type Props = { tenantId?: string; onSuccess: () => void; onCancel: () => void }

/**
 * PENDING_DELETION is offered only to a tenant that already has it, so the select can still show
 * that tenant's current status.
 */
export default function TenantForm({ tenantId, onSuccess, onCancel }: Props) {
  // Hooks cannot be called conditionally, so this runs for a new tenant too, with an undefined id.
  const tenant = useQuery(tenantQueries.detail(tenantId))
  const save = useWrite((values: Values) => saveTenant(tenantId, values), ['tenants'], {
    done: 'Tenant berhasil disimpan',
  })
  const form = useRecordForm({
    schema,
    blank,
    mode: tenantId ? 'edit' : 'create',
    record: tenant.data,
    // These are the same query options as above, so the reread concerns the very record that the
    // form was filled from.
    readAgain: () => readAnew(tenantQueries.detail(tenantId)),
    save: (values) => save.mutate(values, { onSuccess }),
  })
  // Watching this one field renders the form again when the mode changes, which keeps the hint
  // under the select in step with the choice.
  const isSimple = useWatch({ control: form.control, name: 'absensi_mode' }) === 'SIMPLE'
  // Only the school itself asks for its deletion.
  const statuses = Object.entries(tenantStatusLabels)
    .filter(([value]) => value !== 'PENDING_DELETION' || value === tenant.data?.status)
    .map(([value, label]) => ({ value, label }))
  return (
    <FormModal
      title={tenantId ? 'Edit Tenant' : 'Tambah Tenant Baru'}
      form={form}
      record={tenant}
      name="Data tenant"
      save={save}
      submitText={save.isPending ? 'Menyimpan...' : tenantId ? 'Update' : 'Simpan'}
      failed="Terjadi kesalahan saat menyimpan tenant"
      onClose={onCancel}
    >
      <TextField form={form} name="name" label="Nama Tenant" required placeholder="Masukkan nama tenant" />
      <Field
        form={form}
        name="absensi_mode"
        label="Mode Absensi"
        required
        hint={
          isSimple
            ? 'Mode sederhana dengan fitur gerbang dan rekap dasar'
            : 'Mode lengkap dengan manajemen sesi, absensi manual, dan rekap detail'
        }
      >
        {(control) => (
          <SearchableSelect
            {...control}
            options={modes}
            placeholder="Pilih Mode Absensi"
            searchPlaceholder="Cari mode..."
            emptyMessage="Tidak ditemukan."
          />
        )}
      </Field>
      <TextField
        form={form}
        name="subdomain"
        label="Subdomain"
        required
        placeholder={`${exampleSchool} (tanpa domain)`}
        hint={`Alamat utama akses aplikasi (${exampleSchool}.${platformDomain})`}
      />
      <TextField
        form={form}
        name="custom_domain"
        label="Custom Domain (Opsional)"
        placeholder={`app.${exampleSchool}.sch.id`}
        hint="Domain kustom milik sekolah"
      />
      <TextField form={form} name="logo_url" type="url" label="URL Logo" placeholder="https://example.com/logo.png" />
      <Field form={form} name="status" label="Status">
        {(control) => (
          <SearchableSelect
            {...control}
            options={statuses}
            placeholder="Pilih Status"
            searchPlaceholder="Cari status..."
            emptyMessage="Tidak ditemukan."
          />
        )}
      </Field>
    </FormModal>
  )
}
