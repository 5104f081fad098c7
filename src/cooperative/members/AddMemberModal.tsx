/*
 * A form that adds a member, either from a student or teacher on record or as an outsider typed in
 * by hand. `isExternal` and `person` steer it: the schema, the state of each field and the data
 * sent all depend on them. Picking a person copies their details into the form, and changing the
 * origin empties them again. Two reads supply the proposed number and the default PIN and
 * password.
 */
import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useWatch } from 'react-hook-form'
import { z } from 'zod'

import { TabSwitcher } from '@/ui/controls/Tabs'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { PasswordField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { PersonSource, type PickedPerson } from './PersonSource'
import { memberQueries } from './queries'
import { isPin } from './rules'
import { usePinOnly } from './usePinOnly'
import { useAddMember } from './writes'

const PICK_FIRST = 'Pilih Siswa/Guru terlebih dahulu'

/**
 * The fields alone let an empty email, phone, address or PIN pass; what is required depends on the
 * origin and is decided in `superRefine`. `z.custom` without a check only gives `person` its type
 * and refuses nothing.
 */
const schema = z
  .object({
    isExternal: z.boolean(),
    person: z.custom<PickedPerson | null>(),
    memberNo: z.string().trim().min(1, 'Nomor anggota wajib diisi.'),
    name: z.string().trim(),
    email: z.string().trim(),
    phone: z.string().trim(),
    address: z.string().trim(),
    pin: z.string().refine((pin) => !pin || isPin(pin), 'PIN harus berupa 6 digit angka.'),
  })
  .superRefine(({ isExternal, person, name, email, phone }, context) => {
    const refuse = (field: string, message: string) => context.addIssue({ code: 'custom', path: [field], message })
    // For an internal member the name cannot be typed, so an empty one is answered with the
    // request to pick somebody.
    if (!name) refuse('name', isExternal ? 'Nama lengkap wajib diisi.' : PICK_FIRST)
    if (isExternal && !email) refuse('email', 'Email wajib diisi.')
    // An email that came from the school's record is not checked for its form: its field is
    // locked, and an error there could not be corrected by the user.
    if (email && !person?.email && !z.email().safeParse(email).success) refuse('email', 'Format email tidak valid.')
    if (isExternal && !phone) refuse('phone', 'Nomor telepon wajib diisi.')
  })

/**
 * Serves both as the blank form and as what is filled in when nobody is picked.
 */
const nobody = { name: '', email: '', phone: '', address: '' }

const origins = [
  { id: 'internal', label: 'Siswa / Guru (Internal)' },
  { id: 'external', label: 'Umum / Kantin (Eksternal)' },
] as const

export default function AddMemberModal({ onClose }: { onClose: () => void }) {
  const nextNumber = useQuery(memberQueries.nextNumber())
  const defaults = useQuery(memberQueries.defaults())
  const save = useAddMember()
  // The memo keeps `record` the same object until the proposed number changes, so that an ordinary
  // render does not hand the form a new one.
  const form = useRecordForm({
    schema,
    mode: 'create',
    blank: { isExternal: false, person: null, memberNo: '', ...nobody, pin: '' },
    // The proposed number fills its field unless something has been typed there.
    record: useMemo(() => (nextNumber.data ? { memberNo: nextNumber.data } : undefined), [nextNumber.data]),
    // An empty PIN is left out altogether instead of being sent as an empty string. For an
    // outsider `person` is null, so type and id are undefined.
    save: ({ person, pin, ...fields }) =>
      save.mutate(
        {
          ...fields,
          ...(pin && { pin }),
          personType: person?.type,
          personId: person?.id,
          proposedNo: nextNumber.data,
        },
        { onSuccess: onClose },
      ),
  })
  const [isExternal, person] = useWatch({ control: form.control, name: ['isExternal', 'person'] })

  // Overwrites all four fields, also those completed by hand, so that an email typed for one
  // person is never saved with the next. Setting values does not validate them here, so the errors
  // of the earlier choice are cleared separately.
  function pick(picked: PickedPerson | null) {
    form.setValue('person', picked, { shouldDirty: true })
    for (const field of ['name', 'email', 'phone', 'address'] as const) {
      form.setValue(field, (picked ?? nobody)[field], { shouldDirty: true })
    }
    form.clearErrors()
  }

  /** What the school's record has is shown; what it lacks may be completed here. */
  function stateOf(field: keyof typeof nobody, typed: string, completed?: string) {
    if (isExternal) return { placeholder: typed, required: field === 'address' ? undefined : (true as const) }
    // Looks at the person's record and not at the form's value; otherwise the field would lock
    // after the first letter typed. Somebody with an email but no phone gets a locked email and an
    // open phone. The name passes no `completed` text and so stays locked for internal members.
    const isOpen = !!person && !!completed && !person[field]
    return { disabled: !isOpen, placeholder: isOpen ? completed : person ? 'Terisi otomatis' : PICK_FIRST }
  }

  const hasHolder = isExternal || !!person
  // Gets the means to read the PIN and to put an earlier value back. Its handler sits on the
  // element around the field, where the key presses bubble up.
  const hearReader = usePinOnly(
    () => form.getValues('pin'),
    (before) => form.setValue('pin', before),
  )
  return (
    <FormModal
      title="Tambah Anggota Baru"
      form={form}
      save={save}
      failed="Gagal menambahkan anggota."
      onClose={onClose}
    >
      <TabSwitcher
        aria-label="Asal anggota"
        className="col-span-full w-auto *:shrink *:grow *:whitespace-normal"
        options={origins}
        activeTab={isExternal ? 'external' : 'internal'}
        onChange={(origin) => {
          // The next line flips the origin, so choosing the tab that is already active must stop
          // here, or it would switch to the other one.
          if (isExternal === (origin === 'external')) return
          form.setValue('isExternal', !isExternal, { shouldDirty: true })
          // Empties the personal details for the new origin; the member number and the PIN are
          // kept.
          pick(null)
        }}
      />
      <TextField form={form} name="memberNo" label="Nomor Anggota" required wide placeholder="Terisi otomatis" />
      <div className="col-span-full grid grid-cols-1 gap-2">
        <FailedRead query={nextNumber} name="Nomor anggota berikutnya" />
        <FailedRead query={defaults} name="PIN dan password awal" />
        {isExternal ? (
          <AppAlert variant="info" size="sm">
            Pendaftaran anggota eksternal (umum) akan <b>otomatis membuatkan akun User login</b> dengan role khusus{' '}
            <b className="break-all">ANGGOTA_KOPERASI_EXTERNAL</b> dan password awal:{' '}
            <b>{defaults.data?.password ?? '…'}</b>.
          </AppAlert>
        ) : (
          <PersonSource selectedId={person?.id} onSelect={pick} />
        )}
      </div>
      <TextField form={form} name="name" label="Nama Lengkap" required {...stateOf('name', 'Ketik nama lengkap')} />
      <TextField
        form={form}
        name="email"
        type="email"
        label="Email"
        autoComplete="off"
        {...stateOf('email', 'Ketik email (digunakan untuk login)', 'Ketik email untuk melengkapi data induk')}
      />
      <TextField
        form={form}
        name="phone"
        type="tel"
        label="No. Telepon / HP"
        {...stateOf('phone', 'Ketik nomor telepon / HP', 'Ketik nomor telepon untuk melengkapi data induk')}
      />
      <TextField
        form={form}
        name="address"
        label="Alamat"
        {...stateOf('address', 'Ketik alamat tempat tinggal / kantin', 'Ketik alamat untuk melengkapi data induk')}
      />
      <div role="presentation" className="contents" onKeyDown={hearReader}>
        <PasswordField
          form={form}
          name="pin"
          label="PIN Transaksi Koperasi (6-Digit)"
          wide
          maxLength={6}
          inputMode="numeric"
          autoComplete="new-password"
          disabled={!hasHolder}
          placeholder={
            hasHolder ? `Masukkan 6 digit angka${defaults.data ? ` (Default: ${defaults.data.pin})` : ''}` : PICK_FIRST
          }
        />
      </div>
    </FormModal>
  )
}
