import { apiRequest } from '@/core/request'

/** An account of a school, as the platform's staff set it. */
export type TenantUser = {
  email?: string
  full_name?: string
  role_id?: string
  status?: 'ACTIVE' | 'INACTIVE'
  /** Left out, it stays as it is. */
  password?: string
  tenant_id?: string
}

const users = (tenantId: string) => `/superadmin/tenants/${tenantId}/users`
const headers = { 'X-Skip-Tenant': 'true' }

export const platformApi = {
  createTenantUser: (tenantId: string, data: TenantUser) =>
    apiRequest<{ id: string }>('post', users(tenantId), { data, headers }),
  updateTenantUser: (tenantId: string, userId: string, data: TenantUser) =>
    apiRequest('put', `${users(tenantId)}/${userId}`, { data, headers }),
}
