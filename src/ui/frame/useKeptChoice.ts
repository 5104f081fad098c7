import { useState } from 'react'

/** A choice that stays with the page's place in the history: whoever comes back from another page finds it again. */
export function useKeptChoice<Value>(name: string, start: Value | (() => Value)) {
  const [value, set] = useState<Value>(() => {
    const kept = history.state?.kept?.[name]
    return kept ?? (start instanceof Function ? start() : start)
  })
  function choose(next: Value) {
    set(next)
    history.replaceState({ ...history.state, kept: { ...history.state?.kept, [name]: next } }, '')
  }
  return [value, choose] as const
}
