/*
 * Resets the passwords of the selected people, or of everybody, in one request and reports the
 * result. The form's mode and scope decide which optional parts are sent and which fields are
 * drawn. Steps fills the wait with timed messages, and once the request has returned data Outcome
 * takes the place of the form.
 */
import { useEffect, useState } from 'react'
import { useWatch } from 'react-hook-form'
import { z } from 'zod'

import type { Guru } from '@/teachers/rules'
import { Facts } from '@/ui/cards/Facts'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Progress } from '@/ui/feedback/Progress'
import { SelectField } from '@/ui/form/Choice'
import { PasswordField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { useResetPasswords } from './writes'

/**
 * The password is always present as text, but its length counts only in CUSTOM mode: five
 * characters are refused there, six pass, and NIP accepts an empty one. The path puts the message
 * at the password field.
 */
const schema = z
  .object({ mode: z.enum(['NIP', 'CUSTOM']), scope: z.enum(['SELECTED', 'ALL']), password: z.string() })
  .refine(({ mode, password }) => mode === 'NIP' || password.length >= 6, {
    path: ['password'],
    message: 'Kata sandi kustom minimal 6 karakter.',
  })

const modes = [
  { value: 'NIP', label: 'NIP masing-masing' },
  { value: 'CUSTOM', label: 'Satu kata sandi untuk semua' },
]

type Props = { selected: Guru[]; onClose: () => void }

/** Gives many people a new password, which they have to change when they next sign in. */
export default function GuruBulkPasswordModal({ selected, onClose }: Props) {
  const reset = useResetPasswords()
  // The second rule is added here because it needs `selected`. With nobody selected the form
  // starts at ALL, and switching to SELECTED is refused at the scope field.
  const form = useRecordForm({
    schema: schema.refine(({ scope }) => scope === 'ALL' || selected.length > 0, {
      path: ['scope'],
      message: 'Tidak ada guru yang dipilih.',
    }),
    blank: { mode: 'NIP', scope: selected.length ? 'SELECTED' : 'ALL', password: '' },
    // Spreading false adds nothing, so parts that do not apply are absent from the request. CUSTOM
    // with ALL sends customPassword but no guru_ids, and a password typed before switching back to
    // NIP stays behind.
    save: ({ mode, scope, password }) =>
      reset.mutate({
        mode,
        targetScope: scope,
        ...(mode === 'CUSTOM' && { customPassword: password }),
        ...(scope === 'SELECTED' && { guru_ids: selected.map(({ id }) => id) }),
      }),
  })
  // Watched before the early return below, since hooks must run at every render and Outcome still
  // needs the mode.
  const [mode, scope] = useWatch({ control: form.control, name: ['mode', 'scope'] })
  // Data means that the request as a whole succeeded; people who could not be handled are counted
  // inside it. A request that fails leaves the form in place.
  if (reset.data) return <Outcome result={reset.data} isByNip={mode === 'NIP'} onClose={onClose} />
  return (
    <FormModal
      title="Reset Password Massal"
      size="lg"
      form={form}
      save={reset}
      submitText="Reset Password"
      failed="Terjadi kesalahan sistem."
      onClose={onClose}
    >
      <SelectField
        form={form}
        wide
        name="scope"
        label="Untuk Siapa"
        options={[
          { value: 'SELECTED', label: `${selected.length} orang yang dipilih` },
          { value: 'ALL', label: 'Semua guru dan staf' },
        ]}
      />
      <SelectField
        form={form}
        wide
        name="mode"
        label="Kata Sandi Baru"
        hint={mode === 'NIP' && 'Orang tanpa NIP, atau dengan NIP sementara atau ganda, dilewati.'}
        options={modes}
      />
      {mode === 'CUSTOM' && (
        <PasswordField
          form={form}
          wide
          name="password"
          label="Kata Sandi"
          hint="Minimal 6 karakter."
          autoComplete="new-password"
        />
      )}
      <AppAlert variant="warning" className="col-span-full">
        {scope === 'ALL' ? 'Semua guru dan staf' : 'Mereka'} akan keluar dari aplikasi, dan wajib mengganti kata sandi
        ini saat masuk berikutnya.
      </AppAlert>
      {reset.isPending && <Steps />}
    </FormModal>
  )
}

/** The server is silent while it works, which may take minutes. */
const steps = [
  { after: 0, percent: 10, text: 'Menyiapkan data target guru & enkripsi password NIP...' },
  { after: 400, percent: 35, text: 'Mengecek status akun User & memvalidasi NIP guru...' },
  { after: 1200, percent: 65, text: 'Meng-hash password Bcrypt & membuat akun User baru jika belum ada...' },
  { after: 2000, percent: 88, text: 'Menyimpan relasi User & memperbarui data guru...' },
]

/**
 * The percentages follow the clock and not the server. After 1.5 seconds it shows 65, and from 2
 * seconds on it stays at 88 until the request ends. It is mounted only while the request is
 * pending, so another try begins at the first step.
 */
function Steps() {
  const [step, setStep] = useState(steps[0]!)
  useEffect(() => {
    // setTimeout hands its third argument to setStep, so each timer sets its own step.
    const timers = steps.map((next) => setTimeout(setStep, next.after, next))
    // Without this, timers still running after a quick reply would go on setting state on a
    // component that is gone.
    return () => timers.forEach(clearTimeout)
  }, [])
  return (
    <div role="status" className="col-span-full grid gap-1.5 text-sm">
      {step.text}
      <Progress value={step.percent} aria-label="Reset password" />
    </div>
  )
}

/**
 * Taken from the mutation itself, so it follows the type of the server's answer; NonNullable
 * removes the undefined that stands there before success.
 */
type Result = NonNullable<ReturnType<typeof useResetPasswords>['data']>

function Outcome({ result, isByNip, onClose }: { result: Result; isByNip: boolean; onClose: () => void }) {
  // A count that the answer leaves out becomes 0. A missing `failed` therefore gives the success
  // colour and no hint about NIP.
  const { total = 0, updated = 0, created = 0, failed = 0, message } = result
  return (
    <Modal title="Reset Password Massal" size="lg" onClose={onClose}>
      <div className="grid gap-3">
        <AppAlert variant={failed ? 'warning' : 'success'}>
          {message || 'Password massal guru berhasil diproses!'}
        </AppAlert>
        <Facts facts={{ Diproses: total, Diperbarui: updated, 'Akun Baru': created, Gagal: failed }} />
        {failed > 0 && isByNip && (
          <p className="text-sm text-muted">
            Yang gagal tidak memiliki NIP sendiri. Alat &quot;Cek Kualitas NIP&quot; menunjukkan siapa saja.
          </p>
        )}
      </div>
      <ModalFooter>
        <AppButton onClick={onClose}>Selesai</AppButton>
      </ModalFooter>
    </Modal>
  )
}
