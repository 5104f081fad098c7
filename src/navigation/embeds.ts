import { lazy } from 'react'

/** The bar above a workspace's screen on phones and tablets. It takes the place of the frame's own. */
export const UniversalEcosystemTopbar = lazy(() => import('./UniversalEcosystemTopbar'))

/** A workspace's menu on phones, as a drawer. */
export const RoleDashboardSidebar = lazy(() => import('./RoleDashboardSidebar'))

/** Shows a page alone on a large monitor, and back. */
export const TvModeToggle = lazy(() => import('./TvModeToggle'))

/** A workspace's pages as tiles. */
export const WorkspaceAppLauncherCard = lazy(() => import('./WorkspaceAppLauncherCard'))
