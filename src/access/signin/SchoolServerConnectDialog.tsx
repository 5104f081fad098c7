/*
 * Points the application at a school's server, or back at its default one. Submitting hands the
 * typed text to `saveCustomServerDomain`; only when that reports success does the dialog show the
 * new host, tell `onSuccess` and schedule a reload. Resetting asks for confirmation first, then
 * clears the stored domain and reloads as well. On a local page a warning says that the saved
 * domain goes unused, and the current server is shown as the page's own host.
 */
import { Server } from 'lucide-react'
import { useState, type FormEvent } from 'react'
import toast from 'react-hot-toast'

import { exampleSchool, platformDomain } from '@/core/platform'
import {
  clearCustomServerDomain,
  getServerHostLabel,
  isLocalPage,
  normalizeSchoolDomain,
  saveCustomServerDomain,
} from '@/core/server'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { ConfirmProvider, useConfirm } from '@/ui/dialog/Confirm'
import { Modal } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'

/**
 * `onSuccess` gets the normalised host, not the typed text, and runs before the dialog closes and
 * the page reloads.
 */
type Props = { onClose: () => void; onSuccess?: (host: string) => void }

const examples = [`${exampleSchool}.${platformDomain}`, `demo.${platformDomain}`]

/** Tells the application which school's server to talk to. A change starts the whole application again. */
export default function SchoolServerConnectDialog(props: Props) {
  // `ServerDialog` is a component of its own because `useConfirm` has to be called beneath the
  // provider, not in the component that renders it.
  return (
    <ConfirmProvider>
      <ServerDialog {...props} />
    </ConfirmProvider>
  )
}

function ServerDialog({ onClose, onSuccess }: Props) {
  const confirm = useConfirm()
  // Undefined means there is no server to name: the box with the reset button is then left out and
  // the field starts empty.
  const [current, setCurrent] = useState(getServerHostLabel())
  // A draft that starts from the current host. Typing changes only this; `current` moves after a
  // successful save or a reset.
  const [domain, setDomain] = useState(current ?? '')
  const [isBusy, setBusy] = useState(false)

  async function connect(event: FormEvent) {
    event.preventDefault()
    // Blank text ends here, before the busy state is set, so there is nothing to undo.
    if (!domain.trim()) return toast.error('Silakan masukkan domain sekolah Anda')
    setBusy(true)
    try {
      // A refusal arrives as `success: false` with its own message, while a thrown error gets the
      // general message in the `catch`.
      const { success, message } = await saveCustomServerDomain(domain)
      if (!success) return toast.error(message)
      toast.success(message)
      // The field accepts a bare subdomain as well as a full domain, so the host to display is
      // worked out from the text instead of copied from it.
      const { host } = normalizeSchoolDomain(domain)
      setCurrent(host)
      onSuccess?.(host)
      // The 800 ms leave the success message on screen for a moment before the reload wipes the
      // page.
      setTimeout(() => {
        onClose()
        location.reload()
      }, 800)
    } catch {
      toast.error('Gagal menghubungkan ke server sekolah')
    } finally {
      // Also runs after the early return on a refusal, so the form can be sent again.
      setBusy(false)
    }
  }

  async function reset() {
    if (
      !(await confirm({
        title: 'Yakin ingin mereset server domain sekolah?',
        description: 'Aplikasi kembali ke server bawaannya.',
        confirmText: 'Reset',
      }))
    )
      return
    // Awaited, so that the reload can't begin before the stored domain has been cleared.
    await clearCustomServerDomain()
    setCurrent(undefined)
    setDomain('')
    toast.success('Server domain berhasil direset')
    setTimeout(() => location.reload(), 500)
  }

  return (
    <Modal onClose={onClose} title="Hubungkan Server Sekolah" description="Konfigurasi domain server Kelvora Anda">
      <form onSubmit={(event) => void connect(event)} className="grid gap-4">
        {isLocalPage() && (
          <AppAlert variant="warning">
            Halaman ini dibuka dari {location.hostname}, jadi selalu memakai server halaman ini sendiri: domain yang
            disimpan di sini tidak dipakai. Untuk server lain, jalankan aplikasi dengan pengaturan SCHOOL_SERVER.
          </AppAlert>
        )}
        {current && (
          <div className="flex items-center justify-between gap-3 rounded-md bg-sunken px-3 py-2">
            <div className="min-w-0">
              <p className="text-sm text-muted">Terhubung Saat Ini:</p>
              <p className="truncate font-medium">{isLocalPage() ? location.host : current}</p>
            </div>
            <AppButton variant="outline" size="sm" onClick={() => void reset()}>
              Reset
            </AppButton>
          </div>
        )}
        <div className="grid gap-1">
          <AppInput
            label="Domain / Subdomain Sekolah"
            placeholder={`Contoh: ${examples[0]}`}
            value={domain}
            onChange={(event) => setDomain(event.target.value)}
            disabled={isBusy}
            autoCapitalize="none"
          />
          <p className="text-sm text-muted">
            Cukup ketik nama subdomain (misal: {exampleSchool}) atau domain lengkap sekolah.
          </p>
        </div>
        <p className="flex flex-wrap items-center gap-2 text-sm text-muted">
          Contoh:
          {examples.map((example) => (
            <AppButton key={example} variant="outline" size="sm" onClick={() => setDomain(example)}>
              {example}
            </AppButton>
          ))}
        </p>
        <AppButton type="submit" isLoading={isBusy} disabled={!domain.trim()}>
          {!isBusy && <Server aria-hidden />}
          {isBusy ? 'Menghubungkan Server...' : 'Hubungkan ke Server Sekolah'}
        </AppButton>
        <p className="text-sm text-muted">
          Aplikasi akan otomatis mengarahkan data dan sesi login ke server sekolah yang dipilih.
        </p>
      </form>
    </Modal>
  )
}
