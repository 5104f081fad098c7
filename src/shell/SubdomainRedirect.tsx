/*
 * Shows the address at which a school signs in, with buttons to copy it or go there. Address and
 * name arrive as router state from whichever page navigated here, and both have fallbacks, so the
 * page also works when opened directly. The visitor is not sent on automatically: the address
 * changes only on a click.
 */
import { BadgeCheck, Bookmark, Copy, Share2 } from 'lucide-react'
import toast from 'react-hot-toast'
import { useLocation } from 'react-router'

import { copyText } from '@/core/clipboard'
import { siteAddress } from '@/core/installation'
import { isWebAddress } from '@/core/links'
import { Footer, Navbar } from '@/portal/embeds'
import { AppButton, IconButton } from '@/ui/controls/AppButton'

/**
 * Both fields are optional, as the sender may know only one of them.
 */
type Target = { redirectUrl?: string; tenantName?: string }

/**
 * Catches a failed copy itself, so the click handler need not wait for it. The address can then
 * still be selected by hand, as the error message suggests.
 */
async function copy(address: string) {
  try {
    await copyText(address)
    toast.success('Alamat subdomain berhasil disalin!')
  } catch {
    toast.error('Alamat tidak dapat disalin. Tandai dan salin secara manual.')
  }
}

/** Tells somebody at which address their school signs in. */
export default function SubdomainRedirect() {
  // The cast checks nothing at run time. The state is null when no page has passed any, hence the
  // optional reads below.
  const target = useLocation().state as Target | null
  // The first candidate that passes as a web address wins. Without a usable `redirectUrl` the
  // configured site address is taken, and without that one too, the origin of the current page.
  // `location` here is the browser's, not the router's, so there is always something to show and
  // copy.
  const address = [target?.redirectUrl, siteAddress].find(isWebAddress) ?? location.origin
  // An empty name also gives way to the general wording.
  const school = target?.tenantName || 'Sekolah Anda'
  return (
    <>
      <title>Alamat Login Anda · Kelvora</title>
      <Navbar />
      <main className="grid min-h-dvh place-items-center sm:p-6">
        <div className="grid w-full max-w-4xl overflow-clip bg-surface max-sm:min-h-dvh max-sm:content-start sm:rounded-xl sm:border sm:shadow-card md:grid-cols-2">
          <section className="grid content-center gap-4 bg-bar px-6 py-8 on-bar sm:px-10">
            <h1 className="text-2xl font-semibold">Portal Khusus Ditemukan.</h1>
            <p className="text-lg font-semibold">{school}</p>
            <p className="text-base">
              Informasi login Anda terdeteksi berada di subdomain terenkripsi milik {school}. Untuk alasan keamanan,
              Anda telah diarahkan ke gerbang resmi sekolah.
            </p>
            <ul className="grid gap-2 text-base">
              <li className="flex items-center gap-2.5">
                <Bookmark className="size-4 shrink-0" aria-hidden /> Simpan URL ini sebagai Bookmark
              </li>
              <li className="flex items-center gap-2.5">
                <Share2 className="size-4 shrink-0" aria-hidden /> Bagikan ke rekan guru/admin
              </li>
            </ul>
          </section>
          <section className="grid content-center gap-4 px-6 py-8 sm:px-10">
            <p className="text-sm font-medium text-success-ink">Gerbang Resmi Teridentifikasi</p>
            <div>
              <h2 className="text-xl font-semibold">Alamat Login Anda</h2>
              <p className="text-base text-muted">Salin atau langsung akses portal sekolah Anda di bawah ini.</p>
            </div>
            <div className="flex items-center gap-1 rounded-md border bg-sunken pl-3">
              <code className="min-w-0 grow py-2 font-mono text-base wrap-anywhere select-all">{address}</code>
              <IconButton label="Salin alamat" icon={Copy} onClick={() => void copy(address)} />
            </div>
            <AppButton onClick={() => location.assign(address)}>Lanjutkan ke Halaman Login</AppButton>
            <p className="flex items-center justify-center gap-1.5 text-sm text-muted">
              <BadgeCheck className="size-4" aria-hidden /> Identitas Terverifikasi Aman
            </p>
          </section>
        </div>
      </main>
      <Footer />
    </>
  )
}
