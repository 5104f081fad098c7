/*
 * Collects the requests for violations, achievements, their types, and the daily attendance recap
 * of a class. Records take their base paths from their own modules, while the paths of the two
 * type lists are set here. Type lists pass through a cleaning step, so screens get the same fields
 * whatever the answer left out. Filters go through `chosen` before they become query parameters.
 */
import { getList, getPage } from '@/core/lists'
import { chosen, fill, getRecord, type Payload, type Raw } from '@/core/records'
import { apiRequest, Failure } from '@/core/request'
import { getTenantToday } from '@/core/time'
import { achievements, getPrestasiSiswa } from '@/student-affairs/achievements/api'
import { getPelanggaran, violations } from '@/student-affairs/violations/api'

import {
  type AchievementFilter,
  type ViolationFilter,
  type AchievementRecord,
  type AchievementType,
  type LeaderboardEntry,
  type ViolationAnalytics,
  type ViolationRecord,
  type ViolationType,
} from './rules'

/**
 * What is sent for a violation: the record without its id and without the student and type records
 * attached to it.
 */
export type NewViolation = Omit<ViolationRecord, 'id' | 'Siswa' | 'JenisPelanggaran'>
export type NewAchievement = Omit<AchievementRecord, 'id' | 'Siswa' | 'Jenis'>

const violationTypes = '/kesiswaan/jenis-pelanggaran'
const achievementTypes = '/kesiswaan/jenis-prestasi'

/**
 * Builds the path of a single entry. An id such as 'a/b' becomes 'a%2Fb' and stays one segment.
 */
const one = (path: string, id: string) => `${path}/${encodeURIComponent(id)}`
/**
 * The category may arrive under either of two names. An empty `kategori` also gives way to
 * `kategori_pelanggaran`, because `||` is used and not `??`.
 */
const cleanViolationType = (raw: Raw<ViolationType> & { kategori_pelanggaran?: string | null }) =>
  fill<ViolationType>(
    { ...raw, kategori: raw.kategori || raw.kategori_pelanggaran },
    { nama_pelanggaran: '', kategori: '', poin: 0 },
  )

const cleanAchievementType = (raw: Raw<AchievementType>) =>
  fill<AchievementType>(raw, { nama_prestasi: '', kategori: '', poin: 0 })

export const kesiswaanApi = {
  getPelanggaran,
  createPelanggaran: (data: NewViolation) => apiRequest<ViolationRecord>('post', violations, { data }),
  updatePelanggaran: (id: string, data: Partial<NewViolation>) => apiRequest('put', one(violations, id), { data }),
  deletePelanggaran: (id: string) => apiRequest('delete', one(violations, id)),
  // `rombel_disiplin` becomes an empty list when it is missing, so callers can loop over it. The
  // other fields pass through as they came.
  getPelanggaranAnalytics: async (filter: ViolationFilter = {}): Promise<ViolationAnalytics> => {
    const options = { params: chosen(filter) }
    const data = await getRecord<Partial<ViolationAnalytics>>(`${violations}/analytics`, options)
    return { ...data, rombel_disiplin: data.rombel_disiplin ?? [] }
  },

  getJenisPelanggaran: () => getList(violationTypes, { clean: cleanViolationType }),
  createJenisPelanggaran: (data: Payload<ViolationType>) => apiRequest<ViolationType>('post', violationTypes, { data }),
  updateJenisPelanggaran: (id: string, data: Payload<ViolationType>) =>
    apiRequest<ViolationType>('put', one(violationTypes, id), { data }),
  deleteJenisPelanggaran: (id: string) => apiRequest('delete', one(violationTypes, id)),
  // Posts an empty object and is marked repeatable, a mark the create requests do not carry.
  seedJenisPelanggaran: () => apiRequest('post', `${violationTypes}/seed`, { repeatable: true, data: {} }),

  getJenisPrestasi: () => getList(achievementTypes, { clean: cleanAchievementType }),
  createJenisPrestasi: (data: Payload<AchievementType>) =>
    apiRequest<AchievementType>('post', achievementTypes, { data }),
  updateJenisPrestasi: (id: string, data: Payload<AchievementType>) =>
    apiRequest<AchievementType>('put', one(achievementTypes, id), { data }),
  deleteJenisPrestasi: (id: string) => apiRequest('delete', one(achievementTypes, id)),
  seedJenisPrestasi: () => apiRequest('post', `${achievementTypes}/seed`, { repeatable: true, data: {} }),

  getPrestasiSiswa,
  createPrestasiSiswa: (data: NewAchievement) => apiRequest<AchievementRecord>('post', achievements, { data }),
  updatePrestasiSiswa: (id: string, data: Partial<NewAchievement>) =>
    apiRequest<AchievementRecord>('put', one(achievements, id), { data }),
  deletePrestasiSiswa: (id: string) => apiRequest('delete', one(achievements, id)),
  // The answer is read as a page, of which callers get just the rows.
  getPrestasiLeaderboard: async (filter: AchievementFilter = {}) =>
    (await getPage<LeaderboardEntry>(`${achievements}/leaderboard`, { params: chosen(filter) })).rows,

  // The default date is worked out at each call, so a screen left open past midnight asks for the
  // new day.
  getRekapHarianSiswa: async ({ kelas_id, tanggal = getTenantToday() }: { kelas_id?: string; tanggal?: string }) => {
    // Also refuses an empty text. Without this check a missing class would be written into the
    // path as 'undefined'. As the function is async, the caller sees a rejected promise.
    if (!kelas_id) throw new Failure('kelas_id is required')
    // For class 7 the path is /attendance/rekap/kelas/7/harian. The answer is typed as unknown, so
    // the caller has to check its shape before using it.
    return apiRequest<unknown>('get', `${one('/attendance/rekap/kelas', kelas_id)}/harian`, { params: { tanggal } })
  },
}
