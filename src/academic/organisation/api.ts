/*
 * Wraps the requests for the school's posts and for the job descriptions that go with them. Lists
 * pass through `getList` with a cleaning function, so that callers meet one shape whatever
 * spelling or gaps the answer had; single readings replace a missing answer with an empty value.
 * Writing calls return the bare request and leave it to the caller to read the lists again.
 */
import { getList } from '@/core/lists'
import { chosen, fill, type Raw } from '@/core/records'
import { apiRequest } from '@/core/request'

import type {
  GuruAssignment,
  Jobdesk,
  JobdeskEntry,
  MyJobdesk,
  OrganizationalAssign,
  SiswaAssignment,
  StrukturTree,
  StrukturUnit,
} from './rules'

const path = '/academic/struktur-organisasi'

type RawUnit = {
  id: string
  kode?: string
  code?: string
  nama?: string
  name?: string
  organizationalAssigns?: OrganizationalAssign[] | null
}

/**
 * Settles the two spellings into `kode` and `nama`. `||` also lets an empty string give way: `{
 * kode: '', code: 'BKK' }` yields `kode: 'BKK'`. The original fields stay on the object, and
 * missing holders become an empty list.
 */
const cleanUnit = (raw: RawUnit): StrukturUnit => ({
  ...raw,
  kode: raw.kode || raw.code || '',
  nama: raw.nama || raw.name || '',
  organizationalAssigns: raw.organizationalAssigns ?? [],
})

export type StrukturFilter = { tahun_pelajaran_id?: string; is_active?: boolean; tenant_id?: string; limit?: number }

/**
 * The filter is spread after the default limit, so a caller's own `limit` wins, even one that is
 * present but `undefined`.
 */
export const strukturApi = {
  /** All of them: every class has posts of its own, which makes more than a page. */
  getStrukturOrganisasi: (filter: StrukturFilter = {}): Promise<StrukturUnit[]> =>
    getList(path, { params: { limit: 500, ...filter }, clean: cleanUnit }),
  // An answer without data becomes an empty object, so callers can list its codes without a check.
  getStrukturOrganisasiTree: async (params: StrukturFilter = {}) =>
    (await apiRequest<StrukturTree | null>('get', `${path}/tree`, { params })).data ?? {},

  assignGuruToUnit: (unitId: string, data: GuruAssignment) => apiRequest('post', `${path}/${unitId}/guru`, { data }),
  removeGuruFromUnit: (unitId: string, memberId: string) => apiRequest('delete', `${path}/${unitId}/guru/${memberId}`),
  assignSiswaToUnit: (unitId: string, data: SiswaAssignment) => apiRequest('post', `${path}/${unitId}/siswa`, { data }),
  removeSiswaFromUnit: (unitId: string, memberId: string) =>
    apiRequest('delete', `${path}/${unitId}/siswa/${memberId}`),

  /** The codes of what holders of the post may do. */
  getUnitPermissions: async (unitId: string, tenant_id?: string) => {
    type Grant = { permission_id?: string; permission?: { id: string } }
    const grants = await getList<Grant>(`${path}/${unitId}/permissions`, { params: { tenant_id } })
    // The nested id goes first, then the flat one; a grant with neither yields an empty list and
    // drops out. `[{ permission: { id: 'a' }, permission_id: 'b' }, {}]` gives `['a']`.
    return grants.flatMap((grant) => grant.permission?.id || grant.permission_id || [])
  },
  updateUnitPermissions: (unitId: string, permission_ids: string[], tenant_id?: string) =>
    apiRequest('put', `${path}/${unitId}/permissions`, { data: { permission_ids }, params: chosen({ tenant_id }) }),
  /** Copies the post's rights to the same post of every other school, over theirs. */
  distributeUnitPermissions: (unitId: string, tenant_id?: string) =>
    apiRequest('post', `${path}/${unitId}/distribute`, { repeatable: true, data: {}, params: chosen({ tenant_id }) }),
}

type RawEntry = Omit<JobdeskEntry, 'jobdesk'> & { jobdesk?: Raw<Jobdesk> | null }

/**
 * A missing job description stays `null`, which keeps it distinct from one that exists but has no
 * tasks.
 */
const cleanEntry = ({ jobdesk, ...entry }: RawEntry): JobdeskEntry => ({
  ...entry,
  jobdesk: jobdesk ? fill<Jobdesk>(jobdesk, { description: null, tasks: [] }) : null,
})

/**
 * The parameter hides the module's own `path`; these addresses do not lie below it.
 */
const entries = (path: string, tenantId?: string) => getList(path, { params: chosen({ tenantId }), clean: cleanEntry })

type Wording = { description: string | null; tasks: string[] }

/**
 * The school is named `tenantId` in these queries, but `tenant_id` in those of `strukturApi`.
 */
export const jobdeskApi = {
  getMyJobdesk: async (): Promise<MyJobdesk> => {
    type Answer = { role?: RawEntry | null; positions?: RawEntry[] | null }
    const { data } = await apiRequest<Answer | null>('get', '/jobdesk/my')
    // Someone without a role gets `null`, someone without positions an empty list, also when the
    // whole answer is empty.
    return { role: data?.role ? cleanEntry(data.role) : null, positions: (data?.positions ?? []).map(cleanEntry) }
  },
  getJobdeskRoles: (tenantId?: string) => entries('/jobdesk/admin/roles', tenantId),
  updateJobdeskRole: (id: string, data: Wording, tenantId?: string) =>
    apiRequest('put', `/jobdesk/admin/roles/${id}`, { data, params: chosen({ tenantId }) }),
  getJobdeskPositions: (tenantId?: string) => entries('/jobdesk/admin/positions', tenantId),
  updateJobdeskPosition: (id: string, data: Wording, tenantId?: string) =>
    apiRequest('put', `/jobdesk/admin/positions/${id}`, { data, params: chosen({ tenantId }) }),
}
