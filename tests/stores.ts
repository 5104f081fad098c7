import type * as Zustand from 'zustand'

const stores = new Set<Zustand.StoreApi<unknown>>()

/** One of zustand's ways to make a store, called as `create(state)` or as `create()(state)`, which notes the store. */
export const noting = <Make>(make: Make) =>
  function note(state?: unknown) {
    if (!state) return note
    const store = (make as (state: unknown) => Zustand.StoreApi<unknown>)(state)
    stores.add(store)
    return store
  } as Make

/** How many test files have ended on this page. */
export let filesEnded = 0

/** Puts every store back to what it began with, once a file has ended. */
export function resetStores() {
  filesEnded++
  for (const store of stores) store.setState(store.getInitialState(), true)
}
