/*
 * Derives a tenant's status, user count and summary figures from records whose fields vary.
 */
import type { Tenant } from '@/core/tenant'

export type TenantStatus = 'ACTIVE' | 'INACTIVE' | 'SUSPENDED' | 'PENDING_DELETION'

export const tenantStatusLabels: Record<TenantStatus, string> = {
  ACTIVE: 'Aktif',
  INACTIVE: 'Tidak Aktif',
  SUSPENDED: 'Ditangguhkan',
  PENDING_DELETION: 'Menunggu Penghapusan',
}

/** Older records have `is_active` in place of a status. */
export const statusOf = ({ status, is_active }: Tenant) =>
  (status?.toUpperCase() || (is_active ? 'ACTIVE' : 'INACTIVE')) as TenantStatus

/**
 * Takes the first count that is neither missing nor zero: current_users 0 with user_count 12 gives
 * 12. Number also turns a count sent as text into a number, without which the sum in tenantStats
 * would join strings.
 */
export const userCountOf = (tenant: Tenant) =>
  Number(tenant.current_users || tenant.user_count || tenant.total_users || 0)

export const tenantStats = (rows: Tenant[], totalTenants: number) => ({
  totalTenants,
  activeTenants: rows.filter((row) => statusOf(row) === 'ACTIVE' || row.is_active === true).length,
  multiSessionTenants: rows.filter(({ absensi_mode }) => absensi_mode === 'MULTI_SESI').length,
  totalUsers: rows.reduce((sum, row) => sum + userCountOf(row), 0),
})

export type GrowthPoint = { month: string; registrations: number }
