import { newId } from './ids'
import { recall, remember } from './storage'

/** A tab that vanishes in the middle of its work keeps the others waiting no longer than this. */
const LONGEST = 40_000
/** By then every tab sees what another has stored. */
const SEEN = 60

const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

/** Does this work in one tab of the browser after the other. It must take less than 40 seconds. */
export async function inTurn<Result>(name: string, work: () => Promise<Result>): Promise<Result> {
  const { locks } = navigator as { locks?: LockManager }
  if (locks) return (await locks.request(name, work)) as Result

  // Many schools use plain http in their own network, where browsers offer no locks: a note in the storage serves as one.
  const own = { holder: newId(), until: 0 }
  const note = () => recall(name) as typeof own | null
  const isMine = () => note()?.holder === own.holder
  while (!isMine()) {
    const isFree = (note()?.until ?? 0) < Date.now()
    if (isFree && !remember(name, { ...own, until: Date.now() + LONGEST })) return work() // there is no storage
    await pause(SEEN) // where two take it at once, the later note stands
  }
  const release = () => isMine() && remember(name, null)
  addEventListener('pagehide', release)
  try {
    return await work()
  } finally {
    removeEventListener('pagehide', release)
    release()
  }
}
