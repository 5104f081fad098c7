/*
 * Collects a school and its first administrator in one form, and registers them after a
 * confirmation. Each change updates `form` and `touched` together; the field rules, the two
 * availability checks and the NPSN lookup are then read against the new values. Their complaints
 * meet in `wrongs`, which blocks `submit` and feeds the summary above the fields. A form without
 * complaints and with the terms accepted only opens the dialog, and the request starts from there.
 * Success leads to the page that asks the user to check the e-mail.
 */
import { useMutation } from '@tanstack/react-query'
import { useState, type ComponentProps, type FormEvent, type ReactNode } from 'react'
import toast from 'react-hot-toast'
import { useNavigate } from 'react-router'

import { authApiModule } from '@/core/authApi'
import { platformDomain } from '@/core/platform'
import { errorText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { PasswordInput } from '@/ui/controls/PasswordInput'
import { ConfirmDialog } from '@/ui/dialog/ConfirmDialog'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'

import type { RegistrationPreset } from './api'
import {
  asSubdomain,
  blank,
  subdomainOf,
  validateRegistrationField,
  type FieldName,
  type RegistrationForm,
} from './registration'
import { useAvailability } from './useAvailability'
import { useNpsnLookup } from './useNpsnLookup'

/**
 * The terms are a checkbox with a boolean value, so `submit` checks them separately from the text
 * fields.
 */
type TextName = Exclude<FieldName, 'agreedToTerms'>

const labels: Record<TextName, string> = {
  npsn: 'NPSN',
  tenant_name: 'Nama Sekolah',
  alamat: 'Alamat Sekolah',
  tenant_domain: 'Subdomain',
  admin_full_name: 'Nama Lengkap',
  admin_phone: 'Nomor HP',
  admin_email: 'Email',
  admin_password: 'Kata Sandi',
  confirm_password: 'Ulangi Kata Sandi',
}

/**
 * The order matters: it matches the order on screen, and `submit` puts the focus on the first
 * wrong name in `textFields`.
 */
const schoolFields = ['npsn', 'tenant_name', 'alamat', 'tenant_domain'] as const
const adminFields = ['admin_full_name', 'admin_phone', 'admin_email', 'admin_password', 'confirm_password'] as const
const textFields: readonly TextName[] = [...schoolFields, ...adminFields]

/**
 * Looked up by the status of an availability check. A status without an entry shows nothing here;
 * a refusal reaches the field as its error instead.
 */
const availability: Record<string, ReactNode> = {
  checking: 'Memeriksa ketersediaan...',
  available: <span className="text-success-ink">Tersedia</span>,
  error: 'Ketersediaan belum dapat diperiksa.',
}

/** A school without data elsewhere: who it is, and who is its first administrator. */
export function RegisterSchool({ preset }: { preset?: RegistrationPreset }) {
  // `form` and `touched` share one state so that an updater can decide from both at the same
  // moment. The preset is read on the first render only, so it has to be known before this
  // component is mounted.
  const [{ form, touched }, set] = useState(() => ({ form: beginWith(preset), touched: [] as FieldName[] }))
  // Set by the first attempt to submit and not reset afterwards. From then on, fields that nobody
  // has visited show their errors too.
  const [isChecked, check] = useState(false)
  const [isConfirming, confirm] = useState(false)
  const npsn = useNpsnLookup()
  const navigate = useNavigate()

  const ruleOf = (name: FieldName) => validateRegistrationField(name, form)
  // The last argument holds a check back while the value breaks its own rule. The subdomain isn't
  // checked at all when there is a preset.
  const domain = useAvailability('domain', form.tenant_domain, !preset && !ruleOf('tenant_domain'))
  const email = useAvailability('email', form.admin_email, !ruleOf('admin_email'))
  const refusals: Partial<Record<FieldName, string>> = {
    npsn: npsn.refusalOf(form.npsn),
    tenant_domain: domain.refusal,
    admin_email: email.refusal,
  }
  // A field counts as wrong through its own rule or through a refusal, so a well-formed but taken
  // subdomain also stops the submission.
  const wrongs = textFields.filter((name) => ruleOf(name) || refusals[name])

  // Sends the whole form with the subdomain put through `asSubdomain`, the same form that the
  // confirmation dialog shows. The e-mail travels in the navigation state, so the next page can
  // name it without asking the server.
  const submission = useMutation({
    mutationFn: () =>
      authApiModule.registerTenant({
        ...form,
        tenant_domain: asSubdomain(form.tenant_domain),
        absensi_mode: 'MULTI_SESI',
      }),
    onSuccess: () => {
      toast.success('Registrasi berhasil! Silakan cek email Anda.')
      scrollTo({ top: 0, behavior: 'smooth' })
      void navigate('/check-email', { state: { email: form.admin_email } })
    },
    onError: (error) => toast.error(errorText(error, 'Gagal registrasi')),
  })

  // Typing a school name also rewrites the subdomain, until the user has edited the subdomain or
  // if a preset gave one. An emptied name leaves the last derived subdomain in place. `touched`
  // may hold a name several times, which is harmless because it is only searched with `includes`.
  function change<Name extends FieldName>(name: Name, value: RegistrationForm[Name]) {
    set((now) => {
      const next = { ...now.form, [name]: value }
      const isDerived = name === 'tenant_name' && value && !hasOwnDomain(now.touched)
      if (isDerived) next.tenant_domain = subdomainOf(String(value))
      return { form: next, touched: [...now.touched, name] }
    })
  }
  // With a preset this is true from the start, so neither a typed name nor a lookup replaces the
  // given subdomain.
  const hasOwnDomain = (names: FieldName[]) => !!preset || names.includes('tenant_domain')

  // Fills in the school found for a number. The comparison sits inside the updater because only
  // there is the current form known after the wait. The filled fields aren't added to `touched`,
  // so a later change of name still derives a new subdomain.
  async function lookupNpsn(number: string) {
    const school = await npsn.ask(number)
    if (!school) return
    toast.success('Data sekolah ditemukan!')
    set((now) => {
      // Somebody has gone on typing: the answer is about another school.
      if (now.form.npsn !== number) return now
      // A missing name empties the field, whereas a missing or empty address keeps what was typed.
      // For "SMK Bina Nusantara Mandiri" the derived subdomain is "smkbinanusantaramand", cut at
      // 20 characters.
      const { nama = '', alamat } = school
      const tenant_domain = hasOwnDomain(now.touched) ? now.form.tenant_domain : subdomainOf(nama)
      return { ...now, form: { ...now.form, tenant_name: nama, alamat: alamat || now.form.alamat, tenant_domain } }
    })
  }

  // Field errors come before the terms, and each stops the submission with its own toast. Nothing
  // is sent here: a valid form only opens the confirmation.
  function submit(event: FormEvent) {
    event.preventDefault()
    check(true)
    if (wrongs[0]) {
      goTo(wrongs[0])
      return toast.error('Mohon perbaiki kesalahan pada form.')
    }
    if (!form.agreedToTerms) return toast.error('Anda harus menyetujui Syarat & Ketentuan.')
    confirm(true)
  }

  // A broken rule shows only once the field was touched or a submission was tried, so a fresh form
  // isn't full of errors. A refusal shows at once, for example for an NPSN that is already
  // registered.
  const field = (name: TextName) => ({
    id: name,
    label: labels[name],
    value: form[name],
    errorText: ((isChecked || touched.includes(name)) && ruleOf(name)) || refusals[name],
    onChange: (value: string) => change(name, value),
  })
  return (
    <form noValidate onSubmit={submit} className="grid gap-6">
      {isChecked && wrongs.length > 0 && <Wrongs names={wrongs} />}
      <Fields title="Sekolah">
        <TextField
          {...field('npsn')}
          inputMode="numeric"
          hint={npsn.noteOn(form.npsn) ?? (preset?.npsn === form.npsn && preset.school_name)}
          onChange={(value) => {
            // This handler replaces the one spread in from `field`, so it must call `change`
            // itself. It does so before the lookup, which compares its answer with the number in
            // the form.
            change('npsn', value)
            if (value.length >= 8) void lookupNpsn(value)
          }}
        />
        <TextField {...field('tenant_name')} autoComplete="organization" />
        <TextField {...field('alamat')} autoComplete="street-address" />
        <TextField
          {...field('tenant_domain')}
          autoCapitalize="none"
          hint={
            <>
              {form.tenant_domain || 'sekolah'}.{platformDomain} {availability[domain.status]}
            </>
          }
        />
      </Fields>
      <Fields title="Administrator pertama">
        <TextField {...field('admin_full_name')} autoComplete="name" />
        <TextField {...field('admin_phone')} type="tel" autoComplete="tel" hint="Misal: 0812-3456-7890" />
        <TextField
          {...field('admin_email')}
          type="email"
          autoComplete="email"
          hint={availability[email.status]}
          className="sm:col-span-2"
        />
        <Password {...field('admin_password')} hint="Minimal 8 karakter" />
        <Password {...field('confirm_password')} />
      </Fields>
      <Checkbox
        label="Saya menyetujui Syarat & Ketentuan"
        checked={form.agreedToTerms}
        onCheckedChange={(agreed) => change('agreedToTerms', agreed)}
      />
      <AppButton variant="auth" type="submit" isLoading={submission.isPending}>
        Daftarkan Sekolah
      </AppButton>
      <ConfirmDialog
        isOpen={isConfirming}
        style="primary"
        title="Daftarkan sekolah ini?"
        description={`${form.tenant_name} akan dibuka di ${asSubdomain(form.tenant_domain)}.${platformDomain}, dengan ${form.admin_email} sebagai administrator.`}
        confirmText="Daftarkan Sekolah"
        onCancel={() => confirm(false)}
        onConfirm={() => {
          // The dialog closes before the request starts; progress then shows on the form's own
          // button.
          confirm(false)
          submission.mutate()
        }}
      />
    </form>
  )
}

/**
 * Works because `field` uses the field name as the element id.
 */
const goTo = (name: TextName) => document.getElementById(name)?.focus()

const Wrongs = ({ names }: { names: TextName[] }) => (
  <AppAlert variant="destructive">
    <AppAlertTitle>Belum terkirim: {names.length} isian perlu diperbaiki</AppAlertTitle>
    <p className="flex flex-wrap gap-x-3">
      {names.map((name) => (
        <button key={name} type="button" className="underline" onClick={() => goTo(name)}>
          {labels[name]}
        </button>
      ))}
    </p>
  </AppAlert>
)

/**
 * Absent preset values become empty strings, so the inputs stay controlled from the first render.
 */
const beginWith = (preset?: RegistrationPreset): RegistrationForm => ({
  ...blank,
  tenant_name: preset?.school_name ?? '',
  tenant_domain: preset?.subdomain ?? '',
  npsn: preset?.npsn ?? '',
  admin_phone: preset?.operator_phone ?? '',
})

const Fields = ({ title, children }: { title: string; children: ReactNode }) => (
  <fieldset className="grid gap-x-4 gap-y-3.5 sm:grid-cols-2">
    <legend className="mb-3 w-full border-b pb-2 text-xs font-bold tracking-wide text-muted uppercase">{title}</legend>
    {children}
  </fieldset>
)

/**
 * `onChange` hands over the plain text instead of the event, which lets `field` pass it straight
 * to `change`.
 */
type FieldProps = Omit<ComponentProps<'input'>, 'onChange' | 'size' | 'value' | 'id'> & {
  id: string
  label: string
  value: string
  errorText?: string
  hint?: ReactNode
  onChange: (value: string) => void
}

/**
 * Error and hint go to the frame, and the remaining props to the input. The error is renamed
 * because `errorText` is also the name of an imported function.
 */
const TextField = ({ id, label, errorText: error, hint, className, onChange, ...input }: FieldProps) => (
  <FieldFrame label={label} htmlFor={id} error={error} hint={hint} className={className}>
    <AppInput {...input} id={id} onChange={({ target }) => onChange(target.value)} />
  </FieldFrame>
)

/**
 * `autoComplete` follows the spread, so a caller can't override it. Hint and error go along in
 * `input`.
 */
const Password = ({ onChange, ...input }: FieldProps) => (
  <PasswordInput {...input} autoComplete="new-password" onChange={({ target }) => onChange(target.value)} />
)
