/*
 * Picks the form in which a user may edit the own profile, and holds the one for plain accounts.
 * The kind of `owner` decides: a student's record and a teacher's record open in the forms of
 * their domains, which report back through `onSaved`. Without an `owner` the account form reads
 * the account, sends only the fields that differ from it, reloads the session itself and closes.
 */
import { useQuery } from '@tanstack/react-query'
import { z } from 'zod'

import { JENIS_KELAMIN_OPTIONS } from '@/academic/reference/rules'
import { useWrite } from '@/core/cache'
import { dayOf } from '@/core/records'
import { SiswaOnboardingModal } from '@/students/record/embeds'
import { GuruForm } from '@/teachers/register/embeds'
import { Field, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { updateMyAccount, type AccountFields, getMyAccount } from './api'
import { myAccountQuery } from './queries'
import { reloadSession, type MyProfile } from './useMyProfile'

type Props = {
  me: MyProfile
  /** The record has been changed by the form of its own domain. */
  onSaved: () => void
  onClose: () => void
}

/** Students and staff change their record in its own form, everybody else the account. */
export default function EditProfileModal({ me, onSaved, onClose }: Props) {
  const { owner, siswa, isGuru } = me
  if (owner?.kind === 'SISWA') {
    return (
      <SiswaOnboardingModal
        siswa={siswa as never}
        mode="edit"
        activeSection="all"
        onSuccess={onSaved}
        onClose={onClose}
      />
    )
  }
  const title = isGuru ? 'Edit Data Guru' : 'Edit Profil'
  // No `owner` means no record id to open, so the account itself is edited. Below this line
  // `owner` is known to be there and not a student.
  if (!owner) return <AccountForm title={title} onClose={onClose} />
  return (
    <GuruForm
      title={title}
      guruId={owner.id}
      mode="edit"
      enableMapelAssignments={false}
      onSuccess={onSaved}
      onCancel={onClose}
    />
  )
}

const blank = { full_name: '', kode: '', no_hp: '', alamat: '', tanggal_lahir: '', jenis_kelamin: '' }

/**
 * The name is trimmed before its length is checked, so one made of blanks fails as well. The other
 * fields may stay empty.
 */
const schema = z.object({
  full_name: z.string().trim().min(1, 'Nama lengkap wajib diisi.'),
  kode: z.string(),
  no_hp: z.string(),
  alamat: z.string(),
  tanggal_lahir: z.string(),
  jenis_kelamin: z.string(),
})

/**
 * A date input takes nothing but a plain day. The form is filled through this function and the
 * comparison on saving uses it too; both must agree.
 */
const shown = (account: AccountFields) => ({ tanggal_lahir: dayOf(account.tanggal_lahir) })

function AccountForm({ title, onClose }: Pick<Props, 'onClose'> & { title: string }) {
  const account = useQuery(myAccountQuery())
  const save = useWrite(
    async (changes: AccountFields) => {
      await updateMyAccount(changes)
      // Reloaded after the update, so that the page behind the dialog gets the new values and not
      // the old ones.
      await reloadSession()
    },
    ['users'],
    { done: 'Profil berhasil diperbarui.' },
  )
  const form = useRecordForm({
    schema,
    blank,
    mode: 'edit',
    record: account.data,
    readAgain: getMyAccount,
    shown,
    save: (values, stored) => {
      // The stored date is brought into the form's shape first. Compared raw, a date with a time
      // in it would count as changed although nobody touched it.
      const known: AccountFields = { ...stored, ...(stored && shown(stored)) }
      // A missing or null stored value counts as the empty string the form shows for it. With
      // nothing stored for `no_hp`, '' is left out and '0811' is sent as { no_hp: '0811' };
      // emptying a stored '0899' does send ''.
      const changed = Object.entries(values).filter(
        ([field, value]) => value !== (known[field as keyof typeof known] ?? ''),
      )
      save.mutate(Object.fromEntries(changed), { onSuccess: onClose })
    },
  })
  return (
    <FormModal
      title={title}
      size="xl"
      form={form}
      record={account}
      name="Akun"
      save={save}
      submitText="Simpan"
      onClose={onClose}
    >
      <TextField form={form} wide name="full_name" label="Nama Lengkap" required autoComplete="name" />
      <TextField form={form} name="kode" label="Kode" />
      <TextField form={form} type="tel" name="no_hp" label="No HP" autoComplete="tel" />
      <TextareaField form={form} name="alamat" label="Alamat" rows={2} />
      <TextField form={form} type="date" name="tanggal_lahir" label="Tanggal Lahir" />
      <Field form={form} name="jenis_kelamin" label="Jenis Kelamin">
        {(control) => (
          <SearchableSelect
            emptyMessage="Tidak ada yang cocok."
            {...control}
            options={JENIS_KELAMIN_OPTIONS}
            placeholder="Pilih jenis kelamin"
            searchPlaceholder="Cari jenis kelamin..."
          />
        )}
      </Field>
    </FormModal>
  )
}
