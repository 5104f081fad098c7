import { queryOptions } from '@tanstack/react-query'

import { apiRequest, withRecord } from './request'

/** `SIMPLE`: in and out at the gate once a day. `MULTI_SESI`: presence in every lesson. */
export type AbsensiMode = 'SIMPLE' | 'MULTI_SESI'

/** A school, as its own staff and the platform see it. */
export type Tenant = {
  id: string
  name: string
  jenjang?: string
  durasi_smk?: string
  kurikulum?: string
  timezone?: string
  status?: string
  absensi_mode?: AbsensiMode
  subdomain?: string
  custom_domain?: string
  domain?: string
  logo_url?: string
  npsn?: string
  address?: string
  city?: string
  province?: string
  phone?: string
  email?: string
  website?: string
  postal_code?: string
  /** How many minutes late a teacher may open a lesson before somebody else takes over. */
  toleransi_kbm_guru_inval_menit?: number
  /** Further settings of the school: letterhead, gate hours, shifts. */
  [setting: string]: unknown
}

type Search = { page?: number; limit?: number; search?: string }

const one = (id: string) => `/tenants/${encodeURIComponent(id)}`

export const tenantApi = {
  getAllTenants: ({ page, limit, search }: Search = {}) =>
    apiRequest<Tenant[]>('get', '/tenants', {
      params: { page: page || undefined, limit: limit || undefined, search: search || undefined },
    }),
  getTenantById: (id: string) => apiRequest<Tenant>('get', one(id), { bare: true }).then(withRecord),
  getMyTenant: () =>
    apiRequest<Tenant>('get', '/me/tenant', { headers: { 'X-Skip-403-Redirect': 'true' }, bare: true }).then(
      withRecord,
    ),
  createTenant: (data: Partial<Tenant>) => apiRequest<Tenant>('post', '/tenants', { data }),
  updateTenant: (id: string, data: Partial<Tenant>) => apiRequest<Tenant>('put', one(id), { data }),
  deleteTenant: (id: string, confirmationName?: string, force?: boolean) =>
    apiRequest<null>('delete', one(id), confirmationName ? { data: { confirmationName, force } } : {}),
  requestDeletion: (id: string) => apiRequest<Tenant>('post', `${one(id)}/request-deletion`, { repeatable: true }),
  cancelDeletion: (id: string) => apiRequest<Tenant>('post', `${one(id)}/cancel-deletion`, { repeatable: true }),
}

/** The signed-in user's own school. */
export const myTenantQuery = () =>
  queryOptions({
    queryKey: ['my-tenant'],
    meta: { shows: ['sekolah', 'jurusan'] }, // a four-year major gives the school a grade more
    queryFn: async () => (await tenantApi.getMyTenant()).data,
    staleTime: 600_000,
  })
