/*
 * Ties the discipline reads to react-query cache keys, so that screens asking for the same data
 * share one entry. The query objects and `listQueries` only build options; the hooks run them and
 * derive lists, counts and select options from the cached answer. A key starts with a kind such as
 * `piket`, `violation` or `bpbk`, and the filter comes last, so another filter is another entry
 * while the shared prefix still reaches them together. `meta.shows` names further kinds that the
 * key itself does not start with.
 */
import { keepPreviousData, queryOptions, skipToken, useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'

import type { Kind } from '@/core/cache'
import { formatJam } from '@/core/dates'
import { allPages } from '@/core/lists'
import { useLiveQuery } from '@/core/live'
import { optionsOf, type ListFilter } from '@/core/records'
import type { List } from '@/core/request'
import { useRights, useRoleFlags } from '@/core/rights'
import { getTenantToday } from '@/core/time'

import {
  bpbkApi,
  guruIzinApi,
  kesiswaanApi,
  piketApi,
  piketGuruApi,
  type AchievementFilter,
  type BkAuditFilter,
  type LeaveFilter,
  type LeavePeriod,
  type PermitDates,
  type RosterFilter,
  type ViolationFilter,
} from './api'
import { isPermitReturned, type ExitPermit } from './rules'

const FIVE_MINUTES = 300_000

export const piketQueries = {
  /** Today's list is one entry, whether or not its date is named: it is read once for all panels. */
  dailyPermits: ({ date, startDate, endDate }: PermitDates = {}) =>
    queryOptions({
      queryKey: ['piket', 'permits', startDate ? [startDate, endDate] : (date ?? getTenantToday())],
      // The date goes out as given, while the key fills in `getTenantToday()` for a missing one.
      // So `{}` and `{ date: today }` meet in one entry, and the first render after the day
      // changes asks under a new key.
      queryFn: () => piketApi.getDailyPermits({ date, startDate, endDate }),
    }),
}

/**
 * Only the dates reach the query and its key. `status` narrows the answer in the hook, so panels
 * with different statuses still share one request.
 */
type PermitFilter = PermitDates & { status?: string; enabled?: boolean; refetchInterval?: number }

/**
 * One shared array for renders without data: nothing may push into it or sort it in place.
 */
const noPermits: ExitPermit[] = []

/**
 * The permits of a day or period, kept current. A failed poll leaves the last list standing. Until `data` is there the
 * lists are empty and say nothing: hand the result to `Reading` or `Table`.
 */
export function usePiketIzinKeluarOptions({ status, enabled = true, refetchInterval, ...dates }: PermitFilter = {}) {
  // Without a named interval the list is polled every 5000 ms and counts as fresh for as long, so
  // a second panel mounting meanwhile reuses it. A named interval sets `staleTime` to 0, which
  // makes a newly mounted panel read at once.
  const { data, isLoading, isError, error, isFetching, refetch } = useLiveQuery({
    ...piketQueries.dailyPermits(dates),
    enabled,
    refetchInterval: refetchInterval ?? 5000,
    staleTime: refetchInterval ? 0 : 5000,
  })
  // `status` narrows `list` and `options` alone; the other lists and both counts come from the
  // whole answer. With 10 permits, 4 of them returned and 3 matching `status`, `list` has 3,
  // `activeCount` is 6, `returnedList` has 4 and `totalCount` is 10.
  const lists = useMemo(() => {
    const rawList = data ?? noPermits
    const list = status ? rawList.filter((permit) => permit.status === status) : rawList
    const activeOutList = rawList.filter((permit) => !isPermitReturned(permit))
    return {
      rawList,
      list,
      activeOutList,
      activeCount: activeOutList.length,
      returnedList: rawList.filter(isPermitReturned),
      totalCount: rawList.length,
      options: list.map((permit) => ({ value: permit.id, label: permitLabel(permit), permit })),
    }
  }, [data, status])
  return { data, isLoading, isError, error, isFetching, refetch, ...lists }
}

/**
 * The brackets go when the class has no name: `Ani (X-1) - Izin: ...` becomes `Ani - Izin: ...`.
 * The permit must carry `SiswaAkademik` with both `siswa` and `kelas`, or the destructuring
 * throws.
 */
function permitLabel({ SiswaAkademik: { siswa, kelas }, alasan, jam_keluar }: ExitPermit) {
  const who = kelas.nama_kelas ? `${siswa.nama_siswa} (${kelas.nama_kelas})` : siswa.nama_siswa
  return `${who} - Izin: ${alasan} [Keluar: ${jam_keluar && formatJam(jam_keluar)}]`
}

export const piketGuruQueries = {
  /** Without a filter, today's duty teachers. */
  list: (filter: RosterFilter = {}) =>
    queryOptions({
      queryKey: ['jadwal-piket', Object.keys(filter).length ? filter : getTenantToday()],
      // This must stay the same test as in the key, or today's teachers would be stored under a
      // filter. `{}` reads `getHariIni`, `{ hari: 'SENIN' }` reads `getList`. A field that is
      // present but undefined still counts as a filter.
      queryFn: () => (Object.keys(filter).length ? piketGuruApi.getList(filter) : piketGuruApi.getHariIni()),
      meta: { shows: ['guru'] },
      staleTime: FIVE_MINUTES,
    }),
  // With `gcTime: 0` the settings leave the cache once no component uses them, so the next mount
  // waits for a new read instead of starting from an older copy.
  notifConfig: () => queryOptions({ queryKey: ['piket-notif'], queryFn: piketGuruApi.getNotifConfig, gcTime: 0 }),
}

/** Today's duty teachers, or with a filter the roster. */
export function usePiketGuruOptions(filter?: RosterFilter) {
  const { data, isLoading, isError, error, isFetching, refetch } = useQuery(piketGuruQueries.list(filter))
  const lists = useMemo(() => {
    const list = data ?? []
    // A teacher with two turns gives two options with the same `value`; `jadwal` tells them apart.
    // The turn's own id steps in when `guru_id` is empty, and `trim` removes the space left over
    // when there is no `pos_piket`.
    const options = list.map((jadwal) => ({
      value: jadwal.guru_id || jadwal.id,
      label: `${jadwal.Guru?.nama_guru || 'Guru Piket'} ${jadwal.pos_piket ? `(${jadwal.pos_piket})` : ''}`.trim(),
      jadwal,
    }))
    // `guruPiketHariIni` is the same array as `list`, so with a filter it holds the filtered
    // roster and not today's teachers.
    return { list, guruPiketHariIni: list, totalGuruPiket: list.length, options }
  }, [data])
  return { data, isLoading, isError, error, isFetching, refetch, ...lists }
}

/**
 * The four keys share the prefix `guru-izin`, so invalidating it also refreshes the previews and
 * the substitutes, which depend on the stored requests.
 */
export const guruIzinQueries = {
  list: (filter: LeaveFilter = {}) =>
    queryOptions({ queryKey: ['guru-izin', 'list', filter], queryFn: () => guruIzinApi.getAll(filter) }),
  mine: (filter: LeaveFilter = {}) =>
    queryOptions({ queryKey: ['guru-izin', 'me', filter], queryFn: () => guruIzinApi.getMyList(filter) }),
  // Until a period is chosen, `skipToken` keeps the query pending without sending a request.
  impact: (period?: LeavePeriod) =>
    queryOptions({
      queryKey: ['guru-izin', 'impact', period],
      queryFn: period ? () => guruIzinApi.previewImpact(period) : skipToken,
    }),
  substitutes: (period: LeavePeriod) =>
    queryOptions({
      queryKey: ['guru-izin', 'substitutes', period],
      queryFn: () => guruIzinApi.getInvalRecommendations(period),
    }),
}

/** One page of a list about students, or all of it. Both are what `useSortedPages` asks for. */
function listQueries<Row, Filter extends ListFilter>(
  key: readonly [Kind, ...string[]],
  read: (filter?: Filter) => Promise<List<Row>>,
  shows: Kind[] = [],
) {
  // `listQueries(['achievement'], ..., ['jenis-prestasi'])` is tagged `['siswa',
  // 'jenis-prestasi']`; a list without `shows` is tagged `['siswa']`.
  const meta = { shows: ['siswa', ...shows] as Kind[] }
  return {
    // The page is part of the filter, so turning it changes the key. `keepPreviousData` leaves the
    // old rows on screen until the new page arrives, instead of an empty table.
    list: (filter: Filter) =>
      queryOptions({
        queryKey: [...key, 'list', filter],
        queryFn: () => read(filter),
        meta,
        placeholderData: keepPreviousData,
      }),
    whole: (filter: Omit<Filter, 'page'>) =>
      queryOptions({
        queryKey: [...key, 'whole', filter],
        // The order of the spread matters: a `limit` in the filter wins over 200, and `page` comes
        // last so that `allPages` decides which page is read.
        queryFn: () => allPages((page) => read({ limit: 200, ...filter, page } as Filter)),
        meta,
      }),
  }
}

export const kesiswaanQueries = {
  pelanggaran: listQueries(['violation'], kesiswaanApi.getPelanggaran),
  analytics: (filter: ViolationFilter = {}) =>
    queryOptions({
      queryKey: ['violation', 'analytics', filter],
      queryFn: () => kesiswaanApi.getPelanggaranAnalytics(filter),
    }),
  prestasi: listQueries(['achievement'], kesiswaanApi.getPrestasiSiswa, ['jenis-prestasi']),
  leaderboard: (filter: AchievementFilter = {}) =>
    queryOptions({
      queryKey: ['achievement', 'leaderboard', filter],
      queryFn: () => kesiswaanApi.getPrestasiLeaderboard(filter),
    }),
  jenisPelanggaran: () =>
    queryOptions({
      queryKey: ['jenis-pelanggaran'],
      queryFn: kesiswaanApi.getJenisPelanggaran,
      staleTime: FIVE_MINUTES,
    }),
  jenisPrestasi: () =>
    queryOptions({ queryKey: ['jenis-prestasi'], queryFn: kesiswaanApi.getJenisPrestasi, staleTime: FIVE_MINUTES }),
}

/** A violation keeps the name and the points of its type, so the name is the usual value. */
export function useJenisPelanggaranOptions({ kategori = '', valueMode = 'name' as 'name' | 'id' } = {}) {
  return optionsOf(
    useQuery({
      ...kesiswaanQueries.jenisPelanggaran(),
      // `kategori` and `valueMode` are applied here and are not in the key, so selects with
      // different settings share one cached list of types.
      select: (all) => {
        const rawList = kategori ? all.filter((type) => type.kategori === kategori) : all
        const options = rawList.map((raw) => ({
          value: valueMode === 'id' ? raw.id : raw.nama_pelanggaran,
          label: `${raw.nama_pelanggaran} - [${raw.poin} Poin]`,
          raw,
        }))
        return { options, rawList }
      },
    }),
  )
}

/** Student affairs and the counsellors keep the points; the school's leaders look at them. */
export function useRecordRights() {
  const { isAdmin, isKesiswaan, isBpbk, isKepsek, can } = useRoleFlags()
  // One role flag or one capability is enough. Since `manage` also grants `view`, nobody can
  // change records without seeing them; `isKepsek` alone gives `view` without `manage`.
  const manage = isAdmin || isKesiswaan || isBpbk || can('kesiswaan.manage') || can('bpbk.manage')
  return { manage, view: manage || isKepsek || can('kesiswaan.view') || can('bpbk.view') }
}

/**
 * `restore` is asked for in a call of its own because the `isBpbk` flag is passed for `view` and
 * `manage` only.
 */
export const useCounsellorRights = () => ({
  ...useRights({ view: 'bpbk.view', manage: 'bpbk.manage' }, 'isBpbk'),
  ...useRights({ restore: 'bk.recyclebin.restore' }),
})

const withPoints = { shows: ['violation', 'achievement'] } as const

export const bpbkQueries = {
  cases: listQueries(['bpbk', 'cases'], bpbkApi.getKasusBK),
  // The key lies under `['bpbk', 'cases']`, so invalidating the cases reaches an open detail too.
  // Without an id nothing is requested.
  caseDetail: (id?: string) =>
    queryOptions({
      queryKey: ['bpbk', 'cases', 'detail', id],
      queryFn: id ? () => bpbkApi.getKasusBKById(id) : skipToken,
    }),
  konseling: listQueries(['bpbk', 'konseling'], bpbkApi.getKonseling),
  pemanggilan: listQueries(['bpbk', 'pemanggilan'], bpbkApi.getPemanggilan),
  homeVisit: listQueries(['bpbk', 'home-visit'], bpbkApi.getHomeVisits),
  asesmen: listQueries(['bpbk', 'asesmen'], bpbkApi.getAsesmen),
  rujukan: listQueries(['bpbk', 'rujukan'], bpbkApi.getRujukan),
  // Built by hand rather than with `listQueries`, so it has no `siswa` tag and no `whole` variant.
  auditLogs: (filter: BkAuditFilter) =>
    queryOptions({
      queryKey: ['bpbk', 'audit-logs', filter],
      queryFn: () => bpbkApi.getBkAuditLogs(filter),
      placeholderData: keepPreviousData,
    }),
  stats: () => queryOptions({ queryKey: ['bpbk', 'stats'], queryFn: bpbkApi.getDashboardStats, meta: withPoints }),
  reports: () => queryOptions({ queryKey: ['bpbk', 'reports'], queryFn: bpbkApi.getReports, meta: withPoints }),
  earlyWarning: () => queryOptions({ queryKey: ['bpbk', 'ews'], queryFn: bpbkApi.getEarlyWarning, meta: withPoints }),
  studentRiskTrend: (siswaId: string) =>
    queryOptions({
      queryKey: ['bpbk', 'student-risk-trend', siswaId],
      queryFn: () => bpbkApi.getStudentRiskTrend(siswaId),
      meta: withPoints,
    }),
}
