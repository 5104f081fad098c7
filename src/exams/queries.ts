import { queryOptions, skipToken, useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useMemo } from 'react'

import { useSemesterOptions, useTahunPelajaranOptions } from '@/academic/periods/queries'
import { useJenjang } from '@/academic/state'
import { readAnew } from '@/core/cache'
import { readAgain } from '@/core/events'
import { cbtModeSyncIntervalMs, type CbtModeConfig } from '@/core/examMode'
import { useAuthStore } from '@/core/session'
import { EVENTS_MISSED, SocketService } from '@/core/socket'

import { cbtApi } from './api'
import { isDailyTest } from './dailyTests'
import { modeOfEvent, useStoredMode } from './operationMode'
import {
  resolveCbtEventPeriod,
  type BankFilter,
  type BankSoal,
  type CbtEvent,
  type JadwalFilter,
  type JadwalUjian,
} from './rules'

export { useMyPengawasCbtSchedules } from '@/exams/proctors/queries'
export { loadCbtModeConfig } from './operationMode'

export const cbtQueryKeys = {
  /** Every kind of exam record: `dataChanged(...cbtQueryKeys.all)`. */
  all: ['event-ujian', 'bank-soal', 'soal-ujian', 'jadwal-ujian', 'peserta-ujian', 'ujian-saya', 'pengingat-soal'],
  eventsSummary: () => ['event-ujian', 'summary'] as const,
  bankSoal: () => ['bank-soal'] as const,
  soalList: (bankId?: string) => ['soal-ujian', bankId] as const,
  jadwal: () => ['jadwal-ujian'] as const,
  myExams: () => ['ujian-saya'] as const,
} as const

const bankMeta = { shows: ['soal-ujian'] } as const
const withoutOwnTests = (banks: BankSoal[]) => banks.filter((bank) => !isDailyTest(bank))
const jadwalMeta = { shows: ['bank-soal', 'soal-ujian'] } as const

/** A token that rotates is not announced: whoever shows it asks again. */
const whileRotating = (sessions: (JadwalUjian | undefined)[] = []) =>
  sessions.some((one) => one?.status === 'ACTIVE' && one.setting_keamanan.token_refresh_interval) && 30_000

/** The exam event as it is stored by now. */
export async function readEvent(id?: string) {
  const stored = await readAnew(cbtQueries.events())
  return stored?.summary.flatMap(({ events }) => events).find((event) => event.id === id)
}

/** Everybody who sits a session. */
export const readParticipants = async (jadwal: JadwalUjian, params?: { tanpa_ttd: true }) =>
  (await import('./participants')).readParticipants(jadwal, params)

export const cbtQueries = {
  events: () =>
    queryOptions({ queryKey: cbtQueryKeys.eventsSummary(), queryFn: cbtApi.getEventsSummary, staleTime: 30_000 }),
  banks: (filter: BankFilter = {}) =>
    queryOptions({
      queryKey: [...cbtQueryKeys.bankSoal(), 'list', filter],
      meta: bankMeta,
      queryFn: () => cbtApi.getBankSoalList(filter),
    }),
  /**
   * An event's papers, also those written before its semester began. What teachers give as tests of their own is filed
   * under the event, too, and counts only where they hold its exams. Without an event, the banks of the period.
   */
  papers: (event: CbtEvent | null | undefined, { guru_id, limit, ...period }: BankFilter) => ({
    ...cbtQueries.banks({ guru_id, limit, ...(event ? { event_id: event.id } : period) }),
    select: event && event.tipe_pelaksanaan !== 'MANDIRI' ? withoutOwnTests : undefined,
  }),
  bank: (id?: string) =>
    queryOptions({
      queryKey: [...cbtQueryKeys.bankSoal(), 'detail', id],
      meta: bankMeta,
      queryFn: id ? () => cbtApi.getBankSoalById(id) : skipToken,
    }),
  questions: (bankId?: string) =>
    queryOptions({
      queryKey: cbtQueryKeys.soalList(bankId),
      queryFn: bankId ? () => cbtApi.getSoalList(bankId) : skipToken,
    }),
  sessions: (filter: JadwalFilter = {}) =>
    queryOptions({
      queryKey: [...cbtQueryKeys.jadwal(), 'list', filter],
      meta: jadwalMeta,
      queryFn: () => cbtApi.getJadwalList(filter),
      refetchInterval: ({ state }) => whileRotating(state.data),
    }),
  session: (id?: string) =>
    queryOptions({
      queryKey: [...cbtQueryKeys.jadwal(), 'detail', id],
      meta: jadwalMeta,
      queryFn: id ? () => cbtApi.getJadwalById(id) : skipToken,
      refetchInterval: ({ state }) => whileRotating([state.data]),
    }),
  /**
   * Answers are not announced: whoever watches a running session asks for them all the time. The students' signatures are
   * left out, as they are by far the most of it.
   */
  watched: (jadwal: JadwalUjian) =>
    queryOptions({
      queryKey: ['peserta-ujian', jadwal.id, 'watched'],
      meta: { shows: ['jadwal-ujian', 'siswa'] },
      queryFn: () => readParticipants(jadwal, { tanpa_ttd: true }),
      staleTime: 0,
      refetchInterval: jadwal.status !== 'COMPLETED' && 10_000,
    }),
  participants: (jadwal?: JadwalUjian | null) =>
    queryOptions({
      queryKey: ['peserta-ujian', jadwal?.id],
      meta: { shows: ['jadwal-ujian', 'siswa'] },
      queryFn: jadwal ? () => readParticipants(jadwal) : skipToken,
      staleTime: 0,
    }),
  myExams: () =>
    queryOptions({
      queryKey: cbtQueryKeys.myExams(),
      queryFn: cbtApi.getMyExams,
      staleTime: 30_000,
      meta: { readOnWaking: true },
    }),
  /** PINs are not kept once their dialog is closed. */
  cards: (kelasId: string) =>
    queryOptions({
      queryKey: ['peserta-ujian', 'kartu', kelasId],
      queryFn: () => cbtApi.getLoginCards(kelasId),
      gcTime: 0,
    }),
  publicMatrix: (schoolKey?: string) =>
    queryOptions({
      queryKey: [...cbtQueryKeys.bankSoal(), 'public', schoolKey],
      queryFn: () => cbtApi.getPublicMatrix(schoolKey),
      refetchInterval: 60_000,
    }),
  nudges: () => queryOptions({ queryKey: ['pengingat-soal'], queryFn: cbtApi.getNudgeHistory }),
}

