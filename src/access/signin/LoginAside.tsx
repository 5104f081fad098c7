/*
 * Draws the column beside the login form: card scanning, a hint for parents, and a footer about
 * the server in use. It keeps no state; scanning, changing server and demo roles are handed back
 * to the page through callbacks. What the footer offers depends on the school, on the platform and
 * on whether a demo callback was given. `getServerOrigin` has to yield an absolute address,
 * because the `URL` constructor throws on anything else.
 */
import { CloudOff, ScanQrCode, Wifi } from 'lucide-react'
import { Suspense } from 'react'
import toast from 'react-hot-toast'
import { Link } from 'react-router'

import { isNativeApp } from '@/core/phone'
import { getServerOrigin } from '@/core/server'
import { NetworkStatusPanel } from '@/shell/embeds'
import { AppButton } from '@/ui/controls/AppButton'

import { hasSchoolAddress, type SchoolOfPage } from './useSchoolOfPage'

type Props = {
  school: SchoolOfPage
  onScan: () => void
  onChangeServer: () => void
  /** Only at a school that offers demo roles. */
  onDemo?: () => void
}

/**
 * Shared by route links and plain buttons, so that both look alike in the footer.
 */
const link = 'flex min-h-control items-center text-work-ink'

/**
 * Looked up by `school.link`, so each state of the connection needs an entry here; a state without
 * one would leave the line blank. The network panel joins only in the state `reached`, and only
 * with a school address.
 */
const links = {
  asking: <p className="text-muted">Menghubungi server sekolah...</p>,
  reached: (
    <p className="flex items-center gap-2 text-success-ink">
      <Wifi className="size-4" aria-hidden /> Terhubung ke server sekolah
    </p>
  ),
  lost: (
    <p className="flex items-center gap-2 text-danger-ink">
      <CloudOff className="size-4" aria-hidden /> Server sekolah tidak menjawab
    </p>
  ),
}

/**
 * Loads the updater at the first click instead of with the page. The second handler answers for a
 * failed load of that module, not for what `checkForOtaUpdate` itself reports.
 */
const checkForUpdate = () =>
  import('@/core/updater').then(
    ({ checkForOtaUpdate }) => checkForOtaUpdate(true, true),
    () => toast.error('Pembaruan gagal diperiksa. Coba lagi.'),
  )

/** The other ways in, and which server is asked. */
export const LoginAside = ({ school, onScan, onChangeServer, onDemo }: Props) => (
  <aside className="flex grow flex-col gap-6 px-5 pb-6 sm:border-l sm:bg-sunken sm:px-8 sm:py-8">
    <section className="grid gap-2">
      <h2 className="text-base font-semibold max-sm:hidden">Peserta ujian</h2>
      <p className="text-muted max-sm:hidden">Arahkan kode di kartu Anda ke kamera.</p>
      <AppButton variant="outline" onClick={onScan}>
        <ScanQrCode aria-hidden /> Pindai kartu
      </AppButton>
    </section>
    <section className="max-sm:hidden">
      <h2 className="text-base font-semibold">Orang tua</h2>
      <p className="text-muted">Buka tautan yang dikirim sekolah lewat WhatsApp.</p>
    </section>
    <footer className="mt-auto text-sm sm:border-t sm:pt-3">
      <div className="flex flex-wrap items-center justify-between gap-x-3 gap-y-1">
        {links[school.link]}
        {school.link === 'reached' && hasSchoolAddress() && (
          <Suspense>
            <NetworkStatusPanel />
          </Suspense>
        )}
      </div>
      <p className="flex items-center justify-between gap-3">
        <span className="min-w-0 truncate text-muted" title={school.node}>
          {new URL(getServerOrigin()).host}
        </span>
        <button type="button" className={link} onClick={onChangeServer}>
          Ganti server
        </button>
      </p>
      {!school.isOnlyOne && (
        <Link to="/register-tenant" className={link}>
          Daftarkan sekolah
        </Link>
      )}
      {isNativeApp() && (
        <button type="button" className={link} onClick={() => void checkForUpdate()}>
          Periksa pembaruan aplikasi
        </button>
      )}
      {onDemo && (
        <button type="button" className={link} onClick={onDemo}>
          Coba peran demo
        </button>
      )}
    </footer>
  </aside>
)
