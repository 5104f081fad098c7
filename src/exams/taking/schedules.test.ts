// Two phones with wrong clocks sit an exam at the practice school, over a network that drops, lags and reorders.
import { openExamSchool } from '@tests/examSchool'
import { expect, onTestFinished, test } from 'vitest'

import { logger } from '@/core/logger'
import { Failure } from '@/core/request'

import type { ExamRoom } from './engine'
import { handClock, phone } from './fixtures'
import type { World } from './roomState'

/** `VITE_SCHEDULES=10000` after a change to the room or to its addresses. */
const SCHEDULES = Number(import.meta.env.VITE_SCHEDULES ?? 300)

const shown = (room: ExamRoom) =>
  Object.fromEntries(
    Object.entries(room.state.getState().answers).flatMap(([id, { jawaban }]) => (jawaban ? [[id, jawaban]] : [])),
  )

// Each seed makes one schedule of fourteen random steps and a final submission. `expected` follows
// the student's choices: the screen must agree with it after every step, and the school's answers
// at the end.
test('no answer is lost or replaced by an older one', { timeout: 600_000 }, async () => {
  const school = openExamSchool()
  const clock = handClock()
  const realNow = Date.now
  // Code that reads `Date.now` directly follows the hand clock, too. The real one is put back even
  // when the test fails.
  Date.now = clock.now
  const warn = logger.warn.bind(logger)
  logger.warn = () => {}
  onTestFinished(() => {
    Date.now = realNow
    logger.warn = warn
  })
  for (let seed = 1; seed <= SCHEDULES; seed++) await sit(seed)

  async function sit(seed: number) {
    // The numbers follow from the seed alone, so a schedule that fails can be played again. The
    // shift drops the low bits, which vary least in such a generator, and leaves no negative
    // number for the remainder.
    let state = Math.imul(seed, 2654435761)
    const below = (limit: number) => ((state = Math.imul(state, 1664525) + 1013904223) >>> 8) % limit
    // Three delays in four stay below 300 ms and the fourth may near six seconds, which lets a
    // later message overtake an earlier one.
    const lag = () => (below(4) ? below(300) : below(6000))

    function makePhone(signIn: string) {
      const send = (address: string, body: object) =>
        new Promise<never>((resolve, reject) => {
          const lose = () => reject(new Failure(''))
          // Lost on the way out, always when offline and otherwise one time in six: the school
          // never hears of it.
          if (!device.network.isOn || !below(6)) return void clock.after(lag(), lose)
          // Only answers linger: a start that overtakes a later one is another sign-in's business.
          clock.after(address === 'sync' ? lag() * 2 : 0, () => {
            try {
              const answer = school.ask(address, signIn, body) as never
              // Here the school has already acted, and one reply in six is still lost. The phone
              // sees the same failure as for a request that never arrived.
              clock.after(lag(), below(6) ? () => resolve(answer) : lose)
            } catch (error) {
              reject(error)
            }
          })
        })
      const api: World['api'] = {
        getMyExams: async () => [],
        verifyToken: async () => ({ jadwal_id: school.jadwal.id }),
        startExamSession: (body) => send('start', body),
        syncAnswers: (_, body) => send('sync', body),
        recordViolation: (_, body) => send('violation', body),
        submitFinal: (_, body) => send('submit', body),
      }
      // From three hours slow to three hours fast: a draw of 0 gives -3 hours, 6 gives +3. Only
      // `now` is wrong; `moment` still tells the right time.
      const wrongBy = (below(7) - 3) * 3_600_000
      const device = phone(api, { ...clock, now: () => clock.now() + wrongBy })
      return device
    }

    const phones = [makePhone('one'), makePhone('other')]
    let device = phones[0]!
    // Any request may be lost, so this tries again every half second until the questions are open.
    async function enter() {
      device.network.isOn = true
      const page = device.load({ jadwalId: school.jadwal.id, token: school.jadwal.token_ujian })
      while (page.state.getState().stage !== 'EXAM_ROOM') {
        page.retryRestore()
        if (page.state.getState().stage === 'CONFIRMATION') {
          page.sign('signature')
          page.start()
        }
        await clock.pass(500)
      }
      return page
    }

    school.retake()
    let room = await enter()
    let expected: Record<string, string> = {}
    for (let step = 0; step < 14; step++) {
      // Three questions only, so that the same one is often changed again while its older answer
      // is still travelling.
      const id = room.state.getState().questions[below(3)]!.id
      // Of twenty draws, eleven choose an answer, one toggles doubt, two switch the network, one
      // reloads the questions, two load the page again, one begins a retake and two change phones.
      const deed = below(20)
      if (deed < 11) room.choose(id, (expected[id] = 'ABCDE'[below(5)]!))
      else if (deed < 12) room.toggleDoubt(id)
      else if (deed < 14) room.setOnline((device.network.isOn = !device.network.isOn))
      else if (deed < 15) room.reloadQuestions()
      else if (deed < 17) room = await enter()
      else if (deed < 18) {
        school.retake()
        expected = {}
        room = await enter()
      } else {
        // What has not left a phone cannot follow its owner. All else must, whatever the other phone still holds.
        device.network.isOn = true
        while (room.state.getState().sync !== 'synced') {
          room.setOnline(true)
          await clock.pass(8000)
        }
        device.close()
        device = phones.find((other) => other !== device)!
        room = await enter()
      }
      await clock.pass(below(2500))
      // The pause before this is often shorter than the lag, so the screen is also checked while
      // messages are on their way.
      expect(shown(room), `schedule ${seed}, step ${step}`).toEqual(expected)
    }
    device.network.isOn = true
    while (room.state.getState().stage !== 'COMPLETED') {
      room.submit()
      await clock.pass(1000)
    }
    // A sync may still be travelling after the submission: up to 12 seconds out and 6 back. Twenty
    // seconds let the last one land, and it must change nothing.
    await clock.pass(20_000)
    expect(school.answers(), `schedule ${seed}`).toEqual(expected)
  }
})
