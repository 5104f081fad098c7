import { flushSync } from 'react-dom'

import { ExamScreen } from '@/exams/taking/ExamScreen'
import { handClock, phone } from '@/exams/taking/fixtures'
import type { World } from '@/exams/taking/roomState'

import { show } from './harness/browser.ts'
import type { Benchmark } from './harness/measure.ts'

/** A student at work. A weak network carries one sync after the other, so each further one shows in the time. */
async function sitting(words = 10) {
  // The text has three words and repeat() drops fractions, so 10 gives 3 repeats, or nine words,
  // and 3,000 gives 1,000.
  const soal = Array.from({ length: 40 }, (_, n) => ({
    id: `soal-${n}`,
    konten_pertanyaan: 'Bacalah teks ini.\n\n'.repeat(words / 3),
    gambar_stimulus_url: null,
    opsi_jawaban_json: ['A', 'B', 'C', 'D', 'E'].map((kode) => ({ kode, teks: `Pilihan ${kode}` })),
  }))
  let line: Promise<unknown> = Promise.resolve()
  const api = {
    verifyToken: async () => ({ jadwal_id: 'sesi' }),
    startExamSession: async () => ({ soal, sisa_waktu_detik: 5400, setting_keamanan: {}, attempt_id: 'bench' }),
    // Each sync starts its 100 ms only when the one before has ended, so four of them called
    // together would take 400 ms.
    syncAnswers: () => (line = line.then(() => new Promise((resolve) => setTimeout(resolve, 100)))),
  } as unknown as World['api']
  const clock = handClock()
  const room = phone(api, clock).load({ jadwalId: 'sesi' })
  await clock.pass(0)
  room.sign('ttd')
  room.start()
  await clock.pass(0)
  if (room.state.getState().stage !== 'EXAM_ROOM') throw new Error('The exam did not begin.')
  // A function, because line is replaced at each sync; a plain property would keep the promise it
  // had at the start.
  return { room, clock, sent: () => line }
}

const answering = (count: number) => async () => {
  const { room, clock, sent } = await sitting()
  return async () => {
    for (let n = 0; n < count; n++) {
      room.choose(`soal-${n}`, 'A')
      await clock.pass(1100)
    }
    await clock.pass(100)
    await sent()
  }
}

/** A whole exam: a single tick is far too short for the clock. */
const TICKS = 5000

const ticking = (words: number) => async () => {
  const { room } = await sitting(words)
  let drawn = 0
  const [question] = room.state.getState().questions
  // The text is read before the property is replaced, as the getter would otherwise call itself
  // without end.
  const text = question!.konten_pertanyaan
  Object.defineProperty(question, 'konten_pertanyaan', { get: () => (drawn++, text) })
  const stage = await show(<ExamScreen room={room} />)
  // Without a read during the first drawing, a count of 0 after the ticks would prove nothing.
  if (!drawn) throw new Error('The question is not shown.')
  const timer = stage.querySelector('[role=timer]')!
  return () => {
    drawn = 0
    const shown = new Set<string>()
    for (let n = 1; n <= TICKS; n++) {
      // flushSync finishes the drawing before the timer's text is read in the next line.
      flushSync(() => room.state.setState({ secondsLeft: 5400 - n }))
      shown.add(timer.textContent)
    }
    // The seconds run from 5,399 down to 400, so every tick has to show a text of its own.
    if (drawn || shown.size < TICKS) throw new Error(`${shown.size} ticks were shown, and drew ${drawn} questions.`)
  }
}

export default [
  {
    title: 'Sending four answers given 1.1 seconds apart',
    goal: 1.3,
    against: 'one answer',
    runs: 7,
    // Few, for the sync that runs every 20 seconds not to fall into most runs.
    ours: answering(4),
    reference: answering(1),
  },
  {
    title: 'The countdown over a question of 3,000 words, which it never redraws',
    goal: 1.3,
    against: 'one of ten words',
    ours: ticking(3000),
    reference: ticking(10),
  },
] satisfies Benchmark[]
