import { useState } from 'react'
import { useLocation } from 'react-router'

type Followed = { key: string; section: string | null; status: string }

/**
 * Shows the `status` that a link asks for, also where it finds the section already open. Opened again without one, the
 * section lists everything, unless another status was chosen there.
 */
export function useStatusLink(
  known: Record<string, unknown>,
  [shown, show]: [string, (status: string) => void],
  all = '',
) {
  const { key, search } = useLocation()
  const [followed, follow] = useState<Followed>()
  const query = new URLSearchParams(search)
  const section = query.get('subtab')
  // A desk keeps the sections that were left. What leads to another one is not meant for them.
  if (followed && (followed.key === key || followed.section !== section)) return
  const asked = query.get('status') ?? ''
  const status = Object.hasOwn(known, asked) ? asked : ''
  follow({ key, section, status })
  if (status) show(status)
  else if (followed?.status && followed.status === shown) show(all)
}
