// Whom a page is for. Menus, pages and the practice school ask here, so nothing of the page's own is imported.
import { hasRole, rightsOf, userHasCapability } from './permissions'
import { roleFlagsOf, type RoleFlags } from './roles'
import type { ScreenRoute } from './screen'
import type { SessionUser } from './session'

/** What somebody does at the school, and what they may do. */
export function viewerOf(user: SessionUser | null) {
  const { can, canAny, isAdmin } = rightsOf(user)
  return { user, can, canAny, isAdmin, ...roleFlagsOf(user, can) }
}

export type Viewer = ReturnType<typeof viewerOf>

/** Whether somebody may see a page. Administrators may see every one, and are not asked about. */
export type Reader = (viewer: Viewer) => boolean

export const holdsAny = (flags: RoleFlags, posts: (keyof RoleFlags)[]) => posts.some((post) => !!flags[post])

/** Whether a page lets somebody in. */
export function opens(
  { roles = [], capability = [], posts = [], readers }: Omit<ScreenRoute, 'path' | 'screen'>,
  viewer: Viewer,
) {
  const { user, isAdmin } = viewer
  const codes = [capability].flat()
  return (
    !!user &&
    (!roles.length || roles.some((role) => hasRole(user, role))) &&
    (!codes.length || holdsAny(viewer, posts) || codes.some((code) => userHasCapability(user, code))) &&
    (!readers || isAdmin || readers(viewer))
  )
}

/** Finds the page that an address leads to. */
export function pageFinder(routes: ScreenRoute[]) {
  const shapeOf = (path: string) => new RegExp(`^${path.replace(/:\w+/g, '[^/]+').replace('*', '.+')}$`)
  const pages = routes.filter(({ path }) => path !== '*').map((route) => ({ route, shape: shapeOf(route.path) }))
  const named = new Map(routes.map((route) => [route.path, route]))
  return (address: string) => {
    const path = address.split('?')[0]!
    return named.get(path) ?? pages.find(({ shape }) => shape.test(path))?.route
  }
}
