// Where a running exam lies on the device. Any storage may be blocked or full, and the exam must go on: nothing here throws.
import { openDB, type IDBPDatabase } from 'idb'

import type { VerifiedExam } from '@/exams/rules'

import type { AnswerRecord } from './rules'

const STORE = 'exam_answers'

/** Null when the database fails. Transactions run in the order in which they were asked for. */
async function inDatabase<T>(work: (db: IDBPDatabase) => Promise<T>): Promise<T | null> {
  let db: IDBPDatabase | undefined
  let timer: number | undefined
  try {
    // `upgrade` runs only where the database is missing or has a lower version. A new index or
    // store therefore needs a higher number here, or existing devices will not get it.
    const opening = openDB('kelvora_cbt_db', 1, {
      upgrade(fresh) {
        const store = fresh.createObjectStore(STORE, { keyPath: 'id' })
        store.createIndex('jadwal_siswa', ['jadwal_id', 'siswa_id'])
        store.createIndex('is_synced', 'is_synced')
      },
    })
    // Some phones never answer.
    db = await Promise.race([opening, new Promise<undefined>((resolve) => (timer = window.setTimeout(resolve, 3000)))])
    // If the three seconds run out first, `db` is undefined and the caller gets the same null as
    // for a failure.
    return db ? await work(db) : null
  } catch {
    return null
  } finally {
    clearTimeout(timer)
    db?.close()
  }
}

/**
 * Undefined means either that the work failed or that it returned nothing, so callers that need a
 * value add their own default.
 */
function attempt<T>(work: () => T): T | undefined {
  try {
    return work()
  } catch {
    return undefined
  }
}

/**
 * Without a question this is the prefix of all the student's keys in the session. The underscore
 * at its end keeps student `1` from matching the keys of student `12`.
 */
const fallbackKey = (jadwalId: string, student: string, soalId = '') => `cbt_ans_${jadwalId}_${student}_${soalId}`

const fallbackKeys = (jadwalId: string, student: string) =>
  attempt(() => Object.keys(localStorage).filter((key) => key.startsWith(fallbackKey(jadwalId, student)))) ?? []

function readFallback(jadwal_id: string, siswa_id: string): AnswerRecord[] {
  return fallbackKeys(jadwal_id, siswa_id).flatMap((key) => {
    const { jawaban, isRagu, timestamp, attempt_id } = attempt(() => JSON.parse(localStorage.getItem(key)!)) ?? {}
    // Unreadable or incomplete entries are passed over, so that one of them does not cost the
    // student the others.
    if (typeof jawaban !== 'string' || typeof timestamp !== 'number') return []
    // The stored value does not name its question, which is what remains of the key after the
    // prefix. The whole key serves as the record's `id`, and `clearSession` relies on that.
    const soal_id = key.slice(fallbackKey(jadwal_id, siswa_id).length)
    return {
      id: key,
      jadwal_id,
      siswa_id,
      soal_id,
      jawaban_siswa: jawaban,
      is_ragu: !!isRagu,
      timestamp,
      is_synced: false,
      attempt_id,
    }
  })
}

/** Goes through a student's records of a session. What `change` returns replaces the record; null deletes it. */
const rewrite = (
  jadwalId: string,
  student: string,
  change: (record: AnswerRecord) => AnswerRecord | null | undefined,
) =>
  inDatabase(async (db) => {
    // Reading and writing share one transaction, so no other write can come between a record that
    // was read and its replacement.
    const { store, done } = db.transaction(STORE, 'readwrite')
    // Only requests to this store may be awaited in here: a transaction closes by itself once it
    // has none pending.
    const changeAll = async () => {
      const records: AnswerRecord[] = await store.index('jadwal_siswa').getAll([jadwalId, student])
      await Promise.all(
        records.map(async (record) => {
          const changed = change(record)
          if (changed === null) await store.delete(record.id)
          else if (changed) await store.put(changed)
        }),
      )
    }
    // `done` is awaited along with the changes, so that a transaction that breaks off also ends as
    // null in `inDatabase`.
    await Promise.all([changeAll(), done])
  })

