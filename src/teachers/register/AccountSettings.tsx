/*
 * Edits somebody's phone number, sign-in email and password in one card. Phone and email are
 * filled from the record, or from its linked User where the record has none; the password begins
 * blank. A successful save resets the form to what was sent and empties the password again.
 */
import { z } from 'zod'

import { guruApi } from '@/teachers/api'
import type { Guru } from '@/teachers/rules'
import { SectionCard } from '@/ui/cards/SectionCard'
import { PasswordField, TextField } from '@/ui/form/Field'
import { RecordFields, useRecordForm } from '@/ui/form/FormModal'

import { accountEmail } from './rules'
import { useChangeGuru } from './writes'

const blank = { no_hp: '', email: '', password: '' }

/**
 * emailOf is defined further down, which works because this runs only at render, after the module
 * has loaded.
 */
const schemaFor = (guru: Guru) =>
  z.object({ no_hp: z.string().trim(), email: accountEmail(emailOf(guru)), password: z.string() })

const emailOf = ({ email, User }: Guru) => email || User?.email || ''

/** How somebody is reached and signs in. */
export function AccountSettings({ guru }: { guru: Guru }) {
  const { id } = guru
  const save = useChangeGuru({ done: 'Pengaturan akun & kontak guru berhasil disimpan!' })
  const form = useRecordForm({
    schema: schemaFor(guru),
    blank,
    record: guru,
    readAgain: guruApi.detail,
    shown: (stored) => ({ no_hp: stored.no_hp || stored.User?.no_hp || '', email: emailOf(stored) }),
    // An empty password is left out of the changes, since spreading an empty string adds nothing.
    // After success keepDirtyValues is off, as the typed password would otherwise outlive the
    // reset.
    save: ({ password, ...contact }) =>
      save.mutate(
        { id, changes: { ...contact, ...(password && { password }) } },
        { onSuccess: () => form.reset({ ...contact, password: '' }, { keepDirtyValues: false }) },
      ),
  })
  return (
    <SectionCard title="Akun & Kontak" fullWidth className="[&_footer]:static [&_footer]:pb-0">
      <RecordFields form={form} save={save} submitText="Simpan Akun & Kontak" failed="Gagal memperbarui akun guru.">
        <TextField form={form} type="tel" name="no_hp" label="No. HP (WhatsApp)" />
        <TextField form={form} type="email" name="email" label="Email Login" autoComplete="off" />
        <PasswordField
          form={form}
          wide
          name="password"
          label="Password Baru"
          hint="Kosongkan bila tidak diganti."
          autoComplete="new-password"
        />
      </RecordFields>
    </SectionCard>
  )
}
