/*
 * Talks to the server about curriculum structure, teaching load, teaching documents, the academic
 * calendar and the presets for events and topics. Lists go through one shared reader. Calendar
 * events and both kinds of preset are then cleaned row by row, so that screens meet defaults
 * instead of gaps. Writes send what they are given without that cleaning.
 */
import type { CalendarEvent, CalendarPreset } from '@/academic/calendar/rules'
import type { TopikPreset } from '@/academic/presets/rules'
import { getList } from '@/core/lists'
import { chosen, dayOf, fill, type Raw } from '@/core/records'
import { apiRequest, downloadFileBlob } from '@/core/request'
import type { PerangkatAjar } from '@/curriculum/documents/rules'

import type { StrukturFilter, StrukturKurikulum, BebanGuru, RekapKbm } from './rules'

/**
 * The root of every calendar path below, the presets included, so a change here moves them all.
 */
const calendar = '/kurikulum/kalender'
const calendarPresets = `${calendar}/presets`
const topics = '/kurikulum/perangkat/topik-presets'

/**
 * Missing parameters become an empty object, so chosen has something to work on in either case.
 */
const read = <Row>(path: string, params?: Parameters<typeof chosen>[0]): Promise<Row[]> =>
  getList(path, { params: chosen(params ?? {}) })

/**
 * The dates are brought into dayOf's form after the spread, so they replace the raw ones. An event
 * without an end date, or with an empty one, ends on the day it starts.
 */
const cleanEvent = (raw: Raw<CalendarEvent>) =>
  fill<CalendarEvent>(
    {
      ...raw,
      tanggal_mulai: dayOf(raw.tanggal_mulai),
      tanggal_selesai: dayOf(raw.tanggal_selesai || raw.tanggal_mulai),
    },
    { judul: '', jenis: 'LAINNYA', tahun_pelajaran_id: '', tanggal_mulai: '', tanggal_selesai: '', keterangan: '' },
  )

const cleanPreset = (raw: Raw<CalendarPreset>) =>
  fill<CalendarPreset>(raw, { jenjang: 'ALL', judul: '', jenis: 'LAINNYA', keterangan: '' })

/**
 * A topic that lacks them counts as SMK, phase E, grade 10 and the general category.
 */
const cleanTopic = (raw: Raw<TopikPreset>) =>
  fill<TopikPreset>(raw, {
    jenjang: 'SMK',
    nama_mapel: '',
    kode_mapel: '',
    fase: 'E',
    tingkat: 10,
    judul_topik: '',
    deskripsi: '',
    kategori: 'UMUM',
  })

export const kurikulumApi = {
  getStruktur: (query: StrukturFilter) => read<StrukturKurikulum>('/kurikulum/struktur', query),
  // Takes the order, group and active flag of many rows and sends them in a single request.
  updateStrukturOrdering: (items: Pick<StrukturKurikulum, 'id' | 'urutan' | 'kelompok' | 'is_active'>[]) =>
    apiRequest('put', '/kurikulum/struktur/order', { data: { items } }),
  getBebanMengajar: (query: { tahun_pelajaran_id?: string; semester_id?: string } = {}) =>
    read<BebanGuru>('/kurikulum/struktur/beban-guru', query),

  // Picks the two fields by name, so anything else on the caller's object stays out of the
  // request.
  getRekapKBM: ({ semester_id, tahun_pelajaran_id }: { semester_id?: string; tahun_pelajaran_id?: string } = {}) =>
    read<RekapKbm>('/kurikulum/rekap-kbm', { semester_id, tahun_pelajaran_id }),
  getPerangkatAjar: (query: { guru_id?: string; tahun_pelajaran_id?: string; semester_id?: string } = {}) =>
    read<PerangkatAjar>('/kurikulum/perangkat', query),

  getKalenderAkademik: async (tahun_pelajaran_id?: string) =>
    (await read<Raw<CalendarEvent>>(calendar, { tahun_pelajaran_id })).map(cleanEvent),
  // A single object and not a list, so it goes round the shared reader. The result is handed on as
  // it came and can be null.
  getKalenderStats: async (tahun_pelajaran_id?: string) =>
    (
      await apiRequest<Record<string, unknown> | null>('get', `${calendar}/stats`, {
        params: chosen({ tahun_pelajaran_id }),
      })
    ).data,
  // The event may be partial and goes out unchanged; the defaults of cleanEvent apply to reading
  // only.
  createKalender: (data: Partial<CalendarEvent>) => apiRequest('post', calendar, { data }),
  updateKalender: (id: string, data: Partial<CalendarEvent>) => apiRequest('put', `${calendar}/${id}`, { data }),
  deleteKalender: (id: string) => apiRequest('delete', `${calendar}/${id}`),
  // The ids travel in the body of the delete request, so one call removes them together.
  bulkDeleteCalendar: (ids: string[]) => apiRequest('delete', `${calendar}/bulk-delete`, { data: { ids } }),
  /** Fills a year with the platform's agenda. */
  bulkSeedCalendar: (tahun_pelajaran_id: string) =>
    apiRequest('post', `${calendar}/bulk-seed`, { data: { tahun_pelajaran_id } }),
  // Fetches the calendar as a file. Here the tenant is named in the parameters, unlike in the
  // other calls.
  exportICal: (tahun_pelajaran_id: string, tenant_id: string) =>
    downloadFileBlob(`${calendar}/export`, { params: { tahun_pelajaran_id, tenant_id } }),

  // Takes the school level as a plain string, whereas getTopikPresets takes it inside an object.
  getCalendarPresets: async (jenjang?: string) =>
    (await read<Raw<CalendarPreset>>(calendarPresets, { jenjang })).map(cleanPreset),
  createCalendarPreset: (data: Partial<CalendarPreset>) => apiRequest('post', calendarPresets, { data }),
  updateCalendarPreset: (id: string, data: Partial<CalendarPreset>) =>
    apiRequest('put', `${calendarPresets}/${id}`, { data }),
  deleteCalendarPreset: (id: string) => apiRequest('delete', `${calendarPresets}/${id}`),

  getTopikPresets: async (query: { jenjang?: string } = {}) =>
    (await read<Raw<TopikPreset>>(topics, query)).map(cleanTopic),
  createTopikPreset: (data: Partial<TopikPreset>) => apiRequest('post', topics, { data }),
  updateTopikPreset: (id: string, data: Partial<TopikPreset>) => apiRequest('put', `${topics}/${id}`, { data }),
  deleteTopikPreset: (id: string) => apiRequest('delete', `${topics}/${id}`),
}
