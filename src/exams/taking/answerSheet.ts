import { isSame } from '@/core/edits'
import type { AnswerItem, StartedExam } from '@/exams/rules'

import { mergeAnswers, type Answer, type AnswerRecord, type Answers } from './rules'
import type { cbtOfflineAnswerStore } from './store'

export type AnswerStore = typeof cbtOfflineAnswerStore
export type AnswerSheet = ReturnType<typeof createAnswerSheet>

type Setup = { jadwalId: string; studentKey: string; store: AnswerStore; now: () => number }
type Taken = Pick<StartedExam, 'attempt_id' | 'waktu_server' | 'jawaban_tersimpan'>
type Tracked = { durasiDetik: number; revisitCount: number }

/** One student's answers in one session, and the time spent on each question. */
export function createAnswerSheet({ jadwalId, studentKey, store, now }: Setup) {
  let answers: Answers = {}
  let attempt: string | undefined
  const tracked = new Map<string, Tracked>()
  let onScreen: { id: string; since: number } | undefined

  // Which of two answers is the later is told by their times. Phones' clocks differ and are set back, so these follow
  // the server's clock, and only ever grow.
  let ahead = 0
  let latest = 0
  const stamp = () => (latest = Math.max(now() + ahead, latest + 1))

  function track(id: string, change: (before: Tracked) => Partial<Tracked>) {
    const before = tracked.get(id) ?? { durasiDetik: 0, revisitCount: 0 }
    tracked.set(id, { ...before, ...change(before) })
  }

  function closeInterval() {
    if (!onScreen) return
    const seconds = Math.min(3600, Math.max(0, Math.round((now() - onScreen.since) / 1000)))
    track(onScreen.id, ({ durasiDetik }) => ({ durasiDetik: durasiDetik + seconds }))
    onScreen.since = now()
  }

  const timesOf = (id: string) => ({
    durasi_detik: tracked.get(id)?.durasiDetik ?? 0,
    revisit_count: tracked.get(id)?.revisitCount || 1,
  })

  function write(soal_id: string, change: Partial<Answer>) {
    closeInterval()
    const answer = { jawaban: '', isRagu: false, ...answers[soal_id], ...change, timestamp: stamp() }
    answers = { ...answers, [soal_id]: answer }
    const { jawaban: jawaban_siswa, isRagu: is_ragu, timestamp } = answer
    const record = { jadwal_id: jadwalId, siswa_id: studentKey, soal_id, jawaban_siswa, is_ragu, timestamp }
    void store.saveAnswer({ ...record, ...timesOf(soal_id), attempt_id: attempt })
  }

  const answerIn = (record: AnswerRecord): [string, Answer] => [
    record.soal_id,
    { jawaban: record.jawaban_siswa, isRagu: record.is_ragu, timestamp: record.timestamp },
  ]

  return {
    jadwalId,
    answers: () => answers,
    attempt: () => attempt,

    /**
     * Puts together what the server, the device and this page know. Says whether the student begins anew. `began` is when
     * the time that is left began to run.
     */
    async take({ attempt_id, waktu_server, jawaban_tersimpan: saved }: Taken, began = 0) {
      if (waktu_server) ahead = waktu_server - now()
      const stored = await store.getAllAnswers(jadwalId, studentKey)
      // A retake that has no name shows in this: answers that were sent before it began are gone.
      const isWiped =
        !attempt_id && saved?.length === 0 && stored.some(({ is_synced, timestamp }) => is_synced && timestamp < began)
      const isStale = (record: AnswerRecord) => isWiped || record.attempt_id !== attempt_id
      const hasStale = stored.some(isStale)
      const isRetake = hasStale || (!!attempt && attempt !== attempt_id)
      if (hasStale) void store.clearSession(jadwalId, studentKey, isStale)
      if (isWiped || attempt !== attempt_id) {
        answers = {}
        tracked.clear()
        onScreen = undefined
      }
      attempt = attempt_id
      const local = stored.filter((record) => !isStale(record))
      const merged = mergeAnswers(saved ?? [], [...local.map(answerIn), ...Object.entries(answers)])
      // Those that were handed in are still the same ones.
      if (!isSame(merged, answers)) answers = merged
      latest = Math.max(latest, ...Object.values(answers).map(({ timestamp }) => timestamp))
      for (const { soal_id, durasi_detik, revisit_count } of [...(saved ?? []), ...local]) {
        track(soal_id, ({ durasiDetik, revisitCount }) => ({
          durasiDetik: Math.max(durasiDetik, durasi_detik ?? 0),
          revisitCount: Math.max(revisitCount, revisit_count ?? 0),
        }))
      }
      return isRetake
    },

    visit(id?: string) {
      closeInterval()
      onScreen = id ? { id, since: now() } : undefined
      if (id) track(id, ({ revisitCount }) => ({ revisitCount: revisitCount + 1 }))
    },
    choose: (id: string, jawaban: string) => write(id, { jawaban }),
    toggleDoubt: (id: string) => write(id, { isRagu: !answers[id]?.isRagu }),

    /** These questions as the server is sent them; by default those that are answered or marked. */
    items(ids = Object.keys(answers)): AnswerItem[] {
      closeInterval()
      const timestamp = stamp()
      return ids.map((soal_id) => {
        const { jawaban = '', isRagu = false, timestamp: dijawab_pada } = answers[soal_id] ?? {}
        return { soal_id, jawaban_siswa: jawaban, is_ragu: isRagu, timestamp, dijawab_pada, ...timesOf(soal_id) }
      })
    },
    markSynced: (sentAt: number) => store.markAnswersSynced(jadwalId, studentKey, sentAt),
    clear: () => store.clearSession(jadwalId, studentKey),
  }
}
