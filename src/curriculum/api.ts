/*
 * Gathers the curriculum's requests to the server in one object, `kurikulumApi`. Most reads go
 * through `read` for lists or `readOne` for a single answer, both of which pass their parameters
 * through `chosen`. Rows of the structure, supervision, calendar and preset lists are then tidied
 * one by one, so that pages get plain days, numbers and fallback values. Writes hand their data to
 * `apiRequest` as it comes and return its promise; none of them refreshes a list that was read
 * before.
 */
import type { CalendarEvent, CalendarPreset } from '@/academic/calendar/rules'
import type { TopikPreset } from '@/academic/presets/rules'
import { getList } from '@/core/lists'
import { asNumber } from '@/core/numbers'
import { chosen, dayOf, fill, getRecord, type Payload, type Raw } from '@/core/records'
import { apiRequest, downloadFileBlob } from '@/core/request'
import { getTenantToday } from '@/core/time'
import type { EvaluasiFilter, EvaluasiKinerjaDetail, EvaluasiKinerjaRow } from '@/curriculum/evaluation/rules'
import type { StrukturFilter, StrukturKurikulum, StandardReference } from '@/curriculum/structure/rules'
import type { SupervisiAnalytics, SupervisiRecord, SupervisiSlotRecommendation } from '@/curriculum/supervision/rules'

import { perangkatApi } from './perangkatApi'
import type { BebanGuru, RekapKbm } from './rules'

export type { PerangkatDownload, PerangkatReview, PerangkatUpload } from './perangkatApi'

/**
 * Borrowed from `chosen`, so that `read` and `readOne` accept exactly the parameters it can take.
 */
type Query = Parameters<typeof chosen>[0]
type SelfAssessment = { target_pembelajaran: string; nilai_self: number; catatan_self?: string }
/**
 * `overwrite` is required, so each caller has to decide what becomes of the target year's rows.
 */
type Clone = { from_tahun_pelajaran_id: string; to_tahun_pelajaran_id: string; overwrite: boolean }

/**
 * Longer addresses are built from the shorter ones, so a changed root carries its branches along.
 * The order and `beban-guru` requests spell `/kurikulum/struktur` out and have to be changed with
 * it.
 */
const structure = '/kurikulum/struktur'
const standards = `${structure}/standards`
const supervision = '/kurikulum/supervisi'
const evaluation = '/kurikulum/evaluasi-kinerja'
const calendar = '/kurikulum/kalender'
const calendarPresets = `${calendar}/presets`
const topics = '/kurikulum/perangkat/topik-presets'

/**
 * `Row` is the caller's claim about the answer and is gone at run time, which is why some lists
 * are put through a cleaning function afterwards.
 */
const read = <Row>(path: string, params?: Query): Promise<Row[]> => getList(path, { params: chosen(params ?? {}) })

/**
 * Unwraps `data` from the response. Where no type is given, `Data` is unknown and the caller has
 * to narrow the result before using it.
 */
const readOne = async <Data>(path: string, params: Query = {}) =>
  (await apiRequest<Data>('get', path, { params: chosen(params) })).data

/**
 * The days are cut by `dayOf` before `fill` sees them. An event without an end, or with an empty
 * one, ends on the day it starts: a start on 2026-07-13 alone gives 2026-07-13 twice.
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
 * Phase E is grade 10 in the national curriculum, so these two fallback values belong together and
 * should change together.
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

/**
 * The row type says number, but nothing enforces that on an answer from the server. Without the
 * conversion, hours that came as the texts '4' and '2' would add up to '42'.
 */
const cleanStruktur = (row: StrukturKurikulum): StrukturKurikulum => ({
  ...row,
  tingkat: asNumber(row.tingkat),
  jp_per_minggu: asNumber(row.jp_per_minggu),
})

/**
 * Kept apart from the exported object because the second set of names there has to refer to these
 * functions. `perangkatApi` is spread first, so an operation below would win over one of the same
 * name.
 */
