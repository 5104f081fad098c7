/*
 * Checks two promises of the exam screen: that a tick of the clock leaves the question alone, and
 * that the screen is kept awake and let go again. Both build a room on a hand-driven clock and put
 * it straight into the exam stage through its store.
 */
import { act, cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'

import { ExamScreen } from './ExamScreen'
import { handClock, phone } from './fixtures'
import type { World } from './roomState'

afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
})

test('a tick of the countdown draws no question again', () => {
  let draws = 0
  const question = {
    id: 's1',
    gambar_stimulus_url: null,
    opsi_jawaban_json: [],
    // A getter in place of a plain value counts how often the question's text is read, and so
    // reveals a redraw.
    get konten_pertanyaan() {
      draws += 1
      return 'Berapa?'
    },
  }
  const room = phone({} as World['api'], handClock()).load()
  room.state.setState({ stage: 'EXAM_ROOM', session: { jadwal_id: 'j' }, questions: [question], secondsLeft: 66 })
  render(<ExamScreen room={room} />)
  // Taken after the first render, which reads the text itself.
  const before = draws
  act(() => room.state.setState({ secondsLeft: 65 }))
  // Proves that the tick did reach the screen, 65 seconds reading as 01:05; otherwise an unchanged
  // count would prove nothing.
  expect(screen.getByRole('timer').textContent).toContain('01:05')
  expect(draws).toBe(before)
})

test('a phone stays awake while its student reads, also after a look elsewhere', async () => {
  const request = vi.fn<() => Promise<object>>(() => Promise.resolve({ release }))
  const release = vi.fn<() => Promise<void>>(() => Promise.resolve())
  vi.stubGlobal('navigator', Object.assign(Object.create(navigator), { wakeLock: { request } }))
  const room = phone({} as World['api'], handClock()).load()
  room.state.setState({ stage: 'EXAM_ROOM', session: { jadwal_id: 'j' }, secondsLeft: 66 })
  const { unmount } = render(<ExamScreen room={room} />)
  expect(request).toHaveBeenCalledTimes(1)
  document.dispatchEvent(new Event('visibilitychange'))
  expect(request).toHaveBeenCalledTimes(2)
  unmount()
  // The lock arrives through a promise, so its release may come only after unmount has returned.
  await vi.waitFor(() => expect(release).toHaveBeenCalled())
})
