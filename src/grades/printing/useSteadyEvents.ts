import { useLayoutEffect, useRef, useState } from 'react'

type Events = Record<string, (...values: never[]) => unknown>

/** The same functions at every drawing, which call the latest ones: a key typed into a note redraws no student. */
export function useSteadyEvents<Given extends Events>(events: Given): Given {
  const latest = useRef(events)
  useLayoutEffect(() => {
    latest.current = events
  })
  const forward = (name: string) => [name, (...values: never[]) => latest.current[name]!(...values)]
  return useState(() => Object.fromEntries(Object.keys(events).map(forward)) as Given)[0]
}
