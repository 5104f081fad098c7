/*
 * Sends the portal's requests and fills gaps in the answers, so that screens get lists they can
 * walk through. Calls pass through request, which picks the token, logs a failure, reports a
 * refused session to the registered listener and throws the error on. A caller that names a token
 * speaks for that token alone, and its 401 leaves the open session untouched. The report card may
 * need two requests in a row, first for the active semester and then for the marks.
 */
import type { Method, RequestOptions } from '@/core/client'
import { extractListFromResponse } from '@/core/lists'
import { logger } from '@/core/logger'
import { apiRequest, Failure, orNull, withRecord } from '@/core/request'
import { getActiveTimezone } from '@/core/time'

import {
  type AbsenceReport,
  type P5GradeRow,
  type ParentAttendanceRecord,
  type ParentChatMessage,
  type ParentChatSession,
  type ParentDailyTracking,
  type ParentMe,
  type ParentMonthlyRecap,
  type ParentNotification,
  type ParentRapor,
  PARENT_TOKEN,
} from './rules'

/**
 * Holds a single listener: registering another replaces the earlier one, and until the first
 * registration a refusal is told to nobody.
 */
let tellRefused = () => {}

/** Told when the school no longer accepts the session's token. */
export const onTokenRefused = (listener: () => void) => {
  tellRefused = listener
}

/**
 * A token named by the caller wins over the stored one, and with neither an empty string is sent.
 * Token and tokenOnly are set after the caller's options, so these cannot override them.
 */
async function request<T>(method: Method, path: string, options: RequestOptions = {}) {
  const token = options.token ?? localStorage.getItem(PARENT_TOKEN) ?? ''
  try {
    return await apiRequest<T>(method, path, { ...options, token, tokenOnly: true })
  } catch (error) {
    // An error that is not a Failure has no status, so it cannot be taken for a 401 and does not
    // end the session.
    const { status, message } = error instanceof Failure ? error : { status: undefined, message: String(error) }
    logger.error('[ParentAPI]', { status, message })
    // A refused link says nothing about the session that is open.
    if (status === 401 && !options.token) tellRefused()
    // Thrown on even after the listener was told, so the caller still has to deal with the
    // failure.
    throw error
  }
}

/** Sends the parent's token and nothing else that names a person or a school. */
export const parentApiClient = {
  get: <T>(path: string, options?: RequestOptions) => request<T>('get', path, options),
  post: <T>(path: string, data: unknown, options?: RequestOptions) => request<T>('post', path, { ...options, data }),
}

type Params = RequestOptions['params']
/**
 * May resolve to null, which is why the callers below reach into the result with a question mark
 * and a default.
 */
const read = async <T>(path: string, params?: Params) => (await parentApiClient.get<T | null>(path, { params })).data
const list = async <Row>(path: string, params?: Params) =>
  extractListFromResponse<Row>(await parentApiClient.get(path, { params }))
/**
 * Encoding keeps the id a single path segment: a/b becomes a%2Fb and cannot lead to another route.
 */
const child = (siswaId: string, name: string) => `/parent-app/siswa/${encodeURIComponent(siswaId)}/${name}`

/** With a token, asks in its name: that of a link which is still to be judged. */
export async function getParentMe(token?: string): Promise<ParentMe> {
  // Without a token this asks for the stored session. A missing list becomes an empty one, and a
  // child whose timezone is missing or blank gets the active one, so later date formatting has a
  // zone to work with.
  const { data } = await parentApiClient.get<Partial<ParentMe> | null>('/parent-app/me', { token })
  return {
    ...data,
    siswa: (data?.siswa ?? []).map((one) => ({ ...one, timezone: one.timezone || getActiveTimezone() })),
  }
}

export const getParentRiwayatKehadiran = (siswaId: string, page = 1, limit = 10) =>
  list<ParentAttendanceRecord>(child(siswaId, 'riwayat-kehadiran'), { page, limit })

export const getParentNotifikasi = (siswaId: string, page = 1, limit = 10) =>
  list<ParentNotification>(child(siswaId, 'notifikasi'), { page, limit })

/** It counts for the day on which it is sent: tomorrow, the same words are another letter. */
export function submitParentLaporAbsen(siswaId: string, { attachment, ...report }: AbsenceReport) {
  const send = (data: object) => parentApiClient.post(child(siswaId, 'lapor-absen'), data, { event: true })
  // A report without a file goes out as a plain object. With one, the fields and the file are sent
  // together as form data, since JSON cannot carry a file.
  if (!attachment) return send(report)
  const form = new FormData()
  for (const [name, value] of Object.entries({ ...report, attachment })) form.append(name, value)
  return send(form)
}

export const getParentRekapBulanan = async (siswaId: string, bulan: string) =>
  withRecord(await parentApiClient.get<ParentMonthlyRecap>(child(siswaId, 'rekap-bulanan'), { params: { bulan } })).data

export const getParentTrackingHarian = async (siswaId: string, tanggal: string): Promise<ParentDailyTracking> => ({
  kegiatan: (await read<Partial<ParentDailyTracking>>(child(siswaId, 'tracking-harian'), { tanggal }))?.kegiatan ?? [],
})

type Semester = { id: string; tahun_pelajaran_id: string }

/** The semester at work, if parents may ask for it. With the token named, a refusal does not end their session. */
async function activePeriod() {
  // Reads the same token that request would have found, but names it, so that a 401 is kept from
  // the listener.
  const token = localStorage.getItem(PARENT_TOKEN) ?? ''
  const answer = await parentApiClient
    .get<Semester | Semester[] | null>('/academic/semester/active', { token })
    .catch((error: unknown) => (error instanceof Failure && error.status === 401 ? null : orNull(error)))
  // Brings three shapes to one: a single record, a list, of which the first entry counts, and
  // nothing. In the last case both ids are undefined and the report card is asked for without a
  // period.
  const [active] = [answer?.data].flat()
  return { tahun_pelajaran_id: active?.tahun_pelajaran_id, semester_id: active?.id }
}

export async function getParentRapor(
  siswaId: string,
  tahun_pelajaran_id?: string,
  semester_id?: string,
): Promise<ParentRapor> {
  // Only the semester decides. A school year given without one is dropped, and both ids come from
  // the active period. If that lookup throws, no report card is requested.
  const period = semester_id ? { tahun_pelajaran_id, semester_id } : await activePeriod()
  const rapor = await read<Partial<ParentRapor>>(child(siswaId, 'rapor'), period)
  return { ...rapor, nilai_akademik: rapor?.nilai_akademik ?? [] }
}

export const getParentP5 = (siswaId: string) => list<P5GradeRow>(child(siswaId, 'p5'))
export const getParentChatSessions = () => list<ParentChatSession>('/parent-app/chat/sessions')
export const getParentChatMessages = (sessionId: string) =>
  list<ParentChatMessage>(`/parent-app/chat/messages/${encodeURIComponent(sessionId)}`)
export const sendParentChatMessage = async (session_id: string, message: string) =>
  (await parentApiClient.post<ParentChatMessage>('/parent-app/chat/message', { session_id, message }, { event: true }))
    .data
