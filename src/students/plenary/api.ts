/*
 * Holds the HTTP calls for plenary meetings, all built on one path helper. Reads go through
 * getList, getRecord or get, while writes go through post or set. The difference between the two
 * writers matters: set marks its request as repeatable, and post does not.
 */
import { getList } from '@/core/lists'
import { getRecord } from '@/core/records'
import { apiRequest } from '@/core/request'

import type {
  NewSession,
  PlenoAttendee,
  PlenoCandidate,
  PlenoDecision,
  PlenoDossier,
  PlenoMinute,
  PlenoRombel,
  PlenoSession,
} from './rules'

/**
 * Each part is encoded on its own, so a slash inside an id cannot add a path segment. at('p1',
 * 'rombels') gives /academic/pleno/sessions/p1/rombels, and at() gives the bare collection path.
 */
const at = (...parts: string[]) => ['/academic/pleno/sessions', ...parts.map(encodeURIComponent)].join('/')
const get = async <Data>(path: string) => (await apiRequest<Data>('get', path)).data
/**
 * Used for creating a meeting, finalising it and adding a minute, where sending the same request
 * twice could act twice. These calls therefore carry no repeatable flag.
 */
const post = async <Data>(path: string, data?: object) =>
  (await apiRequest<Data>('post', path, { data, timeout: 300_000 })).data

/** Sets something, or works it out anew. */
const set = async <Data>(path: string, data?: object) =>
  (await apiRequest<Data>('post', path, { repeatable: true, data, timeout: 300_000 })).data

export const getPlenoSessions = (params?: Record<string, string>) => getList<PlenoSession>(at(), { params })
export const createPlenoSession = (body: NewSession) => post<{ id: string }>(at(), body)
export const getPlenoSession = (id: string) => getRecord<PlenoSession>(at(id))
export const startPlenoSession = (id: string) => set(at(id, 'start'))
export const pausePlenoSession = (id: string) => set(at(id, 'pause'))
/**
 * Resolves to the record's number, which the finalised meeting bears from then on.
 */
export const finalizePlenoSession = (id: string, closing_notes: string) =>
  post<{ nomor_bap: string }>(at(id, 'finalize'), { closing_notes })
export const getPlenoAttendance = (id: string) => getList<PlenoAttendee>(at(id, 'attendance'))
export const tapPlenoAttendance = (id: string, body: { user_id: string; is_present: boolean }) =>
  set(at(id, 'attendance', 'tap'), body)
export const invitePlenoTeachers = (id: string) => set<{ total_teachers: number }>(at(id, 'attendance', 'bulk-invite'))
export const getPlenoRombels = (id: string) => getList<PlenoRombel>(at(id, 'rombels'))
/**
 * With a rombel_id the request names one class; without it, the field is undefined and no class is
 * singled out.
 */
export const calculatePlenoTriage = (id: string, rombel_id?: string) =>
  set(at(id, 'rombels', 'calculate-triage'), { rombel_id })
/**
 * The list is nested under candidates here, so getList is not used. A null body or a missing list
 * becomes an empty array, and callers can map over the result without a check.
 */
export const getPlenoCandidates = async (id: string, rombel: string) =>
  (await get<{ candidates?: PlenoCandidate[] } | null>(at(id, 'rombels', rombel, 'candidates')))?.candidates ?? []
export const approvePlenoGreenZone = (id: string, rombel: string) =>
  set<{ approved_count: number }>(at(id, 'rombels', rombel, 'batch-approve-green'))
export const getPlenoDossier = (id: string, siswa: string) =>
  getRecord<PlenoDossier>(at(id, 'students', siswa, 'dossier'))
export const decidePlenoStudent = (id: string, siswa: string, body: PlenoDecision) =>
  set(at(id, 'students', siswa, 'decide'), body)
export const getPlenoMinutes = (id: string) => getList<PlenoMinute>(at(id, 'minutes'))
export const addPlenoMinute = (id: string, body: PlenoMinute) => post(at(id, 'minutes'), body)
/**
 * The template type expands to promoted_count, conditional_count and retained_count, all numbers.
 */
export const syncPlenoToTransition = (id: string, target_tahun_pelajaran_id: string) =>
  set<Record<`${'promoted' | 'conditional' | 'retained'}_count`, number>>(at(id, 'sync-to-transition'), {
    target_tahun_pelajaran_id,
  })
