import { createContext, use, useMemo } from 'react'

import type { Capability } from './auth'
import type { RoleFlags } from './roles'
import type { ScreenRoute } from './screen'
import { useAuthStore } from './session'
import { holdsAny, opens, pageFinder, viewerOf, type Reader } from './viewer'

/** Every page that is known by now. */
export const Pages = createContext<ScreenRoute[]>([])

/** What the signed-in person does at the school, and what they may do. */
export function useRoleFlags() {
  const user = useAuthStore((session) => session.user)
  const isAuthenticated = useAuthStore((session) => session.isAuthenticated)
  return useMemo(() => {
    const viewer = viewerOf(user)
    return { ...viewer, isAuthenticated, hasCapability: viewer.can, caps: user?.capabilities ?? [] }
  }, [user, isAuthenticated])
}

/** Which of these rights somebody has. Administrators and holders of one of the posts have them all. */
export function useRights<Right extends string>(codes: Record<Right, Capability>, ...posts: (keyof RoleFlags)[]) {
  const flags = useRoleFlags()
  const hasAll = flags.isAdmin || holdsAny(flags, posts)
  const rights = Object.entries<Capability>(codes).map(([right, code]) => [right, hasAll || flags.can(code)])
  return Object.fromEntries(rights) as Record<Right, boolean>
}

/** Whether a page is for the signed-in person. Its route names the same rule. */
export function useIsReader(reads: Reader) {
  const viewer = useRoleFlags()
  return viewer.isAdmin || reads(viewer)
}

/** Tells whether an address leads the signed-in person to anything but a refusal. */
export function useOpens() {
  const pages = use(Pages)
  const viewer = useRoleFlags()
  return useMemo(() => {
    const pageAt = pageFinder(pages)
    return (address: string) => {
      const page = pageAt(address)
      return !page || opens(page, viewer)
    }
  }, [pages, viewer])
}
