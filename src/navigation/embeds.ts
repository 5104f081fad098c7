import type { ComponentType, ReactNode } from 'react'

import type { EcosystemId } from '@/navigation/ecosystem/rules'
import type { MenuEntry, WorkspaceMenuCategory } from '@/navigation/menus/catalogs/rules'
import type { IconInput } from '@/ui/controls/Icon'
import { MissingModule } from '@/ui/frame/MissingModule'

type Topbar = {
  ecosystem: EcosystemId
  title: string
  icon?: IconInput
  onBack?: () => void
  backTo?: string
  hideBack?: boolean
  onRefresh?: () => void
  isRefreshing?: boolean
  /** Stands before the refresh button. */
  actions?: ReactNode
  className?: string
}

/** The bar above a workspace's screen on phones and tablets. It takes the place of the frame's own. */
export const UniversalEcosystemTopbar: ComponentType<Topbar> = MissingModule

type RoleSidebar = {
  isOpen: boolean
  onClose: () => void
  title: string
  subtitle?: string
  roleBadge?: string
  scope?: string
  isActive?: boolean
  roleIcon?: IconInput
  logoUrl?: string
  tabs: MenuEntry[]
  activeTab?: string
  onSelectTab: (id: string) => void
  categories?: WorkspaceMenuCategory[]
  headerExtra?: ReactNode
  footerExtra?: ReactNode
  side?: 'left' | 'right'
  className?: string
  isFallback?: boolean
}

/** A workspace's menu on phones, as a drawer. */
export const RoleDashboardSidebar: ComponentType<RoleSidebar> = MissingModule

/** Shows a page alone on a large monitor, and back. */
export const TvModeToggle: ComponentType<{ variant?: 'toolbar' | 'floating-exit'; className?: string }> = MissingModule

type Launcher = { workspaceId?: string; hideIfEmpty?: boolean; forceShowOnDesktop?: boolean; className?: string }

/** A workspace's pages as tiles. */
export const WorkspaceAppLauncherCard: ComponentType<Launcher> = MissingModule
