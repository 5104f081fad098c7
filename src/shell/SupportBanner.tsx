/*
 * Shows a strip saying in which school and as whom a support agent is working, with a button that
 * restores the agent's own session.
 */
import { Headset, Undo2 } from 'lucide-react'
import { useState } from 'react'

import { restoreSupportSession } from '@/core/addressLogin'
import { useAuthStore } from '@/core/session'
import { AppButton } from '@/ui/controls/AppButton'

/** While the platform's support is inside a school: which one, and the way back to the agent's own session. */
export default function SupportBanner() {
  // The user can be missing while the strip is shown; the text then says only that the support
  // session is still stored, and the button stays available.
  const user = useAuthStore((session) => session.user)
  // Leaving only ever sets this to true, so the button remains busy until the component is
  // unmounted or the page is replaced.
  const [isLeaving, leave] = useState(false)
  return (
    <aside
      aria-label="Mode Asisten"
      className="flex flex-wrap items-center gap-x-3 gap-y-1 bg-indigo-soft px-gutter py-1.5 text-sm text-indigo-ink sm:text-base print:hidden"
    >
      <Headset className="size-4 shrink-0" aria-hidden />
      <p className="flex-1 basis-52">
        <b>Mode Asisten</b> ·{' '}
        {user
          ? `${user.tenant?.name ?? 'Sekolah'} sebagai ${user.full_name ?? user.name}`
          : 'Sesi support Anda masih tersimpan.'}
      </p>
      <AppButton
        variant="outline"
        size="sm"
        isLoading={isLeaving}
        onClick={() => {
          leave(true)
          restoreSupportSession()
        }}
      >
        {!isLeaving && <Undo2 aria-hidden />} Kembali ke Sesi Support
      </AppButton>
    </aside>
  )
}
