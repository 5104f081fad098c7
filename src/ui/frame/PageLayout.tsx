import type { ReactNode } from 'react'

import { useRoleFlags } from '@/core/rights'

import { PageHeader } from './PageHeader'
import { GuardedPage } from './PageParts'
import type { InstructionData } from './pageState'

type Props = {
  title?: string
  /** The same properties fit every frame; this one shows neither description nor location. */
  description?: string
  breadcrumbs?: { label: string; path?: string }[]
  toolbar?: ReactNode
  instruction?: InstructionData
  isLoading?: boolean
  /** Administrators may see every page. */
  canView?: boolean
  permissionMessage?: string
  /** The page's key among the quality standards. */
  hardeningModuleKey?: string
  children?: ReactNode
}

/** The plain frame of a page: who may see it, the way back and its tools. */
export function PageLayout({ toolbar, hardeningModuleKey, canView = true, children, ...page }: Props) {
  const { permissionMessage = 'Anda tidak memiliki izin untuk mengakses halaman ini.' } = page
  const { isAdmin } = useRoleFlags()
  return (
    <GuardedPage {...page} canView={isAdmin || canView} permissionMessage={permissionMessage}>
      <PageHeader toolbar={toolbar} moduleKey={hardeningModuleKey} up="/dashboard" />
      {children}
    </GuardedPage>
  )
}