/** While mounted, reads all exam data again whenever the school announces a change. */
export function useCbtRealtimeInvalidation(enabled = true) {
  useEffect(() => {
    if (!enabled) return undefined
    const refresh = () => {
      for (const kind of [...cbtQueryKeys.all, 'action-hub'] as const) void readAgain([kind])
    }
    const heard = ['cbt_state_update', EVENTS_MISSED]
    for (const event of heard) SocketService.subscribe(event, refresh)
    return () => {
      for (const event of heard) SocketService.unsubscribe(event, refresh)
    }
  }, [enabled])
}

/** Who runs the exams: what the active event says, else what this device last knew. */
export function useCbtOperationMode() {
  const user = useAuthStore((state) => state.user)
  const [stored, save] = useStoredMode(user?.tenant_id)
  const events = useQuery({ ...cbtQueries.events(), refetchInterval: cbtModeSyncIntervalMs })
  const activeEvent = events.data?.active_event ?? undefined
  const config = useMemo(() => ({ ...stored, ...(activeEvent && modeOfEvent(activeEvent)) }), [stored, activeEvent])
  const { tingkatList } = useJenjang()
  // Until its first event a device knows only the three senior grades. A school may have others, or a fourth.
  const isOwn = !!config.eventId

  const isBehind = JSON.stringify(config) !== JSON.stringify(stored)
  const since = activeEvent?.updated_at
  // Not at each change of the record: two tabs that know different events would overwrite each other without end.
  const follow = useEffectEvent(() => {
    if (isBehind) save({ ...config, activeSince: since || config.activeSince || new Date().toISOString() })
  })
  useEffect(() => follow(), [activeEvent, events.dataUpdatedAt])

  const setByHand = (change: Partial<CbtModeConfig>) =>
    save({
      ...stored,
      ...change,
      activeSince: new Date().toISOString(),
      updatedBy: user?.full_name || user?.name || 'Panitia',
    })

  return {
    /** The read itself, for screens that must tell loading and failure from "no event". */
    events,
    activeEvent,
    config,
    mode: config.mode,
    isOrkestrasi: config.mode === 'ORKESTRASI',
    isMandiri: config.mode === 'MANDIRI',
    eventName: config.eventName,
    eventId: config.eventId,
    targetTingkat: isOwn ? config.targetTingkat : tingkatList,
    lockTeacherScheduling: config.lockTeacherScheduling,
    /** Where the school has no active event, nobody arranges exams for its teachers, whatever this device remembers. */
    isSchedulingLocked: config.lockTeacherScheduling && (!!activeEvent || !events.data),
    tokenRefreshInterval: activeEvent?.token_refresh_interval ?? 0,
    strictBrowserGuard: activeEvent?.strict_browser_guard ?? true,
    /** Holds only while no event is active. */
    updateMode: (mode: CbtModeConfig['mode'], eventName = stored.eventName) =>
      setByHand(
        activeEvent ? modeOfEvent(activeEvent) : { mode, eventName, lockTeacherScheduling: mode === 'ORKESTRASI' },
      ),
    updateActiveEvent: (event: CbtEvent) => setByHand(modeOfEvent(event)),
  }
}

/** The school year and semester of an event; without one, the active ones. */
export function useCbtEventPeriod(activeEvent?: CbtEvent | null) {
  const years = useTahunPelajaranOptions()
  const { activeSemester, allRawList: allSemesters, isLoading } = useSemesterOptions()
  const period = resolveCbtEventPeriod({ activeEvent, activeTp: years.activeYear, activeSemester, allSemesters })
  return { ...period, isLoading: isLoading || years.isLoading }
}