const operations = {
  ...perangkatApi,

  getStruktur: async (query: StrukturFilter) => (await read<StrukturKurikulum>(structure, query)).map(cleanStruktur),
  /** With the `id` of a row that is changed; without one, a new row, or that of the same subject, grade and major. */
  upsertStruktur: (data: Payload<StrukturKurikulum> & { id?: string }) => apiRequest('post', structure, { data }),
  deleteStruktur: (id: string) => apiRequest('delete', `${structure}/${id}`),
  cloneStruktur: (data: Clone) => apiRequest('post', `${structure}/clone`, { event: true, data }),
  applyKemendikbudStandard: (data: object) => apiRequest('post', `${structure}/apply-standard`, { event: true, data }),
  // Five ids in a row, all of them strings: the compiler cannot notice two that are swapped, so
  // keep to the order. Only the teacher is required.
  checkBebanGuru: (
    guru_id: string,
    add_mapel_id?: string,
    add_kelas_id?: string,
    tahun_pelajaran_id?: string,
    semester_id?: string,
  ) =>
    readOne(`${structure}/check-beban-guru`, { guru_id, add_mapel_id, add_kelas_id, tahun_pelajaran_id, semester_id }),
  // Every item carries its group and its active flag beside its position, so one request can move,
  // regroup and switch rows together.
  updateStrukturOrdering: (items: Pick<StrukturKurikulum, 'id' | 'urutan' | 'kelompok' | 'is_active'>[]) =>
    apiRequest('put', '/kurikulum/struktur/order', { data: { items } }),
  getBebanMengajar: (query: { tahun_pelajaran_id?: string; semester_id?: string } = {}) =>
    read<BebanGuru>('/kurikulum/struktur/beban-guru', query),

  getStandardReferences: (jenjang?: string) => read<StandardReference>(standards, { jenjang }),
  createStandardReference: (data: Payload<StandardReference>) => apiRequest('post', standards, { data }),
  updateStandardReference: (id: string, data: Payload<StandardReference>) =>
    apiRequest('put', `${standards}/${id}`, { data }),
  deleteStandardReference: (id: string) => apiRequest('delete', `${standards}/${id}`),

  // The day is cut on reading only; the create and update requests below send `tanggal` as the
  // caller gives it.
  getSupervisi: async (query?: Query) =>
    (await read<SupervisiRecord>(supervision, query)).map((row) => ({ ...row, tanggal: dayOf(row.tanggal) })),
  createSupervisi: (data: Payload<SupervisiRecord>) => apiRequest('post', supervision, { data }),
  updateSupervisi: (id: string, data: Payload<SupervisiRecord>) => apiRequest('put', `${supervision}/${id}`, { data }),
  deleteSupervisi: (id: string) => apiRequest('delete', `${supervision}/${id}`),
  getProgressSupervisi: () => readOne(`${supervision}/progress`),
  // Any figure may be missing from the answer, so callers need a fallback for each one they show.
  getSupervisiAnalytics: () => readOne<Partial<SupervisiAnalytics>>(`${supervision}/analytics`),
  submitSupervisiSelfAssessment: (id: string, data: SelfAssessment) =>
    apiRequest('put', `${supervision}/${id}/self-assessment`, { data }),
  getSupervisiRecommendations: (guru_id: string, tanggal: string) =>
    read<SupervisiSlotRecommendation>(`${supervision}/rekomendasi`, { guru_id, tanggal }),

  // The six fields are named one by one, so whatever else a filter object carries at run time
  // stays out of the query.
  getEvaluasiKinerja: (filter: EvaluasiFilter = {}) => {
    const { tahun_pelajaran_id, semester_id, search, predikat, status_kepegawaian, guru_id } = filter
    return read<EvaluasiKinerjaRow>(evaluation, {
      tahun_pelajaran_id,
      semester_id,
      search,
      predikat,
      status_kepegawaian,
      guru_id,
    })
  },
  // Accepts the list's whole filter but takes only the year and the semester from it. The teacher
  // stands in the address, so a search or a grade would have nothing left to narrow.
  getEvaluasiKinerjaGuruDetail: (guruId: string, { tahun_pelajaran_id, semester_id }: EvaluasiFilter = {}) =>
    getRecord<EvaluasiKinerjaDetail>(`${evaluation}/${guruId}`, {
      params: chosen({ tahun_pelajaran_id, semester_id }),
    }),

  getGuruMapelAssignments: (query?: Query) => read('/kurikulum/guru-mapel', query),
  // The same list as above, with the teacher made compulsory.
  getGuruMapel: (guru_id: string) => read('/kurikulum/guru-mapel', { guru_id }),

  getDashboardStats: () => readOne('/dashboard/kurikulum/stats'),
  // An empty day counts as none, and today is then worked out at each call in the tenant's time,
  // so a page left open past midnight asks for the new day.
  getKbmGlobalMonitoring: (tanggal?: string, tahun_pelajaran_id?: string, semester_id?: string) =>
    readOne('/dashboard/kurikulum/monitoring-global', {
      tanggal: tanggal || getTenantToday(),
      tahun_pelajaran_id,
      semester_id,
    }),
  getRekapKBM: ({ semester_id, tahun_pelajaran_id }: { semester_id?: string; tahun_pelajaran_id?: string } = {}) =>
    read<RekapKbm>('/kurikulum/rekap-kbm', { semester_id, tahun_pelajaran_id }),

  getKalenderAkademik: async (tahun_pelajaran_id?: string) =>
    (await read<Raw<CalendarEvent>>(calendar, { tahun_pelajaran_id })).map(cleanEvent),
  // May resolve to null, unlike the calendar's lists, so check the result before reading a figure
  // from it.
  getKalenderStats: async (tahun_pelajaran_id?: string) =>
    (
      await apiRequest<Record<string, unknown> | null>('get', `${calendar}/stats`, {
        params: chosen({ tahun_pelajaran_id }),
      })
    ).data,
  createKalender: (data: Partial<CalendarEvent>) => apiRequest('post', calendar, { data }),
  updateKalender: (id: string, data: Partial<CalendarEvent>) => apiRequest('put', `${calendar}/${id}`, { data }),
  deleteKalender: (id: string) => apiRequest('delete', `${calendar}/${id}`),
  // The ids travel in the body of the DELETE request, so one call removes many events however long
  // the list is.
  bulkDeleteCalendar: (ids: string[]) => apiRequest('delete', `${calendar}/bulk-delete`, { data: { ids } }),
  /** Fills a year with the platform's agenda. */
  bulkSeedCalendar: (tahun_pelajaran_id: string) =>
    apiRequest('post', `${calendar}/bulk-seed`, { event: true, data: { tahun_pelajaran_id } }),
  // Both ids are required and go out without `chosen`. The answer is fetched as a file, not as
  // data to be read.
  exportICal: (tahun_pelajaran_id: string, tenant_id: string) =>
    downloadFileBlob(`${calendar}/export`, { params: { tahun_pelajaran_id, tenant_id } }),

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

/**
 * Each second name holds the very same function, so a change in `operations` reaches both names.
 * `getCalendar` and `getCalendarEvents` are one request.
 */
export const kurikulumApi = {
  ...operations,
  // The calendar's requests go by English names, too.
  getCalendar: operations.getKalenderAkademik,
  getCalendarEvents: operations.getKalenderAkademik,
  getCalendarStats: operations.getKalenderStats,
  createCalendarEvent: operations.createKalender,
  updateCalendarEvent: operations.updateKalender,
  deleteCalendarEvent: operations.deleteKalender,
}
