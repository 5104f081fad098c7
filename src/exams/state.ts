// What the committee's devices remember. Storage may be full, blocked or damaged: nothing here throws.
import { logger } from '@/core/logger'
import { recall, remember } from '@/core/storage'
import { getServerNow } from '@/core/time'
import { roomMapOf, type CbtMatrixState } from '@/exams/planning/rules'

import { cbtApi } from './api'
import type { BankSoal, NudgeHistory, RoomMapObject, RoomMapping } from './rules'

type Id = string | null | undefined

/**
 * Arrays and null are ruled out by hand, since typeof calls both of them 'object'.
 */
const isRecord = (value: unknown): value is Record<string, unknown> =>
  !!value && typeof value === 'object' && !Array.isArray(value)

/**
 * A list, a bare value or nothing at all reads as null, so callers need only one fallback.
 */
function readRecord(key: string) {
  const value = recall(key)
  return isRecord(value) ? value : null
}

/** Whether it is stored. Null removes. */
function write(key: string, value: unknown, complaint: string, level: 'warn' | 'error' = 'error') {
  // The outcome goes back to the caller, because events and server calls below depend on it.
  const isKept = remember(key, value)
  if (!isKept) logger[level](complaint)
  return isKept
}

/**
 * Listeners on window run synchronously, before the function that saved returns. Other tabs do not
 * get this event.
 */
const tell = (event: string, detail: object) => dispatchEvent(new CustomEvent(event, { detail }))

/**
 * Without a bank the key ends in the underscore after the scope, which getAllMgmpSharedTeachers
 * uses as its search prefix.
 */
const sharingKey = (scope: string, bankId = '') => `cbt_mgmp_shared_teachers_${scope}_${bankId}`
type Shared = Pick<BankSoal, 'id' | 'Kontributor'>

/** The teachers who may edit a bank: as the server tells, else as this device remembers. */
export function getMgmpSharedTeacherIds(bank: Shared | string, scope = 'default'): string[] {
  // A list from the server wins even when it is empty, so the device's memory is not consulted
  // then. Only an explicit false in can_edit_soal shuts a teacher out; a missing value lets them
  // edit. The Set drops repeated ids.
  if (typeof bank !== 'string' && Array.isArray(bank.Kontributor)) {
    return [
      ...new Set(
        bank.Kontributor.filter((one) => one.guru_id && one.can_edit_soal !== false).map((one) => one.guru_id),
      ),
    ]
  }
  const stored = recall(sharingKey(scope, typeof bank === 'string' ? bank : bank.id))
  return Array.isArray(stored) ? stored : []
}

export function saveMgmpSharedTeacherIds(bankId: string, teacherIds?: string[] | null, scope = 'default') {
  // An empty list is written as null, which removes the key instead of storing []. The event goes
  // out only if the write succeeded.
  if (write(sharingKey(scope, bankId), teacherIds?.length ? teacherIds : null, 'Failed to save MGMP sharing state:')) {
    tell('cbt-mgmp-sharing-updated', { bankId, teacherIds })
  }
}

export function getAllMgmpSharedTeachers(scope = 'default', banks: Shared[] = []) {
  const all: Record<string, string[]> = {}
  const prefix = sharingKey(scope)
  // Merely touching localStorage can throw where the browser blocks it, so listing the keys stands
  // inside the try.
  try {
    for (const key of Object.keys(localStorage).filter((name) => name.startsWith(prefix))) {
      // What is stored under the prefix but is not a list gets skipped. The rest of the key after
      // the prefix becomes the bank id.
      const stored = recall(key)
      if (Array.isArray(stored)) all[key.slice(prefix.length)] = stored
    }
  } catch {
    // A blocked storage remembers nobody.
  }
  // This runs last so that the server's list replaces the remembered one for the same bank, even
  // by an empty list.
  for (const bank of banks) if (Array.isArray(bank.Kontributor)) all[bank.id] = getMgmpSharedTeacherIds(bank)
  return all
}

const nudgeKey = (scope: string) => `cbt_nudge_history_${scope}`

export const getNudgeHistory = (scope = 'default') => (readRecord(nudgeKey(scope)) ?? {}) as NudgeHistory

/** Of the device's and the server's reminder to a target, the later one counts. */
export function syncNudgeHistory(server: NudgeHistory, scope = 'default') {
  // An entry unknown here is taken over as it is. Otherwise the server must be strictly later:
  // 10:05 replaces 10:00, but an equal time keeps the local entry. An unreadable time parses to
  // NaN, which makes the comparison false and also keeps the local entry.
  const local = getNudgeHistory(scope)
  const later = Object.entries(server).filter(
    ([key, meta]) => !local[key] || Date.parse(meta?.sent_at) > Date.parse(local[key].sent_at),
  )
  const merged = { ...local, ...Object.fromEntries(later) }
  // When the write fails, the caller gets the local history back, so the result still matches what
  // the device holds.
  if (!write(nudgeKey(scope), merged, 'Failed to sync CBT nudge history from server:')) return local
  tell('cbt-nudge-updated', { merged })
  return merged
}

