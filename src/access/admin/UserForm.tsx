/*
 * Creates, edits or shows one user account in a modal. The mode and the viewer's rights decide
 * which rules the schema applies and which fields appear, and the roles must be loaded before a
 * role can be chosen or judged. Valid values go to the save mutation without the password's
 * confirmation, and the modal closes only once that has succeeded.
 */
import { useQuery } from '@tanstack/react-query'
import { z } from 'zod'

import { useAuth } from '@/core/auth'
import { ActiveState } from '@/ui/controls/ActiveState'
import { Reading } from '@/ui/feedback/Feedback'
import { SelectField } from '@/ui/form/Choice'
import { Field, PasswordField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm, type FormMode } from '@/ui/form/FormModal'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { userApi } from './api'
import { rolesQuery, tenantOptionsQuery } from './queries'
import type { AccountStatus, Role, User } from './rules'
import { useSaveUser } from './writes'

type Props = { mode: FormMode; user?: User; onClose: () => void }

const titles = { create: 'Tambah Pengguna Baru', edit: 'Edit Pengguna', view: 'Detail Pengguna' }

const statuses = [
  { value: 'ACTIVE', label: 'Aktif' },
  { value: 'INACTIVE', label: 'Nonaktif' },
] satisfies { value: AccountStatus; label: string }[]

/**
 * Holds the rules that are the same in every mode. Text is trimmed before it is checked, so ' ab '
 * counts as 2 characters and is refused as a name. Password and school may be empty here, since
 * whether that is allowed depends on the mode and the role.
 */
const fields = z.object({
  full_name: z.string().trim().min(3, 'Nama lengkap minimal 3 karakter'),
  email: z.string().trim().pipe(z.email('Format email tidak valid')),
  password: z.string(),
  confirm_password: z.string(),
  role_id: z.string().min(1, 'Role wajib dipilih'),
  tenant_id: z.string(),
  status: z.enum(['ACTIVE', 'INACTIVE']),
})

/** Only an account of the platform itself belongs to no school. */
const schemaFor = (isNew: boolean, isPlatform: boolean, roles: Role[]) =>
  fields.superRefine(({ password, confirm_password, role_id, tenant_id }, context) => {
    // Puts the message at a field. It doesn't end the check, so several fields, or one field
    // twice, can be refused in one run.
    const refuse = (field: keyof z.infer<typeof fields>, message: string) =>
      context.addIssue({ code: 'custom', path: [field], message })
    // When editing, an empty password passes and means no change. A new account needs one, and any
    // password typed must have 8 characters: 'rahasia' with 7 is refused in both cases.
    if ((isNew || password) && password.length < 8) refuse('password', 'Password minimal 8 karakter')
    if (password && confirm_password !== password) refuse('confirm_password', 'Konfirmasi password tidak cocok')
    if (tenant_id) return
    // While the roles are not loaded nothing is found, and a missing school is then refused just
    // as for an ordinary role.
    const role = roles.find(({ id }) => id === role_id)
    if (role?.name !== 'SUPERADMIN') refuse('tenant_id', 'Tenant wajib dipilih untuk role ini')
    // Holds for any role, even SUPERADMIN. For a new GURU without a school both messages are
    // added, this one second.
    if (isNew && isPlatform) refuse('tenant_id', 'SUPERADMIN wajib memilih tenant untuk membuat user')
  })

export default function UserForm({ mode, user, onClose }: Props) {
  const { user: viewer, isSuperAdmin } = useAuth()
  const roles = useQuery(rolesQuery())
  const tenants = useQuery({ ...tenantOptionsQuery(), enabled: isSuperAdmin })
  // The form knows a role only by its id, so the save is given the list of roles as well.
  const save = useSaveUser(user, roles.data ?? [])
  const isNew = mode === 'create'
  // A super admin starts without a school and has to choose one. Others don't see that field, so
  // their own school is filled in for them.
  const ownTenant = isSuperAdmin ? '' : (viewer?.tenant_id ?? '')
  const form = useRecordForm({
    schema: schemaFor(isNew, isSuperAdmin, roles.data ?? []),
    blank: {
      email: '',
      full_name: '',
      password: '',
      confirm_password: '',
      role_id: '',
      tenant_id: ownTenant,
      status: 'ACTIVE',
    },
    mode,
    record: user,
    // Needs a user, so the modes that work on an existing account must be opened with one.
    readAgain: () => userApi.findUser(user!),
    failing: 'last',
    // Picks the fields by name to keep confirm_password out of the request. After a failure
    // onClose isn't called, and the typed values remain.
    save: ({ email, full_name, password, role_id, tenant_id, status }) =>
      save.mutate({ email, full_name, password, role_id, tenant_id, status }, { onSuccess: onClose }),
  })

  // The school is locked only if the account already has one; an account without any can still be
  // given a school. Until the schools are read, its id stands in for the name. The password fields
  // are missing when viewing, and required only for a new account.
  return (
    <FormModal
      title={titles[mode]}
      size={mode === 'view' ? 'lg' : 'md'}
      form={form}
      record={roles}
      save={save}
      submitText={isNew ? 'Simpan Pengguna' : undefined}
      onClose={onClose}
    >
      <TextField form={form} name="full_name" label="Nama Lengkap" required wide autoComplete="off" />
      <TextField form={form} name="email" label="Email" type="email" required wide autoComplete="off" />
      {roles.data ? (
        <SelectField
          form={form}
          name="role_id"
          label="Role"
          required
          placeholder="Pilih Role"
          options={roles.data.map(({ id, name }) => ({ value: id, label: name }))}
        />
      ) : (
        <Reading query={roles} name="Role" />
      )}
      <SelectField
        form={form}
        name="status"
        label="Status"
        required
        options={statuses}
        show={(status: AccountStatus) => <ActiveState isActive={status === 'ACTIVE'} />}
      />
      {isSuperAdmin && (
        <Field
          form={form}
          name="tenant_id"
          label="Tenant"
          wide
          // Moving an account to another school would leave its records behind.
          disabled={!!user?.tenant_id}
          show={(id: string) => tenants.data?.find((tenant) => tenant.id === id)?.name ?? id}
        >
          {(control) => (
            <SearchableSelect
              {...control}
              placeholder="Pilih Tenant"
              emptyMessage="Tenant tidak ditemukan."
              options={tenants.data?.map(({ id, name }) => ({ value: id, label: name }))}
              isLoading={tenants.isPending}
              isError={tenants.isError}
              refetch={tenants.refetch}
            />
          )}
        </Field>
      )}
      {mode !== 'view' && (
        <>
          <PasswordField
            form={form}
            name="password"
            label={isNew ? 'Password' : 'Password Baru'}
            required={isNew || undefined}
            hint={isNew ? 'Minimal 8 karakter' : 'Kosongkan jika tidak diganti'}
            autoComplete="new-password"
          />
          <PasswordField
            form={form}
            name="confirm_password"
            label="Konfirmasi Password"
            required={isNew || undefined}
            autoComplete="new-password"
          />
        </>
      )}
    </FormModal>
  )
}
