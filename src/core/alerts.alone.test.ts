import { expect, test, vi } from 'vitest'

import { acknowledgeSessionAlert, playSessionAlert, prepareSessionAlert } from './alerts'

/** Remembers which notes were played, and on which wave. */
class Speaker {
  static played: [OscillatorType, number][] = []
  /**
   * Suspended at first, like a page nobody has touched; `play` stays silent until `resume` has
   * changed this.
   */
  state = 'suspended'
  currentTime = 0
  destination = {}
  resume = async () => void (this.state = 'running')
  createGain = () => {
    const node = { gain: { setValueAtTime() {}, linearRampToValueAtTime() {}, exponentialRampToValueAtTime() {} } }
    return { ...node, connect: () => {} }
  }
  createOscillator = () => {
    const tone = {
      type: 'sine' as OscillatorType,
      frequency: { value: 0 },
      stop() {},
      connect: () => this.createGain(),
    }
    return {
      ...tone,
      // A method and not an arrow, because `this` has to be the returned copy: the code under test
      // sets wave and pitch on that one, while `tone` keeps its 0.
      start() {
        Speaker.played.push([this.type, this.frequency.value])
      },
    }
  }
}

test('each phase of a lesson has its own sound, shake and notice', async () => {
  const notices: Record<string, unknown>[] = []
  class Notice {
    static permission = 'granted'
    constructor(title: string, options: object) {
      notices.push({ title, ...options })
    }
  }
  vi.stubGlobal('AudioContext', Speaker)
  vi.stubGlobal('Notification', Notice)
  const vibrate = vi.fn<Navigator['vibrate']>()
  Object.assign(navigator, { vibrate })

  playSessionAlert('PREPARE', 'Siap', '')
  expect(Speaker.played).toEqual([]) // nobody has touched the page yet
  await prepareSessionAlert()
  playSessionAlert('PREPARE', 'Siap', 'X PPLG 1')
  playSessionAlert('START', 'Masuk', 'X PPLG 1')
  // Takes the permission away for one START, which must then still sound and shake.
  Notice.permission = 'default'
  playSessionAlert('START', 'Masuk', 'X PPLG 1')
  Notice.permission = 'granted'
  playSessionAlert('LATE', 'Terlambat', 'X PPLG 1', '/dashboard?tab=kbm')
  acknowledgeSessionAlert()

  const tones = Speaker.played.map(([wave, hertz]) => `${wave} ${hertz}`)
  const rising = ['triangle 523.25', 'triangle 659.25', 'triangle 783.99']
  const alarm = ['sine 880', 'sine 987.77', 'sine 1174.66']
  expect(tones).toEqual(['sine 523.25', 'sine 659.25', ...rising, ...rising, ...alarm])
  // PREPARE never shakes. The two STARTs, the LATE and the acknowledgement make four calls, the
  // last with 0 to stop.
  expect(vibrate.mock.calls).toEqual([[200], [200], [[200, 100, 200]], [0]])
  // Five alerts leave four notices. The first PREPARE is among them although it made no sound; the
  // START without permission is not.
  expect(notices.map(({ tag, requireInteraction }) => [tag, requireInteraction])).toEqual([
    ['session-alert-prepare', false],
    ['session-alert-prepare', false],
    ['session-alert-start', false],
    ['session-alert-late', true],
  ])
  vi.unstubAllGlobals()
})
