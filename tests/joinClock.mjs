// Loaded before Vitest itself, which returns to the clock that it first saw whenever a test stops faking the time.
import { shiftClock } from './clock.mjs'

shiftClock(Number(process.env.CLOCK_SHIFT))
