import { getPage } from '@/core/lists'
import { chosen } from '@/core/records'
import { apiRequest } from '@/core/request'
import type { SessionUser } from '@/core/session'
import type { Tenant } from '@/core/tenant'
import { platformApi } from '@/platform/api'

export type TenantFilter = { page?: number; limit: number; search?: string }

export async function getTenantPage(filter: TenantFilter) {
  const list = await getPage<Tenant>('/tenants', { params: chosen(filter) })
  // Where the answer does not count the pages, they are as long as was asked for.
  return { ...list, pages: Math.max(list.pages, Math.ceil(list.total / filter.limit)) }
}

/** The list often lacks a school's contacts. One whose detail cannot be read stays as it came. */
export async function withContacts(tenant: Tenant): Promise<Tenant> {
  const detail = (await platformApi.getTenantDetail(tenant.id).catch(() => undefined))?.data
  return {
    ...tenant,
    email: tenant.email || detail?.contact_email || '',
    phone: tenant.phone || detail?.contact_phone || '',
  }
}

export const impersonateSchool = async (tenantId: string) =>
  (
    await apiRequest<{ user: SessionUser; token: string; refreshToken?: string }>('post', '/auth/impersonate', {
      data: { tenantId },
    })
  ).data
