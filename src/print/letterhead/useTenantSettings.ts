/*
 * Gives components one merged view of the signed-in user's school and a way to change it. The
 * tenant is the query's data when there is any and the session's copy otherwise; the letterhead
 * summary, the lesson times and the shift mode are all derived from that one value. Writes are
 * tied to the my-tenant key.
 */
import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'

import { useWrite } from '@/core/cache'
import { Failure } from '@/core/request'
import { useAuthStore } from '@/core/session'
import { myTenantQuery, tenantApi, type Tenant } from '@/core/tenant'

type Slot = { slot: number | string; start: string; end: string }
type Shifts = { shifts?: { slots?: Slot[] }[] } | null

/** The school's own settings, with a summary of its letterhead. */
export function useTenantSettings() {
  const session = useAuthStore(({ user }) => user?.tenant)
  const tenantId = useAuthStore(({ user }) => user?.tenant_id)
  const query = useQuery({ ...myTenantQuery(), enabled: !!tenantId })
  // What came with the login may lack settings: it only bridges the time until the record is here.
  const tenant = query.data ?? session ?? null
  const saving = useWrite(
    async (changes: Partial<Tenant>) => {
      // Thrown inside the async function, so a caller without a tenant id gets a rejected promise
      // and no request goes out.
      if (!tenantId) throw new Failure('Tenant ID tidak ditemukan')
      return tenantApi.updateTenant(tenantId, changes)
    },
    ['my-tenant'],
  )
  const absensiMode = tenant?.absensi_mode || 'SIMPLE'
  return {
    tenant,
    tenantId,
    printHeader: useMemo(() => summarise(tenant), [tenant]),
    shiftSlots: useMemo(() => firstShift(tenant), [tenant]),
    absensiMode,
    isMultiShift: absensiMode === 'MULTI_SESI',
    updateSettings: saving.mutateAsync,
    isUpdating: saving.isPending,
    isLoading: query.isLoading && !tenant,
    refetch: query.refetch,
  }
}

function summarise(tenant: Tenant | null) {
  if (!tenant) return { lines: [], sekolah: '', logo: '', logoDaerah: '' }
  const { address, phone, email } = tenant
  const contact = [address ?? '', phone && ` Telp: ${phone}`, email && ` Email: ${email}`].filter(Boolean).join('')
  // Only null or undefined header lines bring in the four defaults; an empty array is kept, so a
  // school can have none.
  return {
    lines: tenant.print_header_lines ?? [
      tenant.nama_dinas_atas || 'PEMERINTAH PROVINSI / KABUPATEN',
      tenant.nama_dinas_bawah || 'DINAS PENDIDIKAN DAN KEBUDAYAAN',
      tenant.name || 'NAMA SEKOLAH',
      contact,
    ],
    sekolah: tenant.name ?? '',
    logo: tenant.logo_url ?? '',
    logoDaerah: tenant.logo_daerah_url ?? '',
  }
}

/** When each lesson of the day begins and ends. */
function firstShift(tenant: Tenant | null) {
  const slots = (tenant?.shift_jam_pelajaran as Shifts)?.shifts?.[0]?.slots ?? []
  // A slot number may be stored as text: "3" and 3 both land under the key 3, and a later
  // duplicate replaces an earlier one.
  return new Map(slots.map(({ slot, start, end }) => [Number(slot), { start, end }]))
}
