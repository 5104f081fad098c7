import type { ScreenRoute } from '@/core/screen'
import { opens, pageFinder, viewerOf } from '@/core/viewer'

import type { MenuItem, Permission, Role } from './rules'

/** Somebody in this role who holds no post. */
const holderOf = ({ name, permissions = [] }: Role, ...more: string[]) =>
  viewerOf({
    id: name,
    role: { name },
    capabilities: [...permissions, ...more],
    ...(name === 'GURU' && { guru_profile: { id: name } }),
  })

/** What a tick for an entry is still short of, by entry and role: its page refuses the role, so it is not shown. */
export function entryNeeds(menus: MenuItem[], pages: ScreenRoute[], roles: Role[], catalog: Permission[]) {
  const pageAt = pageFinder(pages)
  const holders = roles.map((role) => ({ role, viewer: holderOf(role) }))
  const needsOf = ({ path, capability }: MenuItem) => {
    const page = pageAt(path)
    // One right may bring others along, and a role's list names the first alone.
    const isTold = ({ permissions }: Role) => !!permissions && !permissions.includes(capability ?? '')
    const refused = page ? holders.filter(({ role, viewer }) => isTold(role) && !opens(page, viewer)) : []
    const right = catalog.find(({ id }) => id === capability)?.description || capability
    return refused.map(({ role }): [string, string] => {
      const helps = !!page && !!capability && opens(page, holderOf(role, capability))
      return [role.id, helps ? `Juga perlu hak "${right}"` : 'Halaman tertutup bagi peran ini']
    })
  }
  return new Map(menus.map((menu) => [menu.id, new Map(needsOf(menu))]))
}
