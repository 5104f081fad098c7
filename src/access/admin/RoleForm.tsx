/*
 * Adds a role or edits an existing one in a single dialog, where the presence of role decides the
 * titles, the messages and the id handed to the save. The dialog closes only once the save has
 * succeeded.
 */
import { z } from 'zod'

import { inList } from '@/core/records'
import { roleWord } from '@/core/roles'
import { TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { userApi } from './api'
import type { Role } from './rules'
import { useSaveRole } from './writes'

/**
 * Trimming comes before the length check, so ' A ' counts as one character and is refused. The
 * description may be left empty.
 */
const schema = z.object({
  name: z.string().trim().min(2, 'Nama role minimal 2 karakter'),
  description: z.string().trim(),
})

/** The application knows its own roles by their names. */
const isBuiltIn = ({ name }: Role) => roleWord(name) !== name

/**
 * The default export is what lazy loading needs. The name field is locked for a role whose name
 * roleWord turns into something else; the description stays open to change.
 */
export default function RoleForm({ role, onClose }: { role?: Role; onClose: () => void }) {
  const save = useSaveRole(role?.id)
  const form = useRecordForm({
    schema,
    blank: { name: '', description: '' },
    record: role,
    readAgain: inList(userApi.getRoles),
    save: (values) => save.mutate(values, { onSuccess: onClose }),
  })
  return (
    <FormModal
      title={role ? 'Edit Role' : 'Tambah Role'}
      size="md"
      form={form}
      save={save}
      failed={role ? 'Gagal memperbarui role' : 'Gagal membuat role'}
      submitText={role ? undefined : 'Simpan Role'}
      onClose={onClose}
    >
      <TextField
        form={form}
        name="name"
        label="Nama Role"
        required
        wide
        placeholder="PEMBINA_ASRAMA"
        {...(role &&
          isBuiltIn(role) && { disabled: true, hint: 'Nama role bawaan tetap: seluruh aplikasi memakainya.' })}
      />
      <TextareaField form={form} name="description" label="Deskripsi" rows={3} />
    </FormModal>
  )
}
