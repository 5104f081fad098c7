/*
 * Reads the figures, charts and lists behind the role dashboards, from paths below `/dashboard`.
 * Small helpers put the prefix on the path and differ in how they unpack the answer: as a record
 * whose fields may be missing, as a chart series, as the `data` field untouched, or as a list
 * found in a bare answer. The methods of the exported object mostly pick a helper, a path and
 * defaults, while the facility figures and the action hub shape their answers themselves. Nothing
 * is kept here between calls.
 */
import type { GerbangDashboardStats } from '@/attendance/security-desk/rules'
import type { RequestOptions } from '@/core/client'
import { extractListFromResponse } from '@/core/lists'
import { getRecord, quietly } from '@/core/records'
import { apiRequest } from '@/core/request'
import { getCurrentMonth, getTenantToday } from '@/core/time'
import type { WalasDashboardData } from '@/dashboards/homeroom/rules'

import type * as Stats from './rules'

type Params = RequestOptions['params']

/** A figure that is left out is missing here too: a zero would claim to be known. */
const figures = <Known>(path: string, options?: RequestOptions) =>
  getRecord<Partial<Known>>(`/dashboard/${path}`, options)

/**
 * Hands on `data` as it came. Unlike `figures` it does not mark fields as possibly missing, so the
 * type argument is the caller's word and nothing checks it at run time.
 */
const asSent = async <Data>(path: string) => (await apiRequest<Data>('get', `/dashboard/${path}`)).data

const chart = <Series>(path: string) => getRecord<Series>(`/dashboard/grafik/${path}`, quietly)

/**
 * `bare` stands after the spread, so the caller's options can add params but cannot switch it off.
 */
const rows = async <Row>(path: string, options?: RequestOptions) =>
  extractListFromResponse<Row>(await apiRequest('get', `/dashboard/${path}`, { ...options, bare: true }))

/** The facility figures stand in `data`, or beside it. */
async function getSarprasStats<Known = Stats.SarprasStats>() {
  const answer = await apiRequest<object | null>('get', '/dashboard/sarpras/stats', { bare: true })
  // Fields inside `data` win over those beside it: `{ total: 1, data: { total: 2 } }` gives a
  // total of 2. A null `data` spreads to nothing.
  return { ...(answer as object), ...answer.data } as Partial<Known>
}

/** The figures of every role's dashboard. A desk that reads more than the usual ones names its own type. */
export const dashboardApi = {
  // Without a date, or with an empty one, the spread adds no `params` key at all.
  getDashboardOverview: (tanggal?: string) =>
    figures<Stats.SchoolOverview>('overview', { ...quietly, ...(tanggal && { params: { tanggal } }) }),
  // The default month is worked out at each call and not once at load, so a page left open past
  // the end of a month asks for the new one.
  getAttendanceChart: <Series = unknown>(month = getCurrentMonth()) => chart<Series>(`siswa/${month}`),
  getTeacherAttendanceChart: <Series = unknown>(month = getCurrentMonth()) => chart<Series>(`guru/${month}`),
  getDailyClassStats: <Data = unknown>(date = getTenantToday()) => asSent<Data>(`statistik/kelas/${date}`),
  getDailyTeacherStats: <Data = unknown>(date = getTenantToday()) => asSent<Data>(`statistik/guru/${date}`),
  getRecentTenantRegistrations: <Row = { id: string; name: string; created_at: string }>(limit = 10, days = 30) =>
    rows<Row>('recent-tenant-registrations', { params: { limit, days } }),
  getViolationStats: () => figures<Record<'total_today' | 'points_today', number>>('kesiswaan/violations'),
  getSupervisionSchedule: <Row = { id: string }>() => rows<Row>('kurikulum/supervision'),
  getKepsekEscalations: (limit = 10) => rows<Stats.Escalation>('kepsek/escalations', { params: { limit } }),
  getHubinStats: <Known = Stats.HubinStats>() => figures<Known>('hubin/stats'),
  getSarprasStats,
  getTUStats: <Known = Stats.OfficeStats>() => figures<Known>('tu/stats'),
  // Same path as `getTUStats`, but it takes query params and adds the `quietly` options.
  getTuStats: <Known = Stats.OfficeStats>(params?: Params) => figures<Known>('tu/stats', { ...quietly, params }),
  getGerbangDashboardStats: () => figures<GerbangDashboardStats>('gerbang/stats'),
  getPetugasDashboardStats: () =>
    figures<Record<'total_sesi' | 'sesi_selesai' | 'sesi_hari_ini', number>>('petugas/stats'),
  getKaprogStats: <Known = Record<string, unknown>>(params?: Params) =>
    figures<Known>('kaprog/stats', { ...quietly, params }),
  getWalasStats: (params?: Params) => figures<WalasDashboardData>('walas/stats', { ...quietly, params }),
  getKepegawaianStats: (params?: Params) =>
    figures<Stats.StaffDashboardStats>('kepegawaian/stats', { ...quietly, params }),
  getToolmanStats: <Known = Stats.ToolmanStats>() => figures<Known>('toolman/stats', quietly),
  getKabengStats: <Known = Record<string, unknown>>() => figures<Known>('kabeng/stats', quietly),
  getBkkStats: <Known = { active_jobs: number }>() => figures<Known>('bkk/stats', quietly),
  getMyActionHub: async (): Promise<Stats.ActionHub> => {
    const { summary, actions } = await figures<Stats.ActionHub>('my-action-hub', quietly)
    // The zeros come first and the sent summary goes over them, so `{ critical: 2 }` ends as total
    // 0, critical 2, today 0, upcoming 0. A missing summary spreads to nothing.
    return { summary: { total: 0, critical: 0, today: 0, upcoming: 0, ...summary }, actions: actions ?? [] }
  },
}
