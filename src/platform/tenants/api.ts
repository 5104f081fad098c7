import { extractListFromResponse } from '@/core/lists'
import { apiRequest, type List } from '@/core/request'
import type { SessionUser } from '@/core/session'
import { tenantApi, type Tenant } from '@/core/tenant'
import { platformApi } from '@/platform/api'

import { totalOf } from './rules'

export type TenantFilter = { page?: number; limit: number; search?: string }

export async function getTenantPage(filter: TenantFilter): Promise<List<Tenant>> {
  const answer = await tenantApi.getAllTenants(filter, { skipTenantHeader: true })
  const rows = extractListFromResponse<Tenant>(answer)
  const total = totalOf(answer, rows.length)
  const { page = filter.page ?? 1, totalPages = Math.ceil(total / filter.limit) } = answer.pagination ?? {}
  return { rows, total, page, pages: totalPages }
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
