import { useQuery, type Query, type QueryKey, type UseQueryOptions } from '@tanstack/react-query'

import { cache, kindsShown, type Kind } from './cache'
import { useLiveRefresh, type Pace } from './events'
import { EVENTS_MISSED, SocketService } from './socket'

// Every domain declares its own kinds: a new one edits no shared file.
const files = import.meta.glob<Record<Kind, readonly string[]>>('../**/kinds.ts', { eager: true, import: 'kinds' })

/** How the school announces that somebody has changed a record of each kind. */
const eventsOf = new Map<string, readonly string[]>()

for (const [file, kinds] of Object.entries(files)) {
  for (const [kind, events] of Object.entries(kinds)) {
    if (eventsOf.has(kind)) throw new Error(`${file} declares the kind "${kind}", which another domain has already.`)
    eventsOf.set(kind, events)
  }
}

/** How many changes the school has announced so far. */
let announcements = 0

/**
 * Reads a record that is about to be written over. An answer is older than a change that was announced while it was on its
 * way: then it is asked for again.
 */
export async function readLatest<Read>(read: () => Promise<Read>, triesLeft = 3): Promise<Read> {
  const before = announcements
  const answer = await read()
  return announcements === before || triesLeft <= 1 ? answer : readLatest(read, triesLeft - 1)
}

/** Nothing that shows these kinds counts as fresh any more, on screen or not: the next screen reads it again. */
function outdate(changed: ReadonlySet<string>) {
  announcements++
  const isMeant = (query: Query) => kindsShown(query).some((kind) => changed.has(kind))
  for (const query of cache.getQueryCache().findAll({ predicate: isMeant })) {
    query.invalidate()
    // An answer under way may be older than the change.
    if (query.state.fetchStatus === 'fetching')
      query.promise?.then(
        () => query.invalidate(),
        () => {},
      )
  }
}

const announced = new Map<string, Set<string>>([[EVENTS_MISSED, new Set(eventsOf.keys())]])
for (const [kind, events] of eventsOf) {
  for (const event of events) announced.set(event, (announced.get(event) ?? new Set()).add(kind))
}
for (const [event, kinds] of announced) SocketService.subscribe(event, () => outdate(kinds))

/** Whatever a query says: of some kinds the school announces no change, so that only another read tells. */
const LONGEST_UNHEARD = 60_000

cache.getQueryCache().subscribe((event) => {
  if (event.type !== 'observerAdded' || event.observer.options.staleTime === Infinity) return
  const isAnnounced = kindsShown(event.query).every((kind) => eventsOf.get(kind)?.length)
  if (!isAnnounced && event.query.isStaleByTime(LONGEST_UNHEARD)) event.query.invalidate()
})

/** As `useQuery`, and reads the query's family again when the school announces a change of anything that it shows. */
export function useLiveQuery<Read, Data = Read, Key extends QueryKey = QueryKey>(
  query: UseQueryOptions<Read, Error, Data, Key>,
  pace: Pace = { shortestPause: 0 },
) {
  const events = new Set(kindsShown(query).flatMap((kind) => eventsOf.get(kind) ?? []))
  useLiveRefresh([query.queryKey[0]], ...events, pace)
  return useQuery(query)
}