/**
 * Answers go to the database, and to `localStorage` when that fails. Reading joins the two and
 * clearing goes through both, but marking as synced touches the database alone: a fallback entry
 * is read as unsynced until it is cleared or can no longer be read.
 */
export const cbtOfflineAnswerStore = {
  async saveAnswer(given: Omit<AnswerRecord, 'id' | 'is_synced'>) {
    const { jadwal_id, siswa_id, soal_id, jawaban_siswa, is_ragu, timestamp, attempt_id } = given
    // The `id` has no attempt in it, so there is one record for each question of a student's
    // session, and a new answer replaces the old one. Each save makes it unsynced again.
    const record = { id: `${jadwal_id}_${siswa_id}_${soal_id}`, ...given, is_synced: false }
    // `put` returns the record's key, which is never empty here, so a falsy result means that the
    // database failed.
    if (await inDatabase((db) => db.put(STORE, record))) return
    const short = { jawaban: jawaban_siswa, isRagu: is_ragu, timestamp, attempt_id }
    attempt(() => localStorage.setItem(fallbackKey(jadwal_id, siswa_id, soal_id), JSON.stringify(short)))
  },

  /** A question may stand twice, in the database and in its fallback. */
  async getAllAnswers(jadwalId: string, student: string): Promise<AnswerRecord[]> {
    const stored = await inDatabase((db) => db.getAllFromIndex(STORE, 'jadwal_siswa', [jadwalId, student]))
    return [...(stored ?? []), ...readFallback(jadwalId, student)]
  },

  /** What was written after the sync had left is not in it. */
  async markAnswersSynced(jadwalId: string, student: string, sentAt: number) {
    // With `sentAt` 500, a record from 500 is marked and one from 501 stays unsynced. Undefined
    // leaves a record as it is.
    await rewrite(jadwalId, student, (record) =>
      !record.is_synced && record.timestamp <= sentAt ? { ...record, is_synced: true } : undefined,
    )
  },

  async clearSession(jadwalId: string, student: string, isMeant: (record: AnswerRecord) => boolean = () => true) {
    // Collects what stays and not what goes, so that entries which `readFallback` passes over are
    // removed as well.
    const kept = readFallback(jadwalId, student)
      .filter((record) => !isMeant(record))
      .map(({ id }) => id)
    for (const key of fallbackKeys(jadwalId, student))
      if (!kept.includes(key)) attempt(() => localStorage.removeItem(key))
    await rewrite(jadwalId, student, (record) => (isMeant(record) ? null : undefined))
  },
}

export type RunningExam = {
  jadwalId: string
  token: string
  signature: string
  lastSavedIdx: number
  savedAt: number
  studentKey: string
  session?: VerifiedExam
}

const RUNNING = 'cbt_active_exam_session_v1'
const STARTED = 'cbt_exam_start_time'

/** What lets a reload of this tab go on with its exam. */
export const tabMemory = {
  running(): RunningExam | undefined {
    // Nothing stored gives null, and blocked or broken storage gives undefined; both count as no
    // running exam.
    const record: RunningExam | null | undefined = attempt(() => JSON.parse(sessionStorage.getItem(RUNNING) ?? 'null'))
    return record?.jadwalId && record.token && record.signature ? record : undefined
  },
  keep: (record: RunningExam) => attempt(() => sessionStorage.setItem(RUNNING, JSON.stringify(record))),
  // A missing entry becomes 0 and an unreadable one NaN, and `||` turns both into undefined.
  startTime: () => Number(attempt(() => sessionStorage.getItem(STARTED))) || undefined,
  keepStartTime: (at: number) => attempt(() => sessionStorage.setItem(STARTED, String(at))),
  forget: () => attempt(() => [RUNNING, STARTED].forEach((key) => sessionStorage.removeItem(key))),
}
