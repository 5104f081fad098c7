/*
 * Asks for the old and the new password and sends both through useChangePassword. The three inputs
 * are drawn from one table and share one state object, keyed by the names in that table. A submit
 * ends either in a single error toast or in the request, and the dialog closes itself only after
 * success.
 */
import { X } from 'lucide-react'
import { useState, type FormEvent } from 'react'
import toast from 'react-hot-toast'

import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { PasswordInput } from '@/ui/controls/PasswordInput'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

import { useChangePassword } from './writes'

/**
 * The names must match the keys of the typed state; 'as const' keeps them as literals, so that
 * typed[name] passes the type check. The autoComplete values tell a password manager where to fill
 * in the old password and where to offer a new one.
 */
const fields = [
  { name: 'old', label: 'Password Lama', placeholder: 'Masukkan password lama...', autoComplete: 'current-password' },
  { name: 'fresh', label: 'Password Baru', placeholder: 'Masukkan password baru...', autoComplete: 'new-password' },
  {
    name: 'again',
    label: 'Konfirmasi Password Baru',
    placeholder: 'Ulangi password baru...',
    autoComplete: 'new-password',
  },
] as const

export function PasswordChangeDialog({ onClose }: { onClose: () => void }) {
  const [typed, setTyped] = useState({ old: '', fresh: '', again: '' })
  const { mutate, isPending } = useChangePassword()

  // Without preventDefault the browser would submit the form itself and load the page anew. After
  // a failed request the dialog stays open with the typed text, ready for another try.
  function handlePasswordSubmit(event: FormEvent) {
    event.preventDefault()
    if (!typed.old || !typed.fresh) toast.error('Password lama dan password baru harus diisi')
    else if (typed.again && typed.again !== typed.fresh) toast.error('Konfirmasi password baru tidak cocok')
    else mutate({ current_password: typed.old, new_password: typed.fresh }, { onSuccess: onClose })
  }
  return (
    <Modal
      title="Ganti Password"
      size="sm"
      disableClose
      actions={<IconButton label="Tutup" icon={X} onClick={onClose} />}
      onClose={onClose}
    >
      <form onSubmit={handlePasswordSubmit}>
        <div className="grid gap-3">
          {fields.map(({ name, ...field }) => (
            <PasswordInput
              key={name}
              {...field}
              value={typed[name]}
              onChange={(event) => setTyped({ ...typed, [name]: event.target.value })}
            />
          ))}
        </div>
        <ModalFooter>
          <AppButton variant="outline" onClick={onClose}>
            Batal
          </AppButton>
          <AppButton type="submit" disabled={isPending}>
            {isPending ? 'Menyimpan...' : 'Simpan Password'}
          </AppButton>
        </ModalFooter>
      </form>
    </Modal>
  )
}
