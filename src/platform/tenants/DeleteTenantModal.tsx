/*
 * Asks for the tenant's name to be typed before a permanent deletion can start. The dialog deletes
 * nothing itself: it passes the typed text to onConfirm, and the caller does the work and reports
 * progress through isLoading.
 */
import { useState } from 'react'

import { AppInput } from '@/ui/controls/AppInput'
import { WorkDialog } from '@/ui/dialog/WorkDialog'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'

type Props = { tenantName: string; isLoading?: boolean; onConfirm: (typed: string) => void; onClose: () => void }

export function DeleteTenantModal({ tenantName, isLoading = false, onConfirm, onClose }: Props) {
  // The comparison with tenantName is exact, so another case or an extra space keeps the action
  // locked. While isLoading is set the input is disabled, so the text cannot change during the
  // deletion.
  const [typed, setTyped] = useState('')
  return (
    <WorkDialog
      title="Hapus Tenant Secara Paksa"
      action={isLoading ? 'Menghapus...' : 'Hapus Permanen'}
      variant="destructive"
      canStart={typed === tenantName}
      isWorking={isLoading}
      onStart={() => onConfirm(typed)}
      onClose={onClose}
    >
      <AppAlert variant="destructive">
        <AppAlertTitle>Peringatan: Tindakan ini tidak dapat dibatalkan!</AppAlertTitle>
        Anda akan menghapus tenant <b>{tenantName}</b> secara permanen. Seluruh data sekolah ini, termasuk data pengguna
        dan absensi, akan hilang.
      </AppAlert>
      <AppInput
        label={
          <>
            Ketik <b>{tenantName}</b> untuk konfirmasi:
          </>
        }
        placeholder={tenantName}
        className="font-mono"
        autoComplete="off"
        disabled={isLoading}
        value={typed}
        onChange={({ target }) => setTyped(target.value)}
      />
    </WorkDialog>
  )
}
