import { useState } from 'react'
import { useSearchParams } from 'react-router'

/** Shows the `status` that a link asks for, also where it finds the section already open. Other sections' are passed by. */
export function useStatusLink<Status extends string>(known: Record<Status, unknown>, show: (status: Status) => void) {
  const wanted = useSearchParams()[0].get('status')
  const [seen, see] = useState<string | null>(null)
  if (wanted === seen) return
  see(wanted)
  if (wanted && Object.hasOwn(known, wanted)) show(wanted as Status)
}
