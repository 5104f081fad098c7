/*
 * Gathers the menu entries that the domains export and turns them into the records of the sidebar.
 * When the module loads, the entries are flattened into one list and sorted by place; `seedMenus`
 * then makes a folder for each group and hangs its entries under it by `parent_id`. The order of
 * that shared list decides both where a group stands and how its entries follow each other.
 */
import { roleId } from '../access/people.ts'
import { once } from '../engine/once.ts'
import type { Doc } from '../engine/store.ts'

type Entry = [place: number, path: `/${string}`, name: string, icon: string, right: string, ...roles: Role[]]
type Role = 'ADMIN' | 'GURU' | 'SISWA' | 'TENDIK'

/**
 * What a domain's `menus.ts` exports as `menus`: the entries of each group of the sidebar. Of several rights, parted by
 * blanks, one is enough. A group stands where its lowest place is.
 */
export type Menus = Record<string, Entry[]>

const domains = import.meta.glob<Menus>(['../**/menus.ts', '!../navigation/**'], { eager: true, import: 'menus' })

const entries = Object.values(domains)
  .flatMap((menus) => Object.entries(menus))
  .flatMap(([group, rows]) =>
    rows.map(([place, path, name, icon, capability, ...roles]) => ({
      group,
      place,
      path,
      name,
      icon,
      capability,
      roles,
    })),
  )
  .sort((a, b) => a.place - b.place)
entries.map(({ path }) => path).forEach(once('The menu entry'))

export const fresh = { path: '', icon: '', parent_id: null, order: 0, is_active: true, requires_petugas_active: false }

/**
 * Only ADMIN may create, update and delete; the other roles named in an entry may just look.
 */
function rightOf(role: string) {
  const may = role === 'ADMIN'
  return { role_id: roleId(role), can_view: true, can_create: may, can_update: may, can_delete: may }
}

export const seedMenus = (): Doc[] =>
  [...new Set(entries.map(({ group }) => group))].flatMap((group, place) => {
    // 'Guru & Staf' becomes `menu-guru-staf`. Renaming a group therefore changes its id.
    const parent_id = `menu-${group.toLowerCase().replace(/\W+/g, '-')}`
    const items = entries
      .filter((entry) => entry.group === group)
      .map(({ path, name, icon, capability, roles }, order) => {
        const id = `menu${path.replaceAll('/', '-')}`
        return { ...fresh, id, name, path, icon, capability, order, parent_id, menuRoles: roles.map(rightOf) }
      })
    const folder = { id: parent_id, name: group, icon: 'Folder', order: place, capability: null, menuRoles: [] }
    return [{ ...fresh, ...folder }, ...items]
  })
