/*
 * Lets a school attach its own domain to the tunnel, check its DNS and remove it again. The status
 * query decides what is shown: a reading state without data, the active domain with its check
 * button, or the form for a new one. Binding and removing both name the "tamsu-domain" key in
 * their writes.
 */
import { useQuery } from '@tanstack/react-query'
import { Globe } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { useWrite } from '@/core/cache'
import { exampleSchool } from '@/core/platform'
import { errorText } from '@/core/request'
import { toastWarning } from '@/core/toasts'
import { SectionCard } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { useConfirm } from '@/ui/dialog/Confirm'
import { useUnsaved } from '@/ui/dialog/Unsaved'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Reading } from '@/ui/feedback/Feedback'

import { tunnelApi } from './api'
import { tunnelQueries } from './queries'

const example = `app.${exampleSchool}.sch.id`

export default function TamsuTunnelCustomDomainSection() {
  const confirm = useConfirm()
  const status = useQuery(tunnelQueries.customDomain())
  const [typed, setTyped] = useState('')
  // Has no failure text of its own, unlike the removal below; its error is shown in the alert
  // inside the card.
  const bind = useWrite(tunnelApi.setCustomDomain, ['tamsu-domain'], { done: 'Custom domain berhasil dipasang.' })
  const unbind = useWrite(tunnelApi.removeCustomDomain, ['tamsu-domain'], {
    done: 'Custom domain dihapus.',
    failed: 'Gagal menghapus custom domain',
  })
  // Text that is only spaces doesn't count as unsaved work.
  useUnsaved(!!typed.trim(), bind.isPending)
  const domain = status.data?.custom_domain
  // A failed bind takes precedence. A status error is shown here only when earlier data is still
  // on screen; without data, the Reading element is given the query instead.
  const error = bind.error ?? (status.data && status.error)

  async function remove() {
    const description = `Sekolah tidak lagi dapat dibuka lewat ${domain}.`
    // The removal runs only after the dialog resolves to a true answer, so cancelling leaves the
    // domain in place.
    if (await confirm({ title: 'Hapus Custom Domain?', description, confirmText: 'Hapus', style: 'danger' }))
      unbind.mutate(undefined)
  }

  async function verify() {
    // By default refetch resolves even when the read fails, so failure must be looked for in
    // isError and not caught.
    const { data, isError } = await status.refetch()
    // Stops without a toast because the alert already shows the error above the domain.
    if (isError) return
    // There are three outcomes. True is verified, undefined means that the server said nothing
    // about DNS, and what remains is reported as not yet verified. Testing for undefined before
    // the last branch keeps silence from being read as a negative answer.
    if (data?.dns_verified) toast.success('DNS sudah mengarah ke tunnel.')
    else if (data?.dns_verified === undefined) toast(`Server tidak melaporkan status DNS. Coba buka https://${domain}.`)
    else toastWarning('DNS belum terverifikasi. Perubahan DNS dapat memakan waktu beberapa jam.')
  }

  return (
    <SectionCard
      title="Custom Domain Sekolah"
      icon={Globe}
      fullWidth
      actions={
        domain && (
          <AppButton variant="toolbarDanger" size="sm" isLoading={unbind.isPending} onClick={() => void remove()}>
            Hapus Domain
          </AppButton>
        )
      }
    >
      <p className="text-muted">
        Gunakan domain resmi sekolah Anda sendiri (contoh: {example}) untuk mengakses server lokal secara publik dengan
        sertifikat SSL otomatis.
      </p>
      {error && (
        <AppAlert variant="destructive" icon={null}>
          ⚠️ {errorText(error, 'Gagal memproses custom domain')}
        </AppAlert>
      )}
      {!status.data ? (
        <Reading query={status} name="Custom domain" />
      ) : domain ? (
        <div className="flex flex-wrap items-center justify-between gap-2">
          <p>
            Domain Aktif: <b className="break-all">https://{domain}</b>
          </p>
          <AppButton variant="outline" isLoading={status.isFetching} onClick={() => void verify()}>
            Cek Status DNS
          </AppButton>
        </div>
      ) : (
        <form
          className="flex flex-wrap gap-2"
          onSubmit={(event) => {
            // Without this the browser would submit the form itself and reload the page.
            event.preventDefault()
            // The field is emptied only on success, so a rejected domain can be corrected without
            // retyping. Emptying it also ends the unsaved state.
            bind.mutate(typed.trim(), { onSuccess: () => setTyped('') })
          }}
        >
          <div className="min-w-56 flex-1">
            <AppInput
              required
              aria-label="Nama custom domain sekolah"
              placeholder={`Contoh: ${example}`}
              autoCapitalize="none"
              value={typed}
              onChange={({ target }) => setTyped(target.value)}
            />
          </div>
          <AppButton type="submit" variant="outline" isLoading={bind.isPending}>
            Pasang Custom Domain
          </AppButton>
        </form>
      )}
    </SectionCard>
  )
}
