import { useNavigate, useSearchParams } from 'react-router'

import { suitsLevel } from '@/academic/rules'
import { useJenjang } from '@/academic/state'
import type { EcosystemId } from '@/core/workspaces'
import type { MenuEntry, WorkspaceMenuCategory } from '@/navigation/rules'

type Setup = {
  /** Gives the desk its colours, and ties its menu to the dock's menu button. */
  ecosystem: EcosystemId
  /** What this user may open, with its counters. The first entry is the desk's home. */
  menu: MenuEntry[]
  categories?: WorkspaceMenuCategory[]
  /** Sections that only links lead to, each with its title. */
  unlisted?: Record<string, string>
  /** Where the address names the section. */
  param?: 'subtab' | 'tab'
  /** Opening a section replaces the step in the history and keeps the address's other parameters. */
  inPlace?: boolean
}

/** The section of a desk that the address names, or its home where that is none of this user's. For `DeskFrame`. */
export function useDesk({ ecosystem, categories, unlisted, param = 'subtab', inPlace = false, ...setup }: Setup) {
  const { jenjang } = useJenjang()
  const menu = setup.menu.filter(({ id }) => suitsLevel(id, jenjang))
  const [query] = useSearchParams()
  const navigate = useNavigate()
  const titles = new Map([
    ...menu.filter(({ disabled }) => !disabled).map(({ id, label }) => [id, label] as const),
    ...Object.entries(unlisted ?? {}),
  ])
  const [home = ''] = titles.keys()
  const asked = query.get(param) ?? ''

  /** With a status, the section shows only the records that have it. */
  function addressOf(id: string, status?: string) {
    const next = new URLSearchParams([...query].filter(([name]) => inPlace || name === 'tab'))
    if (inPlace && !next.has('tab')) next.set('tab', ecosystem)
    // A link may have opened the section before with a filter of its own.
    if (status) next.set('status', status)
    else next.delete('status')
    if (id === home) next.delete(param)
    else next.set(param, id)
    return { search: next.toString() }
  }
  return {
    ecosystem,
    menu,
    categories,
    inPlace,
    titles,
    home,
    section: titles.has(asked) ? asked : home,
    addressOf,
    open: (id: string, status?: string) => void navigate(addressOf(id, status), { replace: inPlace }),
  }
}

export type Desk = ReturnType<typeof useDesk>
