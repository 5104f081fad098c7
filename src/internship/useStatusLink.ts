import { useState } from 'react'
import { useLocation } from 'react-router'

/** Shows the `status` that a link asks for, also where it finds the section already open. Other sections' are passed by. */
export function useStatusLink<Status extends string>(known: Record<Status, unknown>, show: (status: Status) => void) {
  const { key, search } = useLocation()
  const [followed, follow] = useState<string>()
  if (key === followed) return
  follow(key)
  const wanted = new URLSearchParams(search).get('status')
  if (wanted && Object.hasOwn(known, wanted)) show(wanted as Status)
}
