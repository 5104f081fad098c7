/*
 * Lends the gate's module for pending students to a class officer, held to one class and to the
 * tenant's current day.
 */
import { PendingSiswaModule } from '@/attendance/gate/embeds'
import { usePendingSiswaData } from '@/attendance/gate/queries'
import { useCurrentTenant } from '@/core/auth'
import { getTenantToday } from '@/core/time'

export default function NotPresentStudents({ kelasId }: { kelasId: string }) {
  const { tenantId } = useCurrentTenant()
  const pending = usePendingSiswaData({ tenantId, selectedKelasId: kelasId, tanggal: getTenantToday() })
  // The class is fixed: the list of choices is empty and the setter does nothing. A refresh
  // settles when both requests have succeeded, or as soon as one fails.
  return (
    <PendingSiswaModule
      {...pending}
      selectedKelasId={kelasId}
      setSelectedKelasId={() => {}}
      kelasOptions={[]}
      isPetugasSiswa
      userRole="PETUGAS_KELAS"
      socketConnected
      refreshData={() => Promise.all([pending.fetchNotPresent(), pending.refreshStats()])}
    />
  )
}
