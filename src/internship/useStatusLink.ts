import { useEffectEvent, useLayoutEffect } from 'react'
import { useLocation } from 'react-router'

/**
 * Shows the `status` that a link asks for, also where it finds the section already open. In an effect, since a desk goes
 * on drawing the sections that it hides: a link to another one is none of theirs.
 */
export function useStatusLink<Status extends string>(known: Record<Status, unknown>, show: (status: Status) => void) {
  const { key, search } = useLocation()
  const follow = useEffectEvent(() => {
    const wanted = new URLSearchParams(search).get('status')
    if (wanted && Object.hasOwn(known, wanted)) show(wanted as Status)
  })
  useLayoutEffect(() => follow(), [key])
}
