/*
 * Asks for confirmation, then swaps the platform session for one inside the chosen school and
 * loads its dashboard.
 */
import { keepSupportSession } from '@/core/addressLogin'
import { useAuthStore } from '@/core/session'
import type { Tenant } from '@/core/tenant'
import { useLongWrite } from '@/platform/writes'
import { useConfirm } from '@/ui/dialog/Confirm'

import { impersonateSchool } from './api'

/** Enters a school as its administrator. The platform's own session waits meanwhile. */
export function useAssistLogin() {
  const confirm = useConfirm()
  const { mutate } = useLongWrite(
    async ({ id, name }: Tenant) => {
      // Comes first because a refused request throws here, before either session is touched. The
      // present session must be kept before enter puts the school's in its place.
      const session = await impersonateSchool(id)
      keepSupportSession()
      useAuthStore.getState().enter(session, 'visit')
      location.assign('/dashboard')
      // Handed to the done message, which names the school.
      return name
    },
    [],
    {
      working: 'Menyiapkan sesi bantuan...',
      done: (name) => `Berhasil assist login sebagai Admin "${name}"`,
      declined: 'Gagal menyiapkan sesi bantuan',
      failed: 'Gagal terhubung ke server',
    },
  )
  return async function assistLogin(tenant: Tenant) {
    const isSure = await confirm({
      title: 'Assist Login',
      description: `Apakah Anda yakin ingin masuk ke sistem atas nama Administrator Sekolah dari "${tenant.name}"?`,
      confirmText: 'Ya, Assist Login',
      cancelText: 'Batal',
      style: 'info',
    })
    if (isSure) mutate(tenant)
  }
}
