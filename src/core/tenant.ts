import { queryOptions } from '@tanstack/react-query'

import { apiRequest, withRecord } from './request'

/** `SIMPLE`: in and out at the gate once a day. `MULTI_SESI`: presence in every lesson. */
export type AbsensiMode = 'SIMPLE' | 'MULTI_SESI'

/** One line of a letterhead, between the two logos. */
export type LetterheadLine = {
  text: string
  /** In points. */
  fontSize?: number
  /** Only an explicit `false` makes a line on a document sheet light. */
  bold?: boolean
  italic?: boolean
  underline?: boolean
  fontFamily?: string
}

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
  /** Older records have it in place of a status. */
  is_active?: boolean
  deletion_requested_at?: string | null
  current_users?: number
  user_count?: number
  total_users?: number

  kepala_sekolah?: string | null
  nip_kepala?: string | null
  kepala_sekolah_guru_id?: string | null
  nama_dinas_atas?: string | null
  nama_dinas_bawah?: string | null
  nama_cabang_dinas?: string | null
  logo_daerah_url?: string | null
  print_header_lines?: (string | LetterheadLine)[] | null
  /** The school profile, under its own names. */
  sekolah?: object | null

  /** The lesson hours, which `lessonHoursOf` reads. */
  shift_jam_pelajaran?: unknown
  hari_sekolah?: string[] | null
  jam_masuk_default?: string
  jam_pulang_default?: string
  toleransi_keterlambatan_menit?: number
  toleransi_kbm_siswa_menit?: number
  jam_masuk_guru_default?: string
  jam_pulang_guru_default?: string
  toleransi_keterlambatan_guru_menit?: number
  /** How many minutes late a teacher may open a lesson before somebody else takes over. */
  toleransi_kbm_guru_inval_menit?: number
  allow_manual_hadir_gate?: boolean
  allow_attendance_staging_backfill?: boolean
}

/** Null clears a setting. */
export type TenantChanges = { [Setting in keyof Tenant]?: Tenant[Setting] | null }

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
  updateTenant: (id: string, data: TenantChanges) => apiRequest<Tenant>('put', one(id), { data }),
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
