// The practice school stands relative to the day and the hour, so a run of the tests has a clock of its own.

/** At school a new day has begun, and by UTC not yet: a date taken from the wrong clock shows. */
const USUAL_START = '2026-12-27T01:35'

/** Before a run: its clock runs on from the usual start, or from `TEST_CLOCK` in Jakarta time. */
export default function startClock() {
  if (process.env.CLOCK_SHIFT) return // another project of this run has started it
  const start = process.env.TEST_CLOCK || USUAL_START
  const by = start === 'now' ? 0 : Date.parse(`${start}+07:00`) - Date.now()
  if (Number.isNaN(by)) throw new Error(`TEST_CLOCK must be "now" or a moment such as ${USUAL_START}, not "${start}".`)
  Object.assign(process.env, { CLOCK_SHIFT: String(by), TZ: 'UTC' }) // for the processes that run the tests
  shiftClock(by)
}

/**
 * Runs in each process and each page. Fake timers would fall behind each other on a busy machine; one offset cannot.
 * @param {number} by
 */
export function shiftClock(by) {
  const realNow = Date.now
  const now = () => realNow() + by
  Date.now = now // not through the proxy, so that a test can still put its own here
  globalThis.Date = new Proxy(Date, {
    construct: (Real, given, made) => Reflect.construct(Real, given.length ? given : [now()], made),
  })
}

/** The same, as a page's first script. @param {number} by */
export const shiftScript = (by) => `(${shiftClock.toString()})(${by})`
