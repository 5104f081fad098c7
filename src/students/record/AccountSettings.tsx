/*
 * Edits a student's login and the parents' number, and sends the parents their portal link. The
 * form and the sending are separate writes: sending passes only the student's id, so a number that
 * is typed but not yet saved plays no part in it.
 */
import { Send } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { useWrite } from '@/core/cache'
import { sendParentPortalAccessWa, siswaApi } from '@/students/api'
import type { ParentAccessInfo, Siswa } from '@/students/rules'
import { useChangeSiswa } from '@/students/writes'
import { accountEmail } from '@/teachers/register/rules'
import { SectionCard } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { PasswordField, TextField } from '@/ui/form/Field'
import { RecordFields, useRecordForm } from '@/ui/form/FormModal'

import ParentAccessLinkModal from './ParentAccessLinkModal'
import { recordedValues } from './rules'

/**
 * The password starts empty, and left so it means no change.
 */
const blank = { no_hp_ortu: '', email: '', password: '' }

/**
 * Built for each student, because the rule for the email takes the recorded address into account.
 * The address is turned to lower case before it is saved.
 */
const schemaFor = (siswa: Siswa) =>
  z.object({
    no_hp_ortu: z.string().trim(),
    email: accountEmail(recordedValues(siswa).email).toLowerCase(),
    password: z.string().trim(),
  })

/** How the student signs in, and how the parents are reached. */
export function AccountSettings({ siswa }: { siswa: Siswa }) {
  const { id } = siswa
  const save = useChangeSiswa({ done: 'Pengaturan akun & kontak siswa berhasil disimpan!' })
  // `form` is used inside its own definition, which works because `onSuccess` runs long after it
  // has been assigned.
  const form = useRecordForm({
    schema: schemaFor(siswa),
    blank,
    record: siswa,
    readAgain: siswaApi.detail,
    // The email comes from `recordedValues`, as in the schema, so the field starts with the very
    // address that the rule was given.
    shown: (stored) => ({ email: recordedValues(stored).email }),
    // An emptied phone number is sent as null and so cleared, while an empty email or password is
    // sent as undefined and so left out of the changes. After success the form takes the typed
    // values as its new starting point, with the password emptied. `keepDirtyValues: false` lets
    // this overwrite fields that were edited, or the password would stay in its field.
    save: ({ password, ...typed }) =>
      save.mutate(
        {
          id,
          changes: {
            no_hp_ortu: typed.no_hp_ortu || null,
            email: typed.email || undefined,
            password: password || undefined,
          },
        },
        { onSuccess: () => form.reset({ ...typed, password: '' }, { keepDirtyValues: false }) },
      ),
  })
  return (
    <div className="grid items-start gap-2 lg:grid-cols-2 lg:gap-3">
      <SectionCard title="Akun & Kontak" fullWidth className="[&_footer]:static [&_footer]:pb-0">
        <RecordFields form={form} save={save} submitText="Simpan Akun & Kontak" failed="Gagal menyimpan akun siswa.">
          <TextField form={form} type="tel" name="no_hp_ortu" label="No. WhatsApp Orang Tua" />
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
      <ParentPortal siswa={siswa} />
    </div>
  )
}

function ParentPortal({ siswa }: { siswa: Siswa }) {
  // Holds the access data for as long as the dialog with the link is open; closing it sets this
  // back to undefined.
  const [unsent, showUnsent] = useState<ParentAccessInfo>()
  const access = useWrite(sendParentPortalAccessWa, [], { failed: 'Gagal mengirim akses WhatsApp.' })
  const send = () =>
    access.mutate(siswa.id, {
      // Only an explicit `waSent` of false opens the dialog. An answer without data, or without
      // that field, counts as sent and shows the server's message or the default text.
      onSuccess: ({ data, message }) => {
        // A link that the gateway could not send is no success yet: it is handed over to be sent by hand.
        if (data?.waSent === false) showUnsent({ ...data, siswaName: siswa.nama_siswa })
        else toast.success(message || 'Pesan WhatsApp akses portal orang tua berhasil dikirim!')
      },
    })
  return (
    <SectionCard title="Portal Orang Tua" fullWidth>
      <p className="text-base text-muted">
        Orang tua masuk tanpa kata sandi, melalui tautan yang dikirim ke WhatsApp mereka.
      </p>
      <AppButton variant="outline" className="justify-self-start" isLoading={access.isPending} onClick={send}>
        {!access.isPending && <Send aria-hidden />} Kirim Akses via WhatsApp
      </AppButton>
      {unsent && <ParentAccessLinkModal info={unsent} onClose={() => showUnsent(undefined)} />}
    </SectionCard>
  )
}
