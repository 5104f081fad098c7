import { getList } from '@/core/lists'
import { chosen, fill, type Raw } from '@/core/records'
import { apiRequest } from '@/core/request'

import {
  blankMinutes,
  type UkkMinutes,
  type UkkRab,
  type UkkResult,
  type UkkSession,
  type UkkSettings,
  type UkkSettingsSummary,
} from './rules'

export type ResultFilter = Partial<Record<'jurusan_id' | 'kelas_id' | 'tahun_pelajaran_id' | 'tahun_ajaran', string>>

const of = (jurusan_id: string, tahun_ajaran: string) => ({ params: { jurusan_id, tahun_ajaran } })

/** The competency exam's part of `raporApi`. All but results are kept by major and school year. */
export const ukkApi = {
  getUkk: (filter: ResultFilter) => getList<UkkResult>('/rapor/ukk/hasil', { params: chosen(filter) }),
  saveUkkResult: (data: UkkResult) => apiRequest('post', '/rapor/ukk/hasil', { repeatable: true, data }),

  getUkkSettings: async (jurusanId: string, year: string): Promise<UkkSettings> =>
    (await apiRequest<UkkSettings | null>('get', '/rapor/ukk/pengaturan', of(jurusanId, year))).data ?? {},
  getAllUkkSettingsSummary: (jurusan_id: string) =>
    getList<UkkSettingsSummary>('/rapor/ukk/pengaturan/rekap', { params: { jurusan_id } }),
  saveUkkSettings: (jurusanId: string, data: UkkSettings, year: string) =>
    apiRequest('put', '/rapor/ukk/pengaturan', { ...of(jurusanId, year), data }),

  getUkkJadwal: (jurusanId: string, year: string) => getList<UkkSession>('/rapor/ukk/jadwal', of(jurusanId, year)),
  saveUkkJadwal: (jurusanId: string, sesi: UkkSession[], year: string) =>
    apiRequest('put', '/rapor/ukk/jadwal', { ...of(jurusanId, year), data: { sesi } }),

  getUkkMinutes: (jurusanId: string, year: string) =>
    getList('/rapor/ukk/berita-acara', {
      ...of(jurusanId, year),
      clean: (raw: Raw<UkkMinutes>) => fill<UkkMinutes>(raw, blankMinutes),
    }),
  saveUkkMinutes: (jurusanId: string, data: UkkMinutes, year: string) =>
    apiRequest('put', '/rapor/ukk/berita-acara', { ...of(jurusanId, year), data }),

  async getUkkRab(jurusanId: string, year: string): Promise<Partial<UkkRab> | null> {
    const answer: object | null = await apiRequest('get', '/rapor/ukk/rab', { ...of(jurusanId, year), bare: true })
    return (answer && 'data' in answer ? (answer.data as Partial<UkkRab> | null) : answer) || null
  },
  saveUkkRab: (jurusanId: string, data: UkkRab, year: string) =>
    apiRequest('put', '/rapor/ukk/rab', { ...of(jurusanId, year), data }),
}
