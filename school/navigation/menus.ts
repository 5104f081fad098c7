import { isVocational, suitsLevel } from '../../src/academic/rules.ts'
import { opens, pageFinder, viewerOf, type Viewer } from '../../src/core/viewer.ts'
import { screens } from '../../src/screens.ts'
import { postsOf } from '../access/people.ts'
import { admits, own, signedIn, superAdmin } from '../engine/access.ts'
import { action, found, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import type { Doc, Records } from '../engine/store.ts'
import { fresh, seedMenus } from '../seed/menus.ts'
import { dutyStaff } from '../student-affairs/aboutStudents.ts'

const kind = 'menu'
type Right = { role_id: string; can_view: boolean }

const sorted = (shared: Records, parent_id: string | null) =>
  shared.find(kind, { parent_id }).toSorted((a, b) => Number(a.order) - Number(b.order))

/** The one right that an entry is mapped to: a post that is ticked for it gets this one, even where others would do, too. */
const mappedRight = ({ capability }: Doc) => text(capability).split(' ')[0] || null

/** The whole tree, each entry with the rights of the roles. */
const tree = (shared: Records, parent: string | null = null): object[] =>
  sorted(shared, parent).map((menu) => ({ ...menu, capability: mappedRight(menu), children: tree(shared, menu.id) }))

const pageAt = pageFinder(screens)

/** By the user's role, by a right that the entry is mapped to, or by the duty roster, which puts teachers at their desk. */
function isGranted(call: Call, viewer: Viewer, { path, capability, menuRoles }: Doc) {
  const page = pageAt(text(path))
  // An entry that leads to a refusal is worse than none.
  if (page && !opens(page, viewer)) return false
  const { records, user, can } = call
  const ticked = (menuRoles as Right[]).find(({ role_id }) => role_id === user.role_id)?.can_view
  const rights = text(capability).split(' ').filter(Boolean)
  if (ticked || (rights.includes('affairs.permits.manage') && admits(dutyStaff, call))) return true
  if (ticked === undefined) return rights.some((right) => can(right))
  // Where the role has been unticked, only what a post brings counts.
  const ofPosts = postsOf(records, user.id).flatMap(({ unit }) => (unit.permissions ?? []) as string[])
  return rights.some((right) => ofPosts.includes(right))
}

/** What one user is shown. */
function visible(call: Call, viewer = viewerOf(call.user), parent: string | null = null): Doc[] {
  const jenjang = text(call.shared.get('tenant', call.records.school)?.jenjang)
  return sorted(call.shared, parent).flatMap((menu) => {
    // The platform has no classes or students. Its people have every right, and enter a school to use them.
    const isOfUse = !call.isPlatform || [menu.id, parent].includes('menu-pengaturan')
    if (!isOfUse || menu.is_active === false || !suitsLevel(text(menu.path), jenjang)) return []
    if (menu.requires_petugas_active && !admits([...dutyStaff, own.officerClass()], call)) return []
    const children = visible(call, viewer, menu.id)
    if (!children.length && !isGranted(call, viewer, menu)) return []
    // Others have no internships, but days without lessons.
    const isAgenda = menu.path === '/kurikulum/periode-kbm' && !!jenjang && !isVocational(jenjang)
    return [{ ...menu, ...(isAgenda && { name: 'Agenda Non-KBM' }), menuRoles: undefined, children }]
  })
}

const menuFields = {
  ...texts('name', 'path', 'icon', 'capability'),
  parent_id: is.id,
  order: is.number,
  is_active: is.flag,
  requires_petugas_active: is.flag,
}
const roleRights = is.object({
  role_id: required(is.id),
  can_view: is.flag,
  can_create: is.flag,
  can_update: is.flag,
  can_delete: is.flag,
})

function save({ shared, body }: CallWith<typeof menuFields>, stored: Doc) {
  const isMappedAnew = body.capability !== mappedRight(stored)
  const menu: Doc = { ...stored, ...body, ...(!isMappedAnew && { capability: stored.capability ?? null }) }
  if (!text(menu.name).trim()) throw new Refusal(422, 'Nama menu wajib diisi.')
  if (menu.parent_id && !shared.get(kind, menu.parent_id)) throw new Refusal(422, 'Menu induk tidak ditemukan.')
  for (let above = menu.parent_id; above; above = shared.get(kind, above)?.parent_id) {
    if (above === menu.id) throw new Refusal(422, 'Menu tidak dapat menjadi bagian dari dirinya sendiri.')
  }
  shared.put(kind, menu)
  return { data: menu, message: 'Menu berhasil disimpan.' }
}

/** The sidebar's entries, which all schools share. */
export const menus: Family = {
  actions: [
    { method: 'get', path: 'menus', who: superAdmin, run: ({ shared }) => ({ data: tree(shared) }) },
    { method: 'get', path: 'menus/sidebar', who: signedIn, run: (call) => ({ sidebar: visible(call), data: null }) },
    action({
      method: 'post',
      path: 'menus',
      who: superAdmin,
      body: menuFields,
      run: (call) => save(call, { ...fresh, id: crypto.randomUUID(), menuRoles: [] }),
    }),
    action({
      method: 'put',
      path: 'menus/:id',
      who: superAdmin,
      body: menuFields,
      run: (call) => save(call, found(call.shared.get(kind, call.id))),
    }),
    action({
      // Only the roles that are sent change.
      method: 'put',
      path: 'menus/:id/permissions',
      who: superAdmin,
      body: { permissions: required(is.list(roleRights), 'Daftar izin wajib dikirim.') },
      run: ({ shared, id, body }) => {
        const menu = found(shared.get(kind, id))
        const rights = new Map(
          [...(menu.menuRoles as Right[]), ...body.permissions].map((right) => [right.role_id, right]),
        )
        const changed = { ...menu, menuRoles: [...rights.values()] }
        shared.put(kind, changed)
        return { data: changed, message: 'Hak akses menu disimpan.' }
      },
    }),
  ],
  seeds: { system: { [kind]: seedMenus } },
}