/** For a reminder that the server has been told of by the public address. */
export function recordCbtNudgeLocally(targetKey: string, sender?: string, scope = 'default') {
  // Stamped with server time, the same clock that formatNudgeRelativeTime measures against.
  const meta = { sent_at: getServerNow().toISOString(), sent_by: sender || 'Panitia CBT' }
  const isStored = write(
    nudgeKey(scope),
    { ...getNudgeHistory(scope), [targetKey]: meta },
    'Failed to record CBT nudge:',
  )
  // This detail names one target, whereas syncNudgeHistory sends the whole merged history under
  // the same event name. Listeners must cope with both shapes.
  if (isStored) tell('cbt-nudge-updated', { targetKey, meta })
  return isStored
}

export function recordCbtNudge(targetKey: string, sender?: string, scope = 'default') {
  if (!recordCbtNudgeLocally(targetKey, sender, scope)) return
  // Not awaited: the local record stands even if the server call fails, which is merely logged.
  cbtApi
    .recordNudge(targetKey, sender)
    .catch((error: unknown) => logger.warn('Background sync CBT nudge to server failed:', error))
}

/** How long ago something was by the school's clock. */
export function formatNudgeRelativeTime(sentAt?: string | null) {
  // A missing time is parsed as '' and gives NaN, hence null below. A time slightly in the future
  // gives negative minutes and reads 'Baru saja'.
  const minutes = Math.floor((Number(getServerNow()) - Date.parse(sentAt ?? '')) / 60_000)
  if (Number.isNaN(minutes)) return null
  if (minutes < 1) return 'Baru saja'
  if (minutes < 60) return `${minutes}m lalu`
  const hours = Math.floor(minutes / 60)
  // Here j marks hours and h marks days: 135 minutes read '2j lalu', 3000 minutes are 50 hours and
  // read '2h lalu'.
  return hours < 24 ? `${hours}j lalu` : `${Math.floor(hours / 24)}h lalu`
}

const roomsKey = (tenantId: Id, eventId: string) => `kelvora_cbt_room_mappings_${tenantId || 'global'}_evt_${eventId}`

export function saveRoomMappings(mappings: RoomMapping[], tenantId: Id, eventId: Id) {
  if (!eventId) return
  // The map is stored beside the list it is derived from, so loadRoomMappingObject need not build
  // it again.
  const store = { version: 2, mappings, mapObj: roomMapOf(mappings), updated_at: new Date().toISOString() }
  write(roomsKey(tenantId, eventId), store, 'Gagal menyimpan mapping ruang ke localStorage:', 'warn')
}

export function loadRoomMappings(tenantId: Id, eventId: Id) {
  // An empty list, or one with an entry that is no object, counts as nothing stored. The fields
  // inside the entries are not checked.
  const mappings = eventId ? readRecord(roomsKey(tenantId, eventId))?.mappings : null
  return Array.isArray(mappings) && mappings.length && mappings.every(isRecord) ? (mappings as RoomMapping[]) : null
}

export function loadRoomMappingObject(tenantId: Id, eventId: Id) {
  // A stored mapObj is used first. A record that has mappings but no mapObj yields null, and a
  // record with neither is itself taken as the map.
  const stored = eventId ? readRecord(roomsKey(tenantId, eventId)) : null
  // The first version stored the map alone.
  const map = stored?.mapObj ?? (stored?.mappings ? null : stored)
  return isRecord(map) ? (map as RoomMapObject) : null
}

/**
 * Saving and loading must pass the same four ids. For tenant t1, no tpId, semester s2 and event e9
 * the key ends in '_t1_tp_s2_e9'; without an event the last part falls away.
 */
const matrixKey = (tenantId: Id, tpId: Id, semesterId: Id, eventId: Id) =>
  `kelvora_cbt_matrix_state_${tenantId || 'global'}_${tpId || 'tp'}_${semesterId || 'sem'}${eventId ? `_${eventId}` : ''}`

export function saveCbtMatrixState(
  state: Omit<CbtMatrixState, 'savedAt'>,
  tenantId: Id,
  tpId: Id,
  semesterId: Id,
  eventId?: Id,
) {
  const key = matrixKey(tenantId, tpId, semesterId, eventId)
  write(key, { ...state, savedAt: Date.now() }, 'Gagal menyimpan matriks ke localStorage:', 'warn')
}

export function loadCbtMatrixState(tenantId: Id, tpId: Id, semesterId: Id, eventId?: Id) {
  const stored = readRecord(matrixKey(tenantId, tpId, semesterId, eventId))
  const days = stored?.days
  // A damaged matrix is refused whole rather than in part: each day needs a list of sessions, and
  // a null day fails too. An empty list of days passes.
  const isWhole = isRecord(stored?.matrix) && Array.isArray(days) && days.every((day) => Array.isArray(day?.sessions))
  return isWhole ? (stored as CbtMatrixState) : null
}
