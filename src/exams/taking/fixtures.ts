import { createExamRoom } from './engine'
import type { World } from './roomState'
import type { AnswerRecord } from './rules'
import type { RunningExam } from './store'

/** Lets all promises that are ready run to their end. */
export async function settle() {
  // Twelve turns are a fixed bound: a longer chain of awaits is not at its end when this returns.
  for (let turn = 0; turn < 12; turn++) await Promise.resolve()
}

/** A clock that moves only when it is told to. */
export function handClock(start = Date.now()) {
  let now = start
  const waiting = new Set<{ at: number; work: () => void }>()
  return {
    now: () => now,
    moment: () => new Date(now).toISOString(),
    after(milliseconds: number, work: () => void) {
      const timer = { at: now + milliseconds, work }
      waiting.add(timer)
      return () => void waiting.delete(timer)
    },
    /** Time passes while no timer runs, as on a phone that sleeps. */
    sleep: (milliseconds: number) => void (now += milliseconds),
    async pass(milliseconds: number) {
      const end = now + milliseconds
      for (;;) {
        await settle()
        // Chosen afresh on each round, since a timer's work may add or cancel others. With timers
        // at 100 and 300, `pass(200)` from 0 runs the first and ends at 200 with the second still
        // waiting.
        const next = [...waiting].sort((a, b) => a.at - b.at)[0]
        if (!next || next.at > end) break
        waiting.delete(next)
        // After `sleep` a timer may be overdue, and the clock must not turn back to its time.
        now = Math.max(now, next.at)
        next.work()
      }
      now = end
    },
  }
}

/** A phone whose storage outlives the pages that are loaded on it. */
export function phone(api: World['api'], clock: World['clock']) {
  const records = new Map<string, AnswerRecord>()
  const tab: { running?: RunningExam; started?: number } = {}
  const network = { isOn: true }
  const told: string[] = []
  const world: Omit<World, 'studentKey'> = {
    api,
    clock,
    store: {
      saveAnswer: async (record) =>
        void records.set(record.soal_id, { ...record, id: record.soal_id, is_synced: false }),
      getAllAnswers: async () => [...records.values()],
      markAnswersSynced: async () => records.forEach((record) => (record.is_synced = true)),
      clearSession: async (_jadwal, _student, isMeant = () => true) =>
        records.forEach((record, id) => isMeant(record) && records.delete(id)),
    },
    memory: {
      running: () => tab.running,
      keep: (record) => void (tab.running = record),
      startTime: () => tab.started,
      keepStartTime: (at) => void (tab.started = at),
      forget: () => void (tab.running = tab.started = undefined),
    },
    device: {
      isOnline: () => network.isOn,
      describe: () => ({ userAgent: 'test', screenWidth: 360, screenHeight: 800 }),
      setFullscreen: () => {},
    },
    tell: (_kind, text) => void told.push(text),
  }
  let close = () => {}
  function load(link?: { jadwalId?: string; token?: string }, studentKey = 'rizky') {
    // Closes the page before it, so that one phone never has two open rooms.
    close()
    const room = createExamRoom({ ...world, studentKey }, link)
    close = room.open()
    return room
  }
  // Wrapped, because `close` changes with each load and the caller must reach the latest.
  return { load, close: () => close(), records, tab, network, told }
}
