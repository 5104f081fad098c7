/*
 * Wraps the requests for the flag ceremony roster: its entries, the candidates to lead them, the
 * automatic rotation and the WhatsApp reminders. Entries that are read, as a list or singly, pass
 * through one cleaning step, so callers get the same defaults either way. Writes send their data
 * as given.
 */
import { getList } from '@/core/lists'
import { chosen, dayOf, fill, getRecord, type Payload, type Raw } from '@/core/records'
import { apiRequest } from '@/core/request'

import type {
  CeremonyFilter,
  CeremonyWaConfig,
  PembinaUpacara,
  PembinaUpacaraCandidateGroups,
  RotationBody,
  WaGroup,
} from './ceremonies'

const path = '/kesiswaan/pembina-upacara'
/**
 * Encoding keeps an id with a slash or question mark within one path segment.
 */
const one = (id: string) => `${path}/${encodeURIComponent(id)}`

/**
 * The coach and class ids fall back to those inside the nested records. Where a nested record has
 * only a name, the id stays empty, and the name is all that is left to show.
 */
const clean = (raw: Raw<PembinaUpacara>) =>
  fill<PembinaUpacara>(
    { ...raw, tanggal: dayOf(raw.tanggal) },
    {
      tahun_pelajaran_id: '',
      semester_id: '',
      tanggal: '',
      guru_utama_id: raw.GuruUtama?.id ?? '',
      guru_pengganti_id: '',
      kelas_petugas_id: raw.KelasPetugas?.id ?? '',
      tema_amanat: '',
      status: 'TERJADWAL',
      GuruUtama: null,
      GuruPengganti: null,
      KelasPetugas: null,
    },
  )

export const pembinaUpacaraApi = {
  // A null answer becomes an empty object. Groups may still be absent, so callers have to complete
  // them.
  getCandidateGroups: async (params: Pick<CeremonyFilter, 'tahun_pelajaran_id' | 'semester_id'>) =>
    (await apiRequest<Partial<PembinaUpacaraCandidateGroups> | null>('get', `${path}/candidate-groups`, { params }))
      .data ?? {},
  /** By date. Without a filter, the whole roster. */
  getAll: async (filter: CeremonyFilter = {}) => {
    const entries = await getList(path, { params: chosen(filter), clean })
    // Text order equals date order for year-first days: 2026-09-21 comes before 2026-10-05. An
    // empty date sorts to the front.
    return entries.sort((a, b) => a.tanggal.localeCompare(b.tanggal))
  },
  getById: async (id: string) => clean(await getRecord<Raw<PembinaUpacara>>(one(id))),
  create: (data: Payload<PembinaUpacara>) => apiRequest('post', path, { data }),
  update: (id: string, data: Payload<PembinaUpacara>) => apiRequest('put', one(id), { data }),
  delete: (id: string) => apiRequest('delete', one(id)),
  bulkDelete: (ids: string[]) => apiRequest('post', `${path}/bulk-delete`, { data: { ids } }),
  autoGenerate: (data: RotationBody) => apiRequest('post', `${path}/auto-generate`, { event: true, data }),

  getWaConfig: async (): Promise<CeremonyWaConfig> => {
    const { data } = await apiRequest<Partial<CeremonyWaConfig> | null>('get', `${path}/wa-config`)
    // The defaults follow the spread so that they also replace null or undefined values; with no
    // stored settings, reminders are off and no group is set.
    return {
      ...data,
      enabled: data?.enabled ?? false,
      targetGroupId: data?.targetGroupId ?? '',
      targetGroupName: data?.targetGroupName ?? '',
    }
  },
  saveWaConfig: (data: CeremonyWaConfig) => apiRequest('post', `${path}/wa-config`, { repeatable: true, data }),
  // The flag travels as the text true or false.
  getWaGroups: (refresh = false) =>
    getList(`${path}/wa-groups`, {
      params: { refresh: String(refresh) },
      // The name wins over the subject, and an empty name counts as absent.
      clean: (raw: { id: string; name?: string; subject?: string }): WaGroup => ({
        id: raw.id,
        name: raw.name || raw.subject || '',
      }),
    }),
  testSendWa: (data: { targetGroupId?: string } = {}) =>
    apiRequest('post', `${path}/test-wa`, { repeatable: true, data }),
}
