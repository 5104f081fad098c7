/*
 * Floats a button over the pages of a demo session and opens the role selector in a dialog. A
 * chosen role passes through `enterDemo`, which yields the page to open, and the browser then
 * loads that page afresh. One toast follows the whole switch from start to outcome.
 */
import { UserCog } from 'lucide-react'
import { useState } from 'react'
import toast from 'react-hot-toast'

import { errorText } from '@/core/request'
import { Modal } from '@/ui/dialog/Modal'

import type { DemoProfile } from './demoApi'
import { enterDemo } from './demoLogin'
import { isParent } from './demoProfiles'
import { DemoRoleSelector } from './DemoRoleSelector'
import { useDemoProfiles } from './useDemoProfiles'

/**
 * Shared by the loading, success and error toasts, so each replaces the one before instead of
 * stacking up.
 */
const id = 'switch-demo'

/** Inside a demo session: who one is just now, and every other role one click away. */
export default function FloatingDemoSwitcher() {
  const [isOpen, setOpen] = useState(false)
  // Id of the role being entered; being set is also what locks all tiles in the selector.
  const [active, setActive] = useState<string>()
  const profiles = useDemoProfiles()

  async function switchDemoRole(profile: DemoProfile) {
    const { title, simulatedName } = profile
    setActive(profile.id)
    toast.loading(`Beralih ke peran ${title}...`, { id })
    try {
      const page = await enterDemo(profile, '[FloatingDemoSwitcher] demoQuickLogin fallback ke loginAction:')
      const greeting = isParent(profile)
        ? 'Berhasil masuk ke Portal Orang Tua via Magic Token!'
        : `Berhasil masuk sebagai ${simulatedName} (${title})!`
      toast.success(greeting, { id })
      setOpen(false)
      // A full page load, not a route change, so nothing held in memory for the former role
      // carries over. `active` stays set until then, which keeps the tiles locked while the
      // browser leaves.
      location.assign(page)
    } catch (error) {
      toast.error(`Gagal beralih peran demo: ${errorText(error, 'Terjadi kesalahan')}`, { id })
      // Unlocks the tiles after a failure. The dialog was not closed, so another role can be tried
      // at once.
      setActive(undefined)
    }
  }

  return (
    <>
      <button
        type="button"
        className="fixed right-16 bottom-24 z-30 flex min-h-control items-center gap-2 rounded-full border bg-raised px-3.5 text-sm shadow-pop lg:bottom-3 print:hidden"
        onClick={() => setOpen(true)}
      >
        <UserCog className="size-4 text-work-ink" aria-hidden />
        <span className="sr-only">Ganti peran demo, sekarang</span>
        <span className="font-medium">{sessionStorage.getItem('demo_active_role') || 'Demo'}</span>
        <span className="text-muted max-sm:hidden">{sessionStorage.getItem('demo_active_name')}</span>
      </button>
      <Modal isOpen={isOpen} onClose={() => setOpen(false)} title="Ganti Peran Demo" size="5xl">
        <DemoRoleSelector
          customProfiles={profiles}
          isLoading={!!active}
          activeLoadingRoleId={active}
          onSelectRole={switchDemoRole}
        />
      </Modal>
    </>
  )
}
