import { apiRequest, Failure } from '@/core/request'
import { uploadLooseFile } from '@/core/uploads'

/** An account of a school, as the platform's staff set it. */
type TenantUser = {
  email?: string
  full_name?: string
  role_id?: string
  status?: 'ACTIVE' | 'INACTIVE'
  /** Left out, it stays as it is. */
  password?: string
  tenant_id?: string
}

const users = (tenantId: string) => `/superadmin/tenants/${tenantId}/users`

type TenantDetail = { contact_email?: string | null; contact_phone?: string | null }

export const platformApi = {
  getTenantDetail: (tenantId: string) => apiRequest<TenantDetail | null>('get', `/superadmin/tenants/${tenantId}`),
  getTenantUsers: (tenantId: string, params: Record<string, string | number> = {}) =>
    apiRequest<TenantUser[]>('get', users(tenantId), { params }),
  createTenantUser: (tenantId: string, data: TenantUser) =>
    apiRequest<{ id: string }>('post', users(tenantId), { data }),
  updateTenantUser: (tenantId: string, userId: string, data: TenantUser) =>
    apiRequest('put', `${users(tenantId)}/${userId}`, { data }),
}

/** Stores a logo or icon, and answers where it lies. */
export async function uploadPicture(file: File) {
  const address = await uploadLooseFile(file)
  if (!address) throw new Failure('')
  return address
}
